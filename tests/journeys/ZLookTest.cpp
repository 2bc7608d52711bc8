#include "SoloMatch.h"

#include "match/ball/BallController.h"
#include "platform/input/TouchScript.h"
#include "platform/render/Camera.h"
#include "platform/render/Screen.h"
#include "platform/scene/SceneObject.h"
#include "pvp/match/PvPMatchModel.h"

#include <cstdlib>

class ZLook : public SoloMatch {
protected:
    // Eight pictures of a shot from its kick on, one row each.
    void Film(const std::vector<std::string>& swipes, const std::string& file, const std::function<int()>& number, const std::function<std::string(int)>& swipeFor) {
        constexpr int Columns = 8;
        const double moments[Columns] = {0.02, 0.4, 0.6, 0.75, 0.9, 1.05, 1.3, 1.7};
        const int rows = int(swipes.size());
        Image image;
        for (int row = 0; row < rows; ++row) {
            TouchScript script(swipeFor(row));
            const int before = number();
            const Ref<BallController> ball = FindAny<BallController>();
            int flight = 0;
            std::size_t next = 0;
            for (int frame = 0; frame < 500 && (number() == before || next < Columns); ++frame) {
                script.Feed(frame / 60.0);
                host->Step();
                if (frame > 3 && (flight > 0 || ball->IsBallInAir()))
                    ++flight;
                for (; next < Columns && flight >= moments[next] * 60 && flight > 0; ++next) {
                    Camera::RenderFrame();
                    const Image picture = Screen::Capture();
                    if (image.width == 0)
                        image = Image(picture.width * Columns, picture.height * rows);
                    for (int y = 0; y < picture.height; ++y)
                        std::copy_n(&picture.At(0, y), picture.width, &image.At(int(next) * picture.width, (rows - 1 - row) * picture.height + y));
                }
            }
        }
        image.SavePng(file);
    }
};

TEST_F(ZLook, DISABLED_Solo) {
    areErrorsExpected = true;
    Start();
    WaitFor("TabBar");
    Enter(std::atoi(std::getenv("SEED")));
    const auto number = [] { return Match().ShotNumber(); };
    const std::vector<std::string> kinds{"goal", "target", "target", "late", "goal", "target", "wall", "out"};
    const auto swipe = [&](int row) {
        const std::string& kind = kinds[std::size_t(row % 8)];
        return kind == "goal" ? Aim().Goal() : kind == "target" ? Aim().GoalThroughTarget() : kind == "out" ? Marksman::Out() : "0.3 swipe 0.5 0.3 to 0.47 0.6 in 0.12";
    };
    for (int part = 0; part < 3; ++part)
        Film({4, "x"}, "/tmp/bal/solo_" + std::to_string(part) + ".png", number, [&](int row) { return swipe(part * 4 + row); });
}

TEST_F(ZLook, DISABLED_Duel) {
    areErrorsExpected = true;
    Start();
    WaitFor("TabBar");
    Tap("Play/Button");
    Tap("Ways/Duel");
    WaitFor("ItemRenderer000/Card/Enter");
    Rest();
    Tap("ItemRenderer000/Card/Enter");
    WaitFor("PvPMatchUI/Header", 60);
    Rest(1);
    const PvPMatchModel& match = PvPMatchModel::Instance();
    const auto number = [&] { return match.MatchInfo() ? match.ShotNumber() : -1; };
    const auto swipe = [&](int row) {
        const Marksman aim(match);
        return row % 4 == 3 ? "0.3 swipe 0.5 0.3 to 0.47 0.6 in 0.12" : row % 2 ? aim.GoalThroughTarget() : aim.Goal();
    };
    for (int part = 0; part < 2; ++part)
        Film({4, "x"}, "/tmp/bal/duel_" + std::to_string(part) + ".png", number, [&](int row) { return swipe(part * 4 + row); });
}
