#pragma once

#include "online/models/GameModel.h"

#include <set>

namespace Kavrin::Communication {
enum class TutorialType;
}

// Tutorials by their numbers, as the game-world server counts them. This game has none of those: what it teaches is in
// TutorialModel.
class TutorialsModel final : public GameModel<TutorialsModel> {
public:
    static constexpr int FinishedAllBattlesId = -1;

    bool LastFinishedBattleTillEndOfTutorial = false;
    int CurrentTutorialBattleId = FinishedAllBattlesId;

    void Clear() override;

    bool IsTutorialFinished(int id) const { return !unfinishedTutorials.contains(id); }
    bool IsFirstBattleFinished() const { return true; }
    bool AreAllTutorialsFinished() const { return true; }
    void AddTutorial(int id) { unfinishedTutorials.insert(id); }
    // Tells the server only of what wasn't finished yet.
    void MarkTutorialFinished(int id, bool sendToServer);

    void MarkAsInProgress(int id) { tutorialsInProgress.insert(id); }
    void MarkAsNotInProgress(int id) { tutorialsInProgress.erase(id); }
    bool IsTutorialInProgress(int id) const { return tutorialsInProgress.contains(id); }

    static void SendTutorialEvent(Kavrin::Communication::TutorialType type, int tutorialId);
    static void SendTutorialStepEvent(int tutorialId, int stepNumber);
    // The callback comes with the server's answer.
    void SkipAll(const Callback<void()>& onSkipped);

private:
    std::set<int> unfinishedTutorials;
    std::set<int> tutorialsInProgress;
};
