#include "Journey.h"

#include "platform/device/services/RewardedVideos.h"
#include "server/subjects/Packs.h"
#include "store/rewards/RewardsModel.h"
#include "store/videos/LocalVideos.h"
#include "store/videos/VideoAdsService.h"

namespace {

using GiftsJourney = Journey;

// The picture that stands in for a video stays for five seconds, and nothing below it can be touched.
TEST_F(GiftsJourney, AVideoOpensAPackFaster) {
    server->WithGame([&](GameServer& game) {
        game.OnLogin([&](ServedPlayer& player, Json& answer) {
            WinMatchPack(player, 1);
            answer.Set("matchPacks", MatchPacksOf(player));
        });
    });
    RewardedVideos::Set(MakePtr<LocalVideos>());
    Start();
    WaitFor("TabBar");
    Rest(1);
    Tap("Slots/First");
    Tap("Keys/Buy/Button");
    Look("video_pack_unlocking");
    Tap("Keys/SpeedUp");
    WaitFor("Video/Page/Count/Seconds");
    Look("video");
    Do("0 tap 0.5 0.1");
    EXPECT_TRUE(IsShown("Video/Page/Count/Seconds"));
    WaitUntilGone("Video/Page/Count/Seconds", LocalVideos::Seconds);
    Rest(1);
    EXPECT_TRUE(RewardsModel::Instance().MatchPacks[0]->IsReady()) << "it needed less than the video saves";
    Look("video_pack_faster");
}

} // namespace
