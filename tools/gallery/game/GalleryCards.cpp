#include "tools/gallery/game/GalleryCards.h"

#include "squad/cards/PlayerPopup.h"

DESCRIBE(GalleryCards) {
    type.Base<BehaviourProxy>()
        .PrivateField("popup", &GalleryCards::popup)
        .PrivateField("onPitch", &GalleryCards::onPitch)
        .PrivateField("inList", &GalleryCards::inList)
        .PrivateField("inPopup", &GalleryCards::inPopup)
        .PrivateField("inMatch", &GalleryCards::inMatch);
}

namespace {

using Rarity = PlayerInfo::Rarity;
using State = PlayerRenderer::State;

struct Sample {
    int id = 0;
    const char* name = "";
    Rarity rarity{};
    float stats = 0;
    int copies = 0; // of 10; -1: he is at his last level
    PlayerState state = PlayerState::Unlocked;
};

Ptr<Player> Footballer(const Sample& sample, ZoneType zone) {
    const auto card = MakePtr<PlayerMessage>();
    card->playerInfo = {.id = sample.id, .zoneId = zone, .name = sample.name, .arenaLevelToUnlock = 4, .rarityId = sample.rarity};
    const int first = int(zone == ZoneType::Goalkeeper ? StatType::Reflex : StatType::ShootPower);
    const auto stats = [&](float more) {
        return std::vector<Stat>{{StatType(first), sample.stats + 4 + more}, {StatType(first + 1), sample.stats - 5 + more}, {StatType(first + 2), sample.stats + 1}};
    };
    card->playerInfo.levelInfo = {.level = 3, .bonusPoints = 4, .stats = stats(0)};
    card->upgradeProgress->collectedCards = std::max(sample.copies, 0);
    if (sample.copies < 0)
        card->upgradeProgress->updateLevelInfo = nullptr;
    else
        card->upgradeProgress->updateLevelInfo =
            MakePtr<UpgradeInfo>(UpgradeInfo{.nextLevelInfo = {.level = 4, .bonusPoints = 6, .stats = stats(4)}, .requiredCards = 10, .upgradePrice = 4000});
    card->stateId = sample.state;
    return MakePtr<Player>(card);
}

Ptr<PlayerRendererData> Card(State state, const Sample& sample) {
    return MakePtr<PlayerRendererData>(PlayerRendererData{state, Footballer(sample, ZoneType(1 + sample.id % 6))});
}

void Show(const Ref<NBaseList>& list, State state, std::initializer_list<Sample> samples) {
    std::vector<Ptr<PlayerRendererData>> cards;
    for (const Sample& sample : samples)
        cards.push_back(Card(state, sample));
    list->SetDataProvider(cards);
}

} // namespace

void GalleryCards::HandleStart() {
    const Sample calm{1, "Amara", Rarity::Pro, 47, 4};
    const Sample rising{9, "Konstantinos", Rarity::Elite, 63, 12};
    const Sample last{17, "Freja", Rarity::Superstar, 88, -1};
    const Sample locked{25, "Bartholomew", Rarity::Legend, 97, 0, PlayerState::Locked};
    Sample picked = calm;
    picked.state = PlayerState::Selected;
    if (!popup.empty()) {
        const Sample& sample = popup == "rising" || popup == "keeper" ? rising : popup == "last" ? last : popup == "locked" ? locked : calm;
        const ZoneType zone = popup == "keeper" ? ZoneType::Goalkeeper : ZoneType::Right45;
        const Ptr<Player> player = Footballer(sample, zone);
        const bool isComparison = popup == "comparison";
        PlayerPopup::Show(isComparison ? Footballer(rising, zone) : player, isComparison ? Footballer(picked, zone) : player);
        return;
    }
    Show(onPitch, State::SquadSelected, {calm, rising, last});
    onPitch->SetSelectedIndex(1);
    Show(inList, State::SquadRegular, {picked, rising, last, locked});
    Show(inPopup, State::Popup, {rising, last, locked});
    Show(inMatch, State::Match, {calm, rising, last, locked});
}
