#pragma once

#include "records/pvp/ArenaRecords.h"
#include "ui/components/NRendererOf.h"

class NExternalImage;
class NLabel;
class NProgressBar;
class UILabel;
class UITexture;

// An arena in the list of those where the player can look for a rival.
class ArenaRenderer final : public NRendererOf<Ptr<ArenaInfo>> {
public:
    // Rises to the list.
    inline static const EventType EnterArena = Kavrin::Util::EventManagement::EventManager::CreateEventType("EnterArena");

    Ptr<ArenaInfo> Arena() const { return Item() ? *Item() : nullptr; }
    // The lock springs open.
    void AnimateUnlocked();

protected:
    void OnStart() override;
    void DataChanged(const Ptr<ArenaInfo>* item) override;

private:
    void ShowLock(float openness);
    void ShowPicture(float openness);
    void OnEnterClicked();

    Ref<UILabel> lblCost;
    Ref<UILabel> lblReward;
    Ref<NLabel> lblRewardTitle;
    Ref<NLabel> lblName;
    Ref<NLabel> lblArenaNo;
    Ref<UITexture> arenaImage;
    Ref<NExternalImage> arenaFlag;
    Ref<NGroup> btnEnter;
    Ref<UILabel> trophiesForWinLabel;
    Ref<UILabel> trophiesForLossLabel;
    Ref<UILabel> trophiesWonLabel;
    Ref<UILabel> unlockDescriptionLabel;
    Ref<NComponent> lockSprite;
    Ref<NProgressBar> imgArenaProgress;
    Ref<NComponent> newTag; // until he has won there

    REFLECTED(ArenaRenderer);
};
