#pragma once

#include "core/delegates/NDelegate.h"
#include "platform/scene/Component.h"
#include "records/match/SpecialTargetInfo.h"

// Tells when the ball flies through it. Belongs beside a collider that is a trigger.
class SpecialTargetController final : public Component {
    REFLECTED(SpecialTargetController);

public:
    using Info = SpecialTargetInfo;
    using SpecialTargetType = ::SpecialTargetType;

    Kavrin::Util::BaseLib::NDelegate<Info> OnTargetHit;

    void TickStart(const Info& info) { targetInfo = info; }

protected:
    void HandleTriggerEnter(Collider& other) override;

private:
    Info targetInfo;
};
