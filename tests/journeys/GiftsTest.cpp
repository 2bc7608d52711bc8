#include "Journey.h"

#include "online/models/ResourcesModel.h"
#include "platform/base/Clock.h"
#include "settings/deployment/Deployment.h"
#include "store/rewards/RewardsModel.h"

namespace {

using GiftsJourney = Journey;

// Players who come back find a gift before anything else.
TEST_F(GiftsJourney, TheDaysGiftIsTakenOnce) {
    server = std::make_unique<LocalServer>(
        LocalServer::Options{.game = {.clock = [] { return Clock::WallMicroseconds() / 1000; }, .tellsDailyGift = true}});
    Deployment::Set({.localPort = server->Port()});
    Start();
    WaitFor("Keys/Claim");
    Look("gift_of_the_day");
    const auto purse = [] { return ResourcesModel::Instance().CoinsAmount() + ResourcesModel::Instance().GemsAmount(); };
    const std::int64_t before = purse();
    Tap("Keys/Claim");
    WaitFor("Keys/No");
    Look("gift_taken");
    EXPECT_GT(purse(), before);
    Tap("Keys/No");
    WaitUntilGone("DailyLoginRewardsPopup/Card");
    EXPECT_TRUE(IsShown("Play/Button"));
    EXPECT_TRUE(!RewardsModel::Instance().DailyLoginRewardsInfo || RewardsModel::Instance().DailyLoginRewardsInfo->IsClaimed);
}

} // namespace
