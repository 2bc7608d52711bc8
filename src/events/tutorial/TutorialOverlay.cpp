#include "events/tutorial/TutorialOverlay.h"

#include "events/hints/TutorialHintRenderer.h"
#include "events/tutorial/TutorialHighlightController.h"
#include "ui/screen/DisplayChangeMonitor.h"
#include "ui/screen/PanelDepths.h"
#include "ui/screen/TopLayersManager.h"

static void StretchAcrossScreen(NComponent& component) {
    component.MoveTo(0, 0);
    component.Resize(float(DisplayChangeMonitor::ScreenWidth()), float(DisplayChangeMonitor::ScreenHeight()));
}

static Ref<NGroup> Layer(int PanelDepthsZu::*depth) {
    return TopLayersManager::GetLayerHolder(PanelDepthsZu::Instance()->*depth);
}

TutorialOverlay::TutorialOverlay()
    : controllerPool(
          [] {
              const auto highlight = Layer(&PanelDepthsZu::TutorialBackground)
                                         ->InstantiateChild<HighlightController>("UITemplates/Tutorial/TutorialHighlightController");
              StretchAcrossScreen(*highlight);
              return highlight;
          },
          0,
          [](const Ref<HighlightController>& highlight) {
              if (highlight)
                  highlight->SetVisibleAndEnabled(false);
          },
          [](const Ref<HighlightController>& highlight) {
              if (!highlight)
                  return;
              highlight->SetVisibleAndEnabled(true);
              highlight->SetAlpha(0.7f);
              StretchAcrossScreen(*highlight);
          }) {}

// --- The blocker ---

Ref<ClickBlocker> TutorialOverlay::ShowClickBlocker(const Ref<NGroup>& parent, bool showTapToContinue) {
    if (!clickBlocker)
        clickBlocker = ClickBlocker::Create(parent);
    clickBlocker->SetTapToContinue(showTapToContinue);
    return clickBlocker;
}

void TutorialOverlay::HideClickBlocker() {
    if (clickBlocker)
        Destroy(&clickBlocker->GetSceneObject());
    clickBlocker = nullptr;
}

// --- Lights ---

Ref<HighlightController> TutorialOverlay::FetchHighlight() {
    // Some may have gone with their scene.
    while (true)
        if (const Ref<HighlightController> highlight = controllerPool.Fetch())
            return highlight;
}

Ref<HighlightController> TutorialOverlay::HighlightComponent(const Bounds2D& bounds) {
    const Ref<HighlightController> highlight = FetchHighlight();
    highlight->HighlightComponent(bounds);
    return highlight;
}

Ref<HighlightController> TutorialOverlay::HighlightComponent(const Ref<NComponent>& component) {
    return HighlightComponent(NComponentPositioningHelper::BoundsToRootSpace(*component));
}

Ref<HighlightController> TutorialOverlay::ShowBackgroundHighlight(bool visible) {
    const Ref<HighlightController> highlight = FetchHighlight();
    StretchAcrossScreen(*highlight);
    highlight->ShowNoHighlight();
    highlight->SetVisible(visible);
    return highlight;
}

void TutorialOverlay::HideHighlight(const Ref<HighlightController>& highlight) { controllerPool.Release(highlight); }

// --- The coach ---

Ref<TutorHint> TutorialOverlay::ShowTutor(const std::string& textKey, ScreenPosition position,
                                          const std::vector<std::string>& args) {
    if (!tutor)
        tutor = Layer(&PanelDepthsZu::TutorialHint1)->InstantiateChild<TutorHint>("UITemplates/Tutorial/TutorialTutor00");
    tutor->SetVisibleAndEnabled(true);
    tutor->Show(textKey, args);

    const Vector2 screen{float(DisplayChangeMonitor::ScreenWidth()), float(DisplayChangeMonitor::ScreenHeight())};
    const Vector2 size{tutor->Width(), tutor->Height()};
    const Vector2 middle = (screen - size) / 2;
    const Vector2 firstHalf = (screen / 2 - size) / 2;
    Vector2 place;
    switch (position) {
    case ScreenPosition::LeftCenter: place = {firstHalf.x, middle.y}; break;
    case ScreenPosition::RightCenter: place = {screen.x / 2 + firstHalf.x, middle.y}; break;
    case ScreenPosition::TopCenter: place = {middle.x, firstHalf.y}; break;
    case ScreenPosition::BottomCenter: place = {middle.x, screen.y / 2 + firstHalf.y}; break;
    case ScreenPosition::Center: place = middle; break;
    }
    tutor->MoveTo(std::max(std::min(place.x, screen.x - size.x), 0.0f), std::max(std::min(place.y, screen.y - size.y), 0.0f));
    return tutor;
}

void TutorialOverlay::HideTutor() {
    if (tutor)
        tutor->SetVisibleAndEnabled(false);
}

void TutorialOverlay::ClearAll() {
    HideTutor();
    controllerPool.ReleaseAll();
    controllerPool.Clear();
    TutorialHighlightController::Instance().Clear();
    TutorialHintRenderer::HideBoth();
}
