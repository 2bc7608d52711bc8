#include "tools/gallery/game/GalleryCards.h"

DESCRIBE(GalleryCards) {
    type.Base<BehaviourProxy>()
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

Ptr<PlayerRendererData> Card(State state, const Sample& sample) {
    const auto card = MakePtr<PlayerMessage>();
    card->playerInfo = {.id = sample.id, .zoneId = ZoneType(1 + sample.id % 6), .name = sample.name, .arenaLevelToUnlock = 4, .rarityId = sample.rarity};
    card->playerInfo.levelInfo = {.level = 3, .stats = {{StatType::ShootPower, sample.stats}, {StatType::CurvePower, sample.stats}}};
    card->upgradeProgress->collectedCards = std::max(sample.copies, 0);
    if (sample.copies < 0)
        card->upgradeProgress->updateLevelInfo = nullptr;
    else
        card->upgradeProgress->updateLevelInfo->requiredCards = 10;
    card->stateId = sample.state;
    return MakePtr<PlayerRendererData>(PlayerRendererData{state, MakePtr<Player>(card)});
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
    Show(onPitch, State::SquadSelected, {calm, rising, last});
    onPitch->SetSelectedIndex(1);
    Show(inList, State::SquadRegular, {picked, rising, last, locked});
    Show(inPopup, State::Popup, {rising, last, locked});
    Show(inMatch, State::Match, {calm, rising, last, locked});
}
