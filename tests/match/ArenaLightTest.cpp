#include "MatchTest.h"

#include "match/pitch/PitchSettings.h"
#include "match/solo/SinglePlayerMatchController.h"
#include "match/solo/SingleplayerMatchModel.h"
#include "match/stadium/ArenaLight.h"
#include "platform/math/Random.h"
#include "platform/render/Camera.h"
#include "platform/scene/FrameLoop.h"
#include "platform/scene/SceneManager.h"
#include "squad/cards/Player.h"

TEST_F(MatchTest, EachArenaHasItsOwnLightAndTheNextMatchDoesNotInheritIt) {
    Screen::Open({.width = 45, .height = 80, .headless = true});
    FrameLoop::Remove(FrameStage::Drawing, Bind<&Camera::RenderFrame>());
    const auto look = [] {
        Camera::RenderFrame();
        return Screen::Capture();
    };
    SinglePlayerMatchController::Register();
    const auto play = [&](int arena) {
        if (const Ref<SceneObject> previous = SceneObject::Find("/Match"))
            Destroy(previous.Get()); // or it would go on with the new match for a frame
        Step();
        LevelInfo level = PitchSettings::I()->level;
        level.id = arena;
        level.zones.value = {ZoneType::CentralLeft};
        const auto card = MakePtr<PlayerMessage>();
        card->playerInfo.zoneId = ZoneType::CentralLeft;
        SingleplayerMatchModel::Instance().InitializeMatch({MakePtr<Player>(card)}, nullptr, 1, level, Player::SinglePlayerGoalKeeper(),
                                                           {.matchSettings = PitchSettings::I()->match}, 0);
        Random::Shared() = Random(1);
        SceneManager::Load("NewBattle");
        Step(2);
        return look();
    };
    const Image evening = play(-1); // outside the arenas
    const Image last = play(10);
    std::vector<Image> all{evening};
    for (int arena = 0; arena <= 10; ++arena) {
        FindAny<Arenas>()->Enter(arena);
        all.push_back(look());
        for (std::size_t other = 0; other + 1 < all.size(); ++other)
            EXPECT_GT(Difference(all.back(), all[other], 12), 0.15f) << arena << " looks like " << int(other) - 1;
    }
    EXPECT_LT(Difference(all.back(), last, 12), 0.1f);
    EXPECT_LT(Difference(play(-1), evening, 12), 0.1f);
}
