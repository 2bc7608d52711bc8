#pragma once

#include "match/controllers/MatchModelEvents.h"
#include "match/controllers/ShotController.h"

class EventMatchModel;

// Runs a match of an event, shot by shot from one spot. Controllers of events derive from it, and say what is shown and what follows
// a shot.
class EventMatchController : public ShotController {
protected:
    // `hasShots`: else only the match's end is left, which the controller shows itself.
    void Begin(EventMatchModel& eventMatch, MatchControllerManager& scene, bool hasShots = true);
    void EnableInput(bool isEnabled) const { actors.input->SetEnable(isEnabled); }

    void SetUpShot() override;
    bool GoalScored(GoalType type, const std::vector<Ref<TargetRenderer>>& targetsHit) override;

private:
    void UpdateMatchUI(MatchModelEvents::Info) { UpdateView(); }
    void OnMatchFinishedReceived(MatchModelEvents::Info match, std::int64_t prize, Ptr<MatchPackInfo> newestPack, int slot);

    EventMatchModel* eventMatch = nullptr;

    REFLECTED(EventMatchController);
};
