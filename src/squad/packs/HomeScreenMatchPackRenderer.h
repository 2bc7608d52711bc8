#pragma once

#include "engine/timers/NTimer.h"
#include "platform/scene/Routine.h"
#include "records/store/RewardRecords.h"
#include "squad/packs/OpenedPack.h"
#include "ui/controls/NLabel.h"

class UISprite;

// A place for a pack that was won: empty, locked, unlocking or ready.
class HomeScreenMatchPackRenderer final : public NGroup {
public:
    // Around the opening of a pack.
    inline static const EventType StartPackOpening =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("StartPackOpening");
    inline static const EventType FinishedPackOpening =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("FinishedPackOpening");

    // None: an empty one.
    void Initialize(const Ptr<MatchPackInfo>& pack);
    bool ReadyToClaim() const { return packInfo && packInfo->IsReady(); }
    void UpdateView();
    // Bobs until it is stopped.
    Routine AnimatePulsing();

protected:
    void OnStart() override;

private:
    void OnRendererClick();
    void ShowContent();
    void OpenNow();
    void StartUnlocking();
    void Opened(PackType type, const std::optional<OpenedPack>& opened);
    void OnTick();
    void SetAction(const char* face, const std::string& words, int fontSize);

    Ref<UISprite> backgroundSprite;
    Ref<NLabel> packTypeLabel;
    Ref<NComponent> emptySlotLabel;
    Ref<NComponent> packTexture;
    Ref<NComponent> packShadow;
    Ref<NComponent> packMetal; // behind the texture
    Ref<NComponent> readyGlow;
    Ref<NGroup> unlockPriceGroup;
    Ref<UILabel> unlockAmountLabel;
    Ref<UILabel> bottomLabel;
    Ref<NGroup> bottomBackground;
    Ref<NGroup> timerGroup;
    Ref<UILabel> timerLabel;
    Ptr<MatchPackInfo> packInfo;

    REFLECTED(HomeScreenMatchPackRenderer);
};
