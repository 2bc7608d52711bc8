#pragma once

#include "core/pools/TrackingPool.h"
#include "engine/singletons/GenericSingleton.h"
#include "events/tutorial/ClickBlocker.h"
#include "events/tutorial/HighlightController.h"
#include "events/tutorial/TutorHint.h"

// What leads a new player through the menu: something that catches all touches but one, lights on what he should touch, and
// the coach. All of it goes with its scene, and is made again when it is wanted.
class TutorialOverlay final : public Kavrin::Util::Singleton::GenericSingleton<TutorialOverlay> {
public:
    enum class ScreenPosition { LeftCenter = 0, RightCenter = 1, TopCenter = 2, BottomCenter = 3, Center = 4 };

    TutorialOverlay();

    // The parent counts for a new one only.
    Ref<ClickBlocker> ShowClickBlocker(const Ref<NGroup>& parent, bool showTapToContinue);
    void HideClickBlocker();
    bool ClickBlockerActive() const { return bool(clickBlocker); }

    // Bounds in the units of the root.
    Ref<HighlightController> HighlightComponent(const Bounds2D& bounds);
    Ref<HighlightController> HighlightComponent(const Ref<NComponent>& component);
    // Darkens all of the screen.
    Ref<HighlightController> ShowBackgroundHighlight(bool visible);
    void HideHighlight(const Ref<HighlightController>& highlight);

    // In the middle of that part of the screen.
    Ref<TutorHint> ShowTutor(const std::string& textKey, ScreenPosition position, const std::vector<std::string>& args = {});
    void HideTutor();

    // Coach, lights and hints; not the blocker.
    void ClearAll();

private:
    using Pool = Kavrin::Util::BaseLib::TrackingPool<Ref<HighlightController>>;

    Ref<HighlightController> FetchHighlight();

    Pool controllerPool;
    Ref<TutorHint> tutor;
    Ref<ClickBlocker> clickBlocker;
};
