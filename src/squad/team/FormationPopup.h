#pragma once

#include "records/match/LevelInfo.h"
#include "records/squad/BallRecords.h"
#include "squad/cards/Player.h"
#include "ui/popups/Popup.h"

class PlayerAvatar;
class PlayerRenderer;
class TeamOvrRenderer;
class UILabel;
namespace Kavrin::Torvane {
struct UserInfoExtended;
}

// One side of a duel before it begins: whose it is, and who shoots from where. Whoever opens it closes it.
class FormationPopup final : public Popup {
public:
    static Ref<FormationPopup> Show(const std::vector<Ptr<Player>>& squad, const BallInfo& ball,
                                    const Kavrin::Torvane::UserInfoExtended& owner, const Zones& zones);
    static void ShowTest();

    void Initialize(const std::vector<Ptr<Player>>& squad, const BallInfo& ball,
                    const Kavrin::Torvane::UserInfoExtended& owner, const Zones& zones);
    // Only the places that the match uses are faded in, and the keeper last.
    void InitializePlayersOnField(const std::vector<Ptr<Player>>& squad, const Zones& zones);
    static Routine ResizePlayerRenderer(Ref<NComponent> component, float delay, float duration);

    void PerformDefaultAction() override {}

protected:
    void OnClosePressed() override;

private:
    Ref<PlayerRenderer> CardAt(ZoneType zone) const;

    Ref<PlayerAvatar> userAvatar;
    Ref<UILabel> lblTrophies;
    Ref<TeamOvrRenderer> ovrRenderer;
    Ref<NGroup> ballContainer;
    Ref<PlayerRenderer> playerCornerLeft;
    Ref<PlayerRenderer> playerCornerRight;
    Ref<PlayerRenderer> playerLeft45;
    Ref<PlayerRenderer> playerRight45;
    Ref<PlayerRenderer> playerCentralLeft;
    Ref<PlayerRenderer> playerCentralRight;
    Ref<PlayerRenderer> playerGoalkeeper;

    REFLECTED(FormationPopup);
};
