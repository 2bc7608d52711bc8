#include "Journey.h"

namespace {

using HomeJourney = Journey;

TEST_F(HomeJourney, ACupIsAnnouncedOnceADayAndOnItsCard) {
    Start();
    WaitFor("TabBar");
    Rest(1.5);
    Look("home");
    Tap("Play/Button");
    Rest(1);
    Look("home_play");
}

} // namespace
