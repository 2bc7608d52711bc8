#pragma once

#include "analytics/tracking/CommonEventParams.h"

class CommonEventParamsTX final : public Kavrin::Analytics::CommonEventParams {
protected:
    void AddMandatoryParamsImpl(std::vector<Kavrin::Analytics::EventParam>& parameters) override;
};
