#pragma once

#include "menu/HomeSubScreen.h"
#include "records/events/EventInfo.h"
#include "records/events/FreeKickRecords.h"
#include "ui/components/NRendererOf.h"

class ListDots;
class NLabel;
class NList;
class NScrollableList;
class NSpinnerHolder;
class UITexture;

struct FreeKickStageItem {
    ::EventType EventType = ::EventType::FreeKick;
    std::string EventId;
    Ptr<FreeKickStage> Stage;

    REFLECT(FreeKickStageItem, EventType, EventId, Stage);
};

// A stage of the cup.
class FreeKickStageRenderer final : public NRendererOf<FreeKickStageItem> {
public:
    using RendererData = FreeKickStageItem;

    // Rises to the list.
    inline static const EventType StartFreeKick =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("StartFreeKick");

protected:
    void OnStart() override;
    void DataChanged(const FreeKickStageItem* item) override;

private:
    void OnMouseClickBtnEnter();

    Ref<NLabel> lblOpponents;
    Ref<NLabel> lblDifficulty;
    Ref<NLabel> lblLocation;
    Ref<NList> lstRewards;
    Ref<UITexture> imgArena;
    Ref<NGroup> btnEnter;
    Ref<NGroup> freeTag; // a shot there costs nothing

    REFLECTED(FreeKickStageRenderer);
};

// A pack that the stage can win.
class FreeKickStageRewardRenderer final : public NRendererOf<EventRewardInfo> {
protected:
    void DataChanged(const EventRewardInfo* item) override;

private:
    Ref<NComponent> texture;

    REFLECTED(FreeKickStageRewardRenderer);
};

// The home screen's part with the stages of a cup.
class ChooseFreeKick final : public HomeSubScreen {
public:
    void Initialize(const Ptr<EventInfo>& event = nullptr) override;

protected:
    void OnStart() override;

private:
    void OnFreeKickEventFetched(const FreeKickStages& stages);
    void OnStartFreeKick(EventArgs& args);
    void UpdateUI();

    Ref<NScrollableList> freeKicksList;
    Ref<ListDots> dots;
    FreeKickStages freeKickStages;
    Ptr<EventInfo> eventInfo;
    Ref<NSpinnerHolder> inPlaceSpinner;

    REFLECTED(ChooseFreeKick);
};
