#include "SoloMatch.h"

#include "match/level/TXRandom.h"
#include "platform/base/Exception.h"
#include "platform/input/TouchScript.h"
#include "platform/math/Random.h"

void SoloMatch::Open(int seed) {
    if (!IsShown("Ways/Solo"))
        Tap("Play/Button");
    MeetPhysicsSteps();
    const std::string former = Match().MatchId();
    TouchScript tap(TapOn("Ways/Solo"));
    for (int frame = 0; Match().MatchId() == former; ++frame) {
        if (frame == 600)
            throw InvalidOperationException("the match doesn't begin");
        tap.Feed(frame / 60.0);
        host->Step();
    }
    // The menu draws from the general one, too. The match's first frame is still to come.
    TXRandom::Initialize(seed);
    Random::Shared() = Random(std::uint32_t(seed));
}

void SoloMatch::Enter(int seed) {
    Open(seed);
    if (!host->StepUntil([] { return Match().GetMatchStatus() == MatchStatus::Playing; }, 20))
        throw InvalidOperationException("the camera doesn't come to the ball");
}

void SoloMatch::Shoot(const std::string& swipe) {
    const int number = Match().ShotNumber();
    TouchScript script(swipe);
    for (int frame = 0; Match().ShotNumber() == number && !Match().LostAllLives(); ++frame) {
        if (frame == 600)
            throw InvalidOperationException("the shot doesn't end: " + swipe);
        script.Feed(frame / 60.0);
        host->Step();
    }
}

void SoloMatch::WinCoins() {
    for (int shot = 0; shot < 60 && Match().CurrentCoins() == 0 && !Match().LostAllLives(); ++shot)
        Shoot(Aim().Goal());
    ASSERT_GT(Match().CurrentCoins(), 0);
}

void SoloMatch::LoseAllLives() {
    while (!Match().LostAllLives())
        Shoot(Marksman::Out());
    Rest();
}

void SoloMatch::MissTheLastBall() {
    while (Match().Lives() > 1)
        Shoot(Marksman::Out());
    Touch(Marksman::Out());
}
