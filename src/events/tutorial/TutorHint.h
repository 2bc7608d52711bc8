#pragma once

#include "ui/components/NGroup.h"

#include <string>
#include <vector>

// The coach with what he says: its main label.
class TutorHint final : public NGroup {
public:
    const Ref<NComponent>& ConfirmButton() const { return confirmButton; }

    void Show(const std::string& key, const std::vector<std::string>& args);

private:
    Ref<NComponent> confirmButton;

    REFLECTED(TutorHint);
};
