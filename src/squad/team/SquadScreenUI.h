#pragma once

#include "squad/cards/PlayerRenderer.h"

#include <map>

class SquadListControl;
class SquadPitchList;
class TeamOvrRenderer;

// The team on its pitch, and below it the cards for each place: the place that was tapped last comes first.
class SquadScreenUI final : public NGroup {
public:
    using PlayersByZone = std::map<ZoneType, std::vector<Ptr<Player>>>;

    std::map<ZoneType, Ref<SquadListControl>> PlayersByPositionControls;

    void Initialize(const std::vector<Ptr<Player>>& selectedPlayers, const PlayersByZone& players);
    void UpdateView(const std::vector<Ptr<Player>>& selectedPlayers, const PlayersByZone& players);
    void SetSelectionOnPitch(ZoneType zone);

    // Upgrade arrows bob for as long as the view is there.
    void SetupUpgradeIconsAnimation();
    void AnimateShowingOfTheList();
    void AnimateRenderer(const Ref<PlayerRenderer>& renderer);

    static std::vector<Ptr<PlayerRendererData>> ConvertToRendererData(const std::vector<Ptr<Player>>& players,
                                                                      PlayerRenderer::State state);

private:
    void OnPitchClicked(EventArgs& args);
    void BringListToTheTop(ZoneType zone);

    Ref<NGroup> contentHolder;
    Ref<SquadListControl> squadListTemplate;
    Ref<SquadPitchList> squadPitchList;
    Ref<TeamOvrRenderer> teamOvrRenderer;
    int previouslySelectedRendererIndex = -1;
    ZoneType selectedZone = ZoneType::CornerLeft;
    Ptr<Kavrin::Util::EngineLib::NAnimation> arrows;

    REFLECTED(SquadScreenUI);
};
