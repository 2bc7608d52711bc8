#include "online/channel/MessageEvents.h"
#include "server/game/GameServer.h"
#include "server/subjects/Account.h"
#include "server/subjects/Subjects.h"
#include "server/subjects/Videos.h"
#include "store/rewards/DailyLoginRewards.h"

// The calendar of gifts: a day of it for each day on which the player comes, however many he stays away. The last week repeats.

namespace {

constexpr std::int64_t Day = 24 * 60 * 60 * 1000;
constexpr const char* DoublingVideo = "DoubleDailyLoginReward";

struct DailyRewardsState {
    int claimed = 0;           // days so far
    std::int64_t lastDay = -1; // when he claimed
    bool isDoubled = false;    // that day's

    REFLECT(DailyRewardsState, claimed, lastDay, isDoubled);
};

DailyLoginRewardsInfo CalendarOf(ServedPlayer& player) {
    const DailyRewardsState& state = player.State<DailyRewardsState>();
    const bool isClaimed = state.lastDay == player.Server().Now() / Day;
    const std::size_t today = std::size_t(state.claimed - isClaimed);
    const std::vector<Json>& weeks = player.Server().World("daily")["weeks"].Items();
    const std::size_t length = weeks.front().Items().size();
    const Json& week = weeks[std::min(today / length, weeks.size() - 1)];
    return {.dailyRewards = week.As<std::vector<Ptr<DailyLoginReward>>>(),
            .currentDay = int(today % length) + 1,
            .claimed = isClaimed};
}

Json Give(ServedPlayer& player, const DailyLoginReward& reward) {
    const Json step = GiveReward(player, {.currencies = reward.currencies, .pack = reward.pack, .ball = reward.ball});
    return Json::Object().Set("temporaryStates", Json::List({step}));
}

} // namespace

void AddDailyRewards(GameServer& server) {
    server.OnLogin([](ServedPlayer& player, Json& answer) { answer.Set("dailyLoginRewardsInfo", ToJson(CalendarOf(player))); });
    server.On<ClaimDailyLoginRewardRequest>(
        MessageEvents::ClaimDailyLoginReward, [](ServedPlayer& player, const ClaimDailyLoginRewardRequest& request) {
            const DailyLoginRewardsInfo calendar = CalendarOf(player);
            if (calendar.claimed || request.day != calendar.currentDay)
                throw Refusal("that day has no gift for him");
            DailyRewardsState& state = player.State<DailyRewardsState>();
            state = {.claimed = state.claimed + 1, .lastDay = player.Server().Now() / Day};
            return Json::Object().Set("stateAfterClaiming", Give(player, *calendar.dailyRewards[std::size_t(request.day - 1)]));
        });
    // The same once more, after a video.
    server.On<ClaimDailyLoginRewardRequest>(
        MessageEvents::ClaimVideoAdDailyLoginReward, [](ServedPlayer& player, const ClaimDailyLoginRewardRequest& request) {
            const DailyLoginRewardsInfo calendar = CalendarOf(player);
            DailyRewardsState& state = player.State<DailyRewardsState>();
            if (!calendar.claimed || state.isDoubled || request.day != calendar.currentDay)
                throw Refusal("there is nothing to double");
            CountVideo(player, DoublingVideo);
            state.isDoubled = true;
            const Json after = Give(player, *calendar.dailyRewards[std::size_t(request.day - 1)]);
            TellVideos(player);
            return Json::Object().Set("status", true).Set("stateAfterClaiming", after);
        });
}
