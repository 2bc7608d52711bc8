#include "events/hints/TutorialHintRenderer.h"

#include "engine/audio/AudioSystem.h"
#include "ui/effects/FadeAnimator.h"
#include "ui/render/text/UILabel.h"
#include "ui/screen/DisplayChangeMonitor.h"

using Kavrin::Audio::AudioSystem;

DESCRIBE(TutorialHintRenderer) { type.Base<HintWithDescription>(); }

static Vector2 OfScreen(float x, float y) {
    return {x * float(DisplayChangeMonitor::ScreenWidth()), y * float(DisplayChangeMonitor::ScreenHeight())};
}

Ref<TutorialHintRenderer> TutorialHintRenderer::Open(const std::string& description, const Vector2& anchorPoint) {
    const auto data = MakePtr<DescriptionData>();
    data->DescriptionText = description;
    const auto hint =
        HintController::Instance().Show(Value::Of(data), TemplatePath, anchorPoint).template As<TutorialHintRenderer>();
    hint->CanCoexistWithOtherHints = true;
    hint->SetCloseStrategy(HintController::CloseStrategy::Custom);
    return hint;
}

Ref<TutorialHintRenderer> TutorialHintRenderer::Show(const std::string& description, const Vector2& anchorPoint, bool) {
    Hide(true);
    instance = Open(description, anchorPoint);
    AudioSystem::PostEvent("TUTORIAL_INGAME_PROMPT_APPEARS");
    return instance;
}

Ref<TutorialHintRenderer> TutorialHintRenderer::Show(const std::string& description, bool) {
    return Show(description, OfScreen(0.5f, 0.13f), false);
}

void TutorialHintRenderer::Hide(bool noFadeOut) {
    if (!instance)
        return;
    instance->noFadeOut = noFadeOut;
    AudioSystem::PostEvent("TUTORIAL_INGAME_PROMPT_DISAPPEARS");
    std::exchange(instance, nullptr)->Close();
}

Ref<TutorialHintRenderer> TutorialHintRenderer::ShowSubtitle(const std::string& description, const Vector2& anchorPoint) {
    HideSubtitle();
    instanceSubtitle = Open(description, anchorPoint);
    return instanceSubtitle;
}

Ref<TutorialHintRenderer> TutorialHintRenderer::ShowSubtitle(const std::string& description) {
    return ShowSubtitle(description, OfScreen(0.5f, 0.9f));
}

void TutorialHintRenderer::HideSubtitle() {
    if (instanceSubtitle)
        std::exchange(instanceSubtitle, nullptr)->Close();
}

void TutorialHintRenderer::HideBoth() {
    Hide(false);
    HideSubtitle();
}

void TutorialHintRenderer::Dispose() {
    if (noFadeOut || !FadeAnimator::FadeOut(this, 0.3f, 0, Bind(this, [this] { HintWithDescription::Dispose(); })))
        HintWithDescription::Dispose();
}

void TutorialHintRenderer::ResizeComponent() {
    HintWithDescription::ResizeComponent();
    if (DescriptionLabel())
        DescriptionLabel()->Label()->ProcessTextImmediately();
}
