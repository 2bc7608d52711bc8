#pragma once

#include "ui/components/NGroup.h"

class NLabel;
class PlayerAvatar;
class PlayerRenderer;
class SagaMatchModel;
enum class FreeKickGoalType;

// The display of a saga's stage: what the one shot has to do, and who shoots it.
class SagaMatchUI final : public NGroup {
public:
    void Initialize(SagaMatchModel& model);
    // Nothing before that.
    void UpdateView();
    // The objective moves from the middle to the upper edge.
    void IntroFinished();
    void StartRadialFillOnPlayerRenderer(float duration);

    static std::string GetObjectiveKey(FreeKickGoalType goalType);

private:
    std::string Objective() const;

    Ref<NGroup> objectivHeaderGroup;
    Ref<NLabel> objectiveHeaderLabel;
    Ref<NGroup> objectiveIntroGroup;
    Ref<NLabel> objectiveIntroLabel;
    Ref<NGroup> headerGroup;
    Ref<PlayerRenderer> playerRenderer;
    Ref<PlayerAvatar> playerAvatar;
    SagaMatchModel* matchModel = nullptr;

    REFLECTED(SagaMatchUI);
};
