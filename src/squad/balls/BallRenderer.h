#pragma once

#include "records/squad/BallRecords.h"
#include "ui/components/NRendererOf.h"
#include "ui/controls/NLabel.h"

struct BallRendererData {
    Ptr<BallInfo> Ball;
    bool HasVideo = false; // one of these balls comes with a video

    REFLECT(BallRendererData, Ball, HasVideo);
};

// Tells of a ball that takes another one's place.
struct ChangedBallEventArgs : Kavrin::Util::EventManagement::EventManager::EventArgs {
    ChangedBallEventArgs(Ref<Kavrin::Util::EventManagement::IEventDispatcher> target, BallInfo ball) : EventArgs(std::move(target)), Ball(std::move(ball)) {}

    const BallInfo Ball;
};

// One of the player's balls, in lists.
class BallRenderer final : public NRendererOf<Ptr<BallRendererData>> {
public:
    // It was tapped.
    inline static const EventType OpenBallPopup =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("OpenBallPopup");

    Ptr<BallRendererData> RendererData() const { return Item() ? *Item() : nullptr; }
    Ptr<BallInfo> Ball() const { return RendererData() ? RendererData()->Ball : nullptr; }

    // All balls in their order.
    static std::vector<Ptr<BallRendererData>> DataFor(const std::vector<Ptr<BallInfo>>& balls);
    // What a video for a free ball brings now; none without one.
    static std::optional<BallRewardItem> FreeBall();

    void Select() override { Refresh(); }
    void Deselect() override { Refresh(); }

protected:
    void DataChanged(const Ptr<BallRendererData>* item) override;

private:
    void OnMouseClick();

    Ref<NLabel> nameLbl;
    Ref<UILabel> countLbl;
    Ref<NComponent> ballTexture;
    Ref<NGroup> selectedGroup;
    Ref<NGroup> useTag;
    Ref<NGroup> countLabelGroup;
    Ref<NComponent> ballBackgroundTexture;
    Ref<NComponent> notOwned;
    Ref<NComponent> freeBadge;

    REFLECTED(BallRenderer);
};
