#include "Figure.h"

#include "platform/base/Json.h"

#include <nlohmann/json.hpp>

namespace {

struct BenchCard {
    std::int64_t id = 0;
    std::string name;
    int level = 0;
    double power = 0;
    bool owned = false;

    REFLECT(BenchCard, id, name, level, power, owned);
};

struct BenchSquad {
    std::string club;
    std::int64_t coins = 0;
    std::vector<BenchCard> cards;
    std::vector<int> formation;

    REFLECT(BenchSquad, club, coins, cards, formation);
};

BenchSquad MakeSquad() {
    BenchSquad squad{.club = "A club with a longer name", .coins = 1234567890123, .formation = {4, 4, 2}};
    for (int i = 0; i < 50; ++i)
        squad.cards.push_back({.id = 1000000 + i, .name = "Player number " + std::to_string(i), .level = i, .power = i * 1.5, .owned = i % 2 == 0});
    return squad;
}

BenchSquad ReadByHand(const std::string& text) {
    const auto document = nlohmann::json::parse(text);
    BenchSquad squad;
    document.at("club").get_to(squad.club);
    document.at("coins").get_to(squad.coins);
    for (const auto& source : document.at("cards")) {
        BenchCard& card = squad.cards.emplace_back();
        source.at("id").get_to(card.id);
        source.at("name").get_to(card.name);
        source.at("level").get_to(card.level);
        source.at("power").get_to(card.power);
        source.at("owned").get_to(card.owned);
    }
    document.at("formation").get_to(squad.formation);
    return squad;
}

const FigureRegistration readingJson("json-reading", [] {
    const std::string text = WriteRecordJson(MakeSquad());
    return Figure{.ours = [text] { Keep(ReadJson<BenchSquad>(text)); },
                  .reference = [text] { Keep(ReadByHand(text)); },
                  .mostRatio = 1.5,
                  .referenceText = "hand-written code for the same record on the same JSON library"};
});

} // namespace
