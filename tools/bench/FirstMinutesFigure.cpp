#include "Figure.h"
#include "WholeGame.h"

#include "app/login/LoginModelTX.h"
#include "engine/preferences/Storage.h"
#include "events/tutorial/ClickBlocker.h"
#include "events/tutorial/TutorialMatchModel.h"
#include "events/tutorial/TutorialMatchUI.h"
#include "login/profile/ChangeNamePopup.h"
#include "platform/base/Clock.h"
#include "platform/scene/SceneObject.h"
#include "platform/scene/Time.h"
#include "squad/packs/PackOpeningPopup.h"

#include <sstream>

namespace {

void SwipeAsShown(WholeGame& game) {
    const Ref<TutorialMatchUI> display = FindAny<TutorialMatchUI>();
    const Vector3 &from = display->HandStartPosition(), &to = display->HandEndPosition();
    std::ostringstream swipe;
    swipe << "1 swipe " << from.x << " " << from.y << " to " << to.x << " " << to.y << " in " << display->FlickDuration();
    game.Do(swipe.str());
}

// A new player, from his login until his first pack is empty.
void PlayFirstMinutes(WholeGame& game) {
    Kavrin::Util::EngineLib::Storage::Instance().ClearKey("userId");
    LoginModelTX::Instance().Relogin();
    const TutorialMatchModel& match = TutorialMatchModel::Instance();
    game.WaitFor([] { return !FindAny<TutorialMatchUI>(); });
    game.WaitFor([] { return bool(FindAny<TutorialMatchUI>()); });
    while (!match.IsMatchFinished()) {
        const int shot = match.ShotNumber();
        SwipeAsShown(game);
        if (match.ShouldHaveCurveTargets()) {
            game.Until([&] { return Time::Scale() < 0.5f || match.ShotNumber() != shot; });
            if (Time::Scale() < 0.5f)
                SwipeAsShown(game);
        }
        game.Until([&] { return match.ShotNumber() != shot; });
    }
    game.WaitFor([] { return bool(FindAny<ChangeNamePopup>()); });
    FindAny<ChangeNamePopup>()->Close(true);
    game.Until([] { return bool(FindAny<ClickBlocker>()); });
    game.Do("0.5 tap /Menu/Page/Screens/Home/Main/Lower/Packs/Sides/Free");
    game.WaitFor([] { return bool(FindAny<PackOpeningPopup>()); });
    while (FindAny<PackOpeningPopup>())
        game.Do("0.5 tap 0.5 0.1");
}

Figure MakeFirstMinutes() {
    const auto game = std::make_shared<WholeGame>(false);
    game->WaitFor([] { return bool(FindAny<TutorialMatchUI>()); });
    return FasterThanPlayed(game, &PlayFirstMinutes, 50, "a fiftieth of the time that a player needs for them");
}

const FigureRegistration FirstMinutes("first-minutes", &MakeFirstMinutes);

} // namespace
