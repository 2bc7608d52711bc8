#pragma once

#include "ui/components/NGroup.h"

class MatchUserAvatar;
class PlayerRenderer;
class SingleplayerMatchModel;
class UILabel;
class UISprite;

// The display of a solo match: lives, score, the coins so far and the next step, and who shoots. Opens the match's popups.
class SinglePlayerMatchUI final : public NGroup {
public:
    inline static const EventType PauseSinglePlayer =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("PauseSinglePlayer");
    inline static const EventType ResumeSinglePlayer =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("ResumeSinglePlayer");

    void Initialize(SingleplayerMatchModel& model);
    // Nothing before that.
    void UpdateView();
    void SetPoints(std::int64_t points, bool isPersonalBest);
    void AddPoints(std::int64_t points, std::int64_t bonusPoints, std::int64_t endScore);
    void AddPointsSpecial(std::int64_t points, std::int64_t endScore);
    // Until the next shot the shooter's card is covered.
    void StartRadialFillOnPlayerRenderer(float duration);

    void ShowExtraLife(std::optional<std::int64_t> gemPrice, bool hasVideo, int pointsMissing);
    // Plays the video that is owed, then shows the coins.
    void EndGame();
    void PauseGame();

protected:
    void HandleDestroy() override;

private:
    void OnPauseClicked();
    void OnResumeClicked();
    void OnBackKey(const Ref<NComponent>&) { PauseIfAllowed(); }
    void PauseIfAllowed();
    void ShowEndPopup();

    Ref<NComponent> pauseButton;
    Ref<NGroup> headerGroup;
    Ref<UILabel> matchLabel; // lives
    Ref<UISprite> matchProgress;
    Ref<UILabel> personalBest;
    Ref<::PlayerRenderer> playerRenderer;
    Ref<UILabel> currentNumberOfCoins;
    Ref<UILabel> nextMilestonePoints;
    Ref<UILabel> nextMilestoneCoins;
    Ref<NComponent> nextMilestone;
    Ref<MatchUserAvatar> myUserAvatar;
    SingleplayerMatchModel* matchModel = nullptr;

    REFLECTED(SinglePlayerMatchUI);
};
