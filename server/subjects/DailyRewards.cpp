#include "records/MessageEvents.h"
#include "records/store/DailyLoginRewards.h"
#include "server/game/GameServer.h"
#include "server/subjects/Account.h"
#include "server/subjects/Packs.h"
#include "server/subjects/Subjects.h"
#include "server/subjects/Videos.h"

// The calendar of gifts: a day of it for each day on which the player comes, however many he stays away. The last week repeats.

namespace {

constexpr const char* DoublingVideo = "DoubleDailyLoginReward";

struct DailyRewardsState {
    int claimed = 0;           // days so far
    std::int64_t lastDay = -1; // when he claimed
    bool isDoubled = false;    // that day's

    REFLECT(DailyRewardsState, claimed, lastDay, isDoubled);
};

// The week in which a day of his calendar lies, the first day being 0.
DailyLoginRewardsInfo WeekOf(ServedPlayer& player, int day) {
    const std::vector<Json>& weeks = player.Server().World("daily")["weeks"].Items();
    const int length = int(weeks.front().Items().size());
    DailyLoginRewardsInfo week{
        .dailyRewards = weeks[std::min(std::size_t(day / length), weeks.size() - 1)].As<std::vector<Ptr<DailyLoginReward>>>(),
        .currentDay = day % length + 1};
    for (const Ptr<DailyLoginReward>& gift : week.dailyRewards)
        if (gift->pack)
            gift->pack->level = RewardLevel(player, gift->pack->level);
    return week;
}

DailyLoginRewardsInfo CalendarOf(ServedPlayer& player) {
    DailyRewardsState& state = player.State<DailyRewardsState>();
    CorrectDay(player, state.lastDay);
    const bool isClaimed = state.lastDay >= TodayOf(player); // he may have flown west
    DailyLoginRewardsInfo week = WeekOf(player, state.claimed - isClaimed);
    week.claimed = isClaimed;
    return week;
}

Json GiveToday(ServedPlayer& player, const DailyLoginRewardsInfo& week) {
    const DailyLoginReward& gift = *week.dailyRewards[std::size_t(week.currentDay - 1)];
    const Json step = GiveReward(player, {.currencies = gift.currencies, .pack = gift.pack, .ball = gift.ball});
    return Json::Object().Set("temporaryStates", Json::List({step}));
}

} // namespace

void AddDailyRewards(GameServer& server) {
    server.OnLogin([](ServedPlayer& player, Json& answer) {
        if (player.Server().GetOptions().tellsDailyGift)
            answer.Set("dailyLoginRewardsInfo", ToJson(CalendarOf(player)));
    });
    server.On<ClaimDailyLoginRewardRequest>(
        MessageEvents::ClaimDailyLoginReward, [](ServedPlayer& player, const ClaimDailyLoginRewardRequest& request) {
            const DailyLoginRewardsInfo calendar = CalendarOf(player);
            if (calendar.claimed || request.day != calendar.currentDay)
                throw Refusal("that day has no gift for him");
            DailyRewardsState& state = player.State<DailyRewardsState>();
            state = {.claimed = state.claimed + 1, .lastDay = TodayOf(player)};
            return Json::Object().Set("stateAfterClaiming", GiveToday(player, calendar));
        });
    // The same once more, after a video. Midnight may have passed since.
    server.On<ClaimVideoAdDailyLoginRewardRequest>(
        MessageEvents::ClaimVideoAdDailyLoginReward, [](ServedPlayer& player, const ClaimVideoAdDailyLoginRewardRequest& request) {
            DailyRewardsState& state = player.State<DailyRewardsState>();
            if (state.claimed == 0 || state.isDoubled)
                throw Refusal("there is nothing to double");
            const DailyLoginRewardsInfo week = WeekOf(player, state.claimed - 1);
            if (request.day != week.currentDay)
                throw Refusal("that isn't his last gift");
            CountVideo(player, DoublingVideo);
            state.isDoubled = true;
            const Json after = GiveToday(player, week);
            TellVideos(player);
            return Json::Object().Set("status", true).Set("stateAfterClaiming", after);
        });
}
