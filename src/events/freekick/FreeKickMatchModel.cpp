#include "events/freekick/FreeKickMatchModel.h"

#include "analytics/tracking/TXAnalytics.h"
#include "core/logger/NLog.h"
#include "online/channel/SocketIOSession.h"
#include "platform/base/Exception.h"
#include "platform/base/Json.h"
#include "records/SimpleResponse.h"

void FreeKickMatchModel::Play(const std::string& eventId, int stageId, Callback<void(bool)> onDone) {
    SocketIOSession::Instance().Ask(
        MessageEvents::StartFreeKickMatch, WriteRecordJson(StartFreeKickMatchRequest{eventId, stageId}),
        [](const Kavrin::Torvane::SimpleResponse& response) { return response.success; }, std::move(onDone));
}

void FreeKickMatchModel::FreeKickMatchStartingHandler(const std::string& message) {
    InitializeMatch(ReadJson<FreeKickMatchStartingMessage>(message));
}

void FreeKickMatchModel::InitializeMatch(const FreeKickMatchStartingMessage& message) {
    SetUp(::MatchMode::FreeKickEvent, message.eventId, message.stageId, message.matchSettings, message.levelInfo);
    numOfShotsLeft = maxNumOfShots = message.numOfShots;
    possibleRewards = message.possibleRewards.value_or(std::vector<EventRewardInfo>());
    wonRewards.clear();
}

void FreeKickMatchModel::InitializeActiveMatch(const ActiveFreeKickMatch& match) {
    InitializeMatch(match.matchStartingMessage);
    numOfShotsLeft = match.matchStatus.numOfShotsLeft;
    for (const FreeKickGoalType outcome : match.matchStatus.shotOutcomes.value_or(std::vector<FreeKickGoalType>()))
        for (PackInfo& pack : RewardsFor(outcome))
            wonRewards.push_back(std::move(pack));
}

std::vector<PackInfo> FreeKickMatchModel::RewardsFor(FreeKickGoalType type) const {
    std::vector<PackInfo> packs;
    for (const EventRewardInfo& reward : possibleRewards)
        if (reward.goalType == type)
            packs.push_back(reward.pack);
    return packs;
}

void FreeKickMatchModel::StartScenario() {
    EventMatchModel::StartScenario();
    awardsWonInThisShot.clear();
}

void FreeKickMatchModel::HandleGoalScored(const std::vector<Ref<TargetRenderer>>& targetsHit) {
    EventMatchModel::HandleGoalScored(targetsHit);
    awardsWonInThisShot = RewardsFor(goalType);
    wonRewards.insert(wonRewards.end(), awardsWonInThisShot.begin(), awardsWonInThisShot.end());
}

void FreeKickMatchModel::FinishScenario() {
    UpdateMatchStatus();
    --numOfShotsLeft;
    CountShot();
    const auto won = [this](PackType type) {
        return int(std::count_if(awardsWonInThisShot.begin(), awardsWonInThisShot.end(),
                                 [type](const PackInfo& pack) { return pack.typeId == type; }));
    };
    TXAnalytics::TrackFreeKickEventShot(StageId(), int(goalType), won(PackType::Quartz), won(PackType::Emerald),
                                        won(PackType::Sapphire), won(PackType::Ruby));
}

void FreeKickMatchModel::UpdateMatchStatus() {
    SocketIOSession::Instance().SendMessage(MessageEvents::UpdateFreeKickMatchStatus,
                                            WriteRecordJson(FreeKickMatchStatusUpdateRequest{EventId(), goalType}));
}

void FreeKickMatchModel::FinishMatch(Finished onDone) {
    SocketIOSession::Instance().Ask(
        MessageEvents::FreeKickMatchFinish, WriteRecordJson(FreeKickMatchFinishMatch{EventId()}),
        [](const Json& answer) {
            if (!answer["stateAfterMatchFinished"].IsObject()) // a refusal
                throw FormatException("The answer holds no state");
            const std::optional after(answer.As<FreeKickMatchFinishMatchResponse>().stateAfterMatchFinished);
            return std::pair(StateAfterRewardProcessor::ProcessStateAfterReward(after), after);
        },
        std::move(onDone), false);
}

void FreeKickMatchModel::Clear() {
    GameModel::Clear();
    ForgetPlayers();
}

// The stages are at home in Village Green, Palm Bay, Moonlight Park, Sunset City and Carnival Arena.
int FreeKickMatchModel::ArenaOfLight() const {
    constexpr int Arenas[] = {0, 3, 4, 6, 9};
    return StageId() >= 0 && StageId() < int(std::size(Arenas)) ? Arenas[StageId()] : ArenaId();
}
