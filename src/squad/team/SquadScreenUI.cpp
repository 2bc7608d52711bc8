#include "squad/team/SquadScreenUI.h"

#include "analytics/tracking/TXAnalytics.h"
#include "squad/cards/SquadModel.h"
#include "squad/team/SquadListControl.h"
#include "squad/team/SquadPitchList.h"
#include "squad/team/TeamOvrRenderer.h"
#include "ui/input/MouseEvents.h"
#include "ui/layout/NLayoutSettings.h"
#include "ui/render/images/UISprite.h"

using Kavrin::Util::Easing::EasingFunctions;

DESCRIBE(SquadScreenUI) {
    type.Base<NGroup>()
        PRIVATE_FIELDS(SquadScreenUI, contentHolder, squadListTemplate, squadPitchList, teamOvrRenderer);
}

std::vector<Ptr<PlayerRendererData>> SquadScreenUI::ConvertToRendererData(const std::vector<Ptr<Player>>& players,
                                                                          PlayerRenderer::State state) {
    std::vector<Ptr<PlayerRendererData>> data;
    for (const Ptr<Player>& player : players)
        data.push_back(MakePtr<PlayerRendererData>(PlayerRendererData{state, player}));
    return data;
}

void SquadScreenUI::Initialize(const std::vector<Ptr<Player>>& selectedPlayers, const PlayersByZone& players) {
    if (PlayersByPositionControls.empty()) {
        SafeSubscribe(squadPitchList, MouseEvents::OnClick, Bind<&SquadScreenUI::OnPitchClicked>(this));
        for (const auto& [zone, cards] : players)
            PlayersByPositionControls[zone] = contentHolder->InstantiateChild(squadListTemplate);
        contentHolder->ForceResize();
    }
    UpdateView(selectedPlayers, players);
    SetupUpgradeIconsAnimation();
    SetSelectionOnPitch(ZoneType::CornerLeft);
}

void SquadScreenUI::UpdateView(const std::vector<Ptr<Player>>& selectedPlayers, const PlayersByZone& players) {
    squadPitchList->SetDataProvider(ConvertToRendererData(selectedPlayers, PlayerRenderer::State::SquadSelected));
    for (const auto& [zone, cards] : players)
        PlayersByPositionControls.at(zone)->Initialize(ConvertToRendererData(cards, PlayerRenderer::State::SquadRegular),
                                                       "player_zone_title_" + std::to_string(int(zone)), false);
    teamOvrRenderer->Init(SquadModel::GetSquadOvr(selectedPlayers));
    // New data clears the mark.
    if (previouslySelectedRendererIndex >= 0)
        SetSelectionOnPitch(selectedZone);
}

void SquadScreenUI::SetSelectionOnPitch(ZoneType zone) {
    selectedZone = zone;
    BringListToTheTop(zone);
    const Ref<PlayerRenderer> renderer = squadPitchList->GetPlayerRenderer(zone);
    if (!renderer)
        return;
    previouslySelectedRendererIndex = renderer->Index();
    squadPitchList->SetSelectedIndex(previouslySelectedRendererIndex);
}

void SquadScreenUI::BringListToTheTop(ZoneType zone) {
    const Ref<SquadListControl>& list = PlayersByPositionControls.at(zone);
    list->SetAsFirstSibling();
    list->Parent()->ForceResize();
}

void SquadScreenUI::OnPitchClicked(EventArgs& args) {
    const Ref<PlayerRenderer> renderer = args.OriginalTarget().As<PlayerRenderer>();
    if (!renderer || !renderer->Player())
        return;
    if (renderer->Index() == previouslySelectedRendererIndex) {
        renderer->Dispatch(PlayerRenderer::OpenPlayerPopup);
        TXAnalytics::TrackButtonClick("squad", "double_click_selected_player");
        return;
    }
    previouslySelectedRendererIndex = renderer->Index();
    selectedZone = renderer->Player()->Zone();
    BringListToTheTop(selectedZone);
    AnimateShowingOfTheList();
    AnimateRenderer(renderer);
}

void SquadScreenUI::SetupUpgradeIconsAnimation() {
    if (arrows && arrows->IsPlaying())
        return;
    const auto move = [](float progress) {
        for (const Ref<UISprite>& icon : PlayerRenderer::UpgradeIconsForAnimation()) {
            const Ref<NComponent> component = icon ? icon->GetComponent<NComponent>() : nullptr;
            if (!component || !component->GlobalVisible()) // on another page, for instance
                continue;
            component->LayoutSettings()->BottomOffset.SetRelative(std::lerp(0.3f, 0.4f, progress));
            component->Parent()->ForceResize();
        }
    };
    arrows = AddAnimation01(move, EasingFunctions::Linear, 0.8f, 0, 0, AnimationType::PingPong);
}

void SquadScreenUI::AnimateShowingOfTheList() {
    AddAnimation(Bind(this, [this](float y) { contentHolder->SetY(Dimension::ScaledPixelsToReal(y)); }),
                 EasingFunctions::EaseOutCubic, 650.0f, 0.0f, 0.4f);
}

void SquadScreenUI::AnimateRenderer(const Ref<PlayerRenderer>& renderer) {
    const auto swell = Bind(this, [renderer](float progress) {
        const float offset = Dimension::ScaledPixelsToReal(-10 * (progress <= 0.5f ? 2 * progress : 2 - 2 * progress));
        const Ref<NLayoutSettings> place = renderer->LayoutSettings();
        for (NLayoutSize* side : {&place->TopOffset, &place->BottomOffset, &place->LeftOffset, &place->RightOffset})
            side->SetAbsolute(offset);
        renderer->Parent()->ForceResize();
    });
    AddAnimation01(swell, EasingFunctions::EaseOutQuartic, 0.6f);
}
