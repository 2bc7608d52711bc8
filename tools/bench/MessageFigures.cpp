#include "Figure.h"
#include "analytics.pb.h"
#include "communication.pb.h"
#include "net/catalogue/BatchEventRequest.h"
#include "net/catalogue/GetPlayerLeaderboardsResponse.h"
#include "net/catalogue/TickFinishedBroadcast.h"

// Each message is written into a new text and read into a new message.

using namespace Kavrin;
using namespace Kavrin::Communication;

namespace {

Analytics::BatchEventRequest AnalyticsBatch() {
    Analytics::BatchEventRequest batch{.game = "abcdef", .sendTimestamp = 1700000000000, .env = "production"};
    for (int i = 0; i < 20; ++i) {
        Analytics::Event event{.eventUniqueId = "6f1d3c1e-0b52-4d0e-9a56-3c0d4f7b8a21",
                               .loginId = 123456789,
                               .eventId = 1000 + i,
                               .timestamp = 1700000000000 + i};
        for (int p = 0; p < 14; ++p)
            event.pairs.push_back(
                {.key = "parameter_" + std::to_string(p),
                 .value = p % 3 ? std::to_string(p * 12345) : "a value of some length " + std::to_string(i)});
        batch.events.push_back(event);
    }
    return batch;
}

GetPlayerLeaderboardsResponse Leaderboard() {
    GetPlayerLeaderboardsResponse response{.status = SimpleStatus::Success, .globalPosition = 17, .localPosition = 3};
    for (int i = 0; i < 50; ++i) {
        UserInfo user{.userId = 1000000 + i,
                      .name = "Player " + std::to_string(i),
                      .rating = 4000 - i,
                      .experience = 123456,
                      .strength = 789,
                      .level = 30,
                      .clanTag = "#CLAN" + std::to_string(i % 7),
                      .avatarId = i,
                      .isFullInfo = true,
                      .cardsObtained = 60,
                      .lastWinTimestamp = 1700000000000,
                      .clanBadgeId = 4,
                      .arenaLevel = 9,
                      .clanName = "The free kickers",
                      .currentGlobalPosition = i + 1};
        UserWizardInfo wizard{.wizardType = WizardType::Paladin, .deckStrengthModification = 1.25};
        for (int c = 0; c < 10; ++c)
            wizard.cards.push_back({.spellType = 100 + c, .level = 5 + c, .count = 40 * c, .subLevel = c % 3});
        user.activeWizard = wizard;
        user.userStats = UserStats{
            .highestRating = 4200, .donatedCards = 3000, .battlesWon = 1500, .totalBattlesPlayed = 2800, .streak = 4};
        response.globalLeaderboard.push_back(user);
    }
    return response;
}

TickFinishedBroadcast BattleTicks() {
    TickFinishedBroadcast broadcast{
        .leftPlayerLastActionId = 40, .rightPlayerLastActionId = 38, .broadcastTimestamp = 1700000000000};
    for (int i = 0; i < 10; ++i) {
        RemoteTick tick{.time = 5000 + 100 * i, .tickSize = 100};
        for (int a = 0; a < 2; ++a)
            tick.actions.push_back({.owner = a ? CreepOwner::RightPlayer : CreepOwner::LeftPlayer,
                                    .location = Location{.x = 123456, .y = 654321 + i},
                                    .cardIndex = a + 2,
                                    .notBeforeTick = 5000 + i,
                                    .actionId = 40 + i,
                                    .spell = UserCardInfo{.spellType = 100, .level = 7, .count = 20},
                                    .manaAmount = 5});
        broadcast.ticks.push_back(tick);
    }
    return broadcast;
}

template <class Model, class LibraryMessage, class T>
void RegisterFigures(const std::string& name, T (*make)()) {
    static const FigureRegistration writing(name + "-write", [make] {
        const ProtoObject message = make();
        LibraryMessage libraryMessage;
        libraryMessage.ParseFromString(Model().Serialize(message));
        return Figure{.ours = [message] { Keep(Model().Serialize(message)); },
                      .reference = [libraryMessage] { Keep(libraryMessage.SerializeAsString()); },
                      .referenceText = "the Protocol Buffers library"};
    });
    static const FigureRegistration reading(name + "-read", [make] {
        const std::string payload = Model().Serialize(make());
        return Figure{.ours = [payload] { Keep(Model().Deserialize(ProtoTypeOf<T>(), payload)); },
                      .reference =
                          [payload] {
                              LibraryMessage message;
                              Keep(message.ParseFromString(payload));
                          },
                      .referenceText = "the Protocol Buffers library"};
    });
}

const bool registered = [] {
    RegisterFigures<AnalyticsSerializer, Library::Analytics::BatchEventRequest>("analytics-batch", AnalyticsBatch);
    RegisterFigures<Serializer, Library::Communication::GetPlayerLeaderboardsResponse>("leaderboard", Leaderboard);
    RegisterFigures<Serializer, Library::Communication::TickFinishedBroadcast>("battle-ticks", BattleTicks);
    return true;
}();

} // namespace
