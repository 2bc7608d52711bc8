/*
 * Shows queued messages one at a time in a single reused box. Toast puts a text into the queue
 * under the mutex, and HandleUpdate takes the front one once currentMessage is empty and hands it
 * to Show. Show fades the box in and starts a timer; the timer or a click leads to Close, then
 * FadeOut, and finally Forget, which empties currentMessage and so lets a later update go on.
 */
#include "ui/popups/Toaster.h"

#include "core/easing/EasingFunctions.h"
#include "engine/resources/NResources.h"
#include "platform/base/Text.h"
#include "platform/render/Screen.h"
#include "settings/gui/GuiSettings.h"
#include "settings/gui/SkinSettings.h"
#include "settings/localization/NLocalization.h"
#include "ui/addons/PanelAddon.h"
#include "ui/components/GuiUtil.h"
#include "ui/controls/NLabel.h"
#include "ui/input/CameraEventManager.h"
#include "ui/screen/PanelDepths.h"
#include "ui/screen/TopLayersManager.h"

using Kavrin::Util::Easing::EasingFunctions;
using Kavrin::Util::EngineLib::NAnimator;
using Kavrin::Util::EngineLib::NResources;
using Kavrin::Util::EngineLib::NTimer;

constexpr float FadeTime = 0.3f;

DESCRIBE(Toaster) {
    type.Base<GenericBehaviourSingletonBase>();
}

void Toaster::Toast(const std::string& text) { Instance().ToastImpl(text); }

void Toaster::ToastLocalized(const std::string& key, const std::vector<std::string>& parameters) {
    Toast(NLocalization::Get(key, parameters));
}

float Toaster::CalculateDurationForMessage(const std::string& message) {
    // 0.08 seconds for each UTF-16 unit, kept within 2 and 7: 10 units would give 0.8 and get 2,
    // 50 give 4, 100 would give 8 and get 7.
    return std::clamp(Trim(message).empty() ? 0 : float(Utf16Length(message)) * 0.08f, 2.0f, 7.0f);
}

void Toaster::ToastImpl(const std::string& text) {
    if (Trim(text).empty())
        return;
    const std::lock_guard lock(mutex);
    // The text being shown is no longer in uniqueMessages, so it is compared separately. The
    // insertion fails for one that is still waiting, which keeps the queue free of duplicates.
    if (currentMessage != text && uniqueMessages.insert(text).second)
        messages.push_back(text);
}

void Toaster::HandleUpdate() {
    GenericBehaviourSingleton::HandleUpdate();
    std::optional<std::string> next;
    {
        const std::lock_guard lock(mutex);
        // Without this, currentMessage would stay set with no fade-out left to clear it, and the
        // queue would stand still.
        if (currentMessage && !toastViewComponent) // it went with its scene
            currentMessage.reset();
        if (currentMessage || messages.empty())
            return;
        next = currentMessage = messages.front();
        messages.pop_front();
        uniqueMessages.erase(*next);
    }
    // Outside the lock, since Forget takes the same std::mutex, which one thread must not lock
    // twice.
    try {
        Show(*next);
    } catch (...) {
        Forget(); // the others still have their turn
        throw;
    }
}

Ref<NGroup> Toaster::ToastViewComponent() {
    if (toastViewComponent)
        return toastViewComponent;
    const Ref<NGroup> layer = TopLayersManager::GetLayerHolder(PanelDepths::Instance().ToastLayer);
    toastViewComponent = GuiUtil::InstantiateNComponent(layer, NResources::Load<NGroup>(SkinSettings::Instance().ToastPath));
    if (!toastViewComponent)
        throw Exception("The template of the toasts is missing");
    toastViewComponent->SetAlpha(0);
    toastViewComponent->SetClickable(true);
    toastViewComponent->SetHasPanelAddon(true);
    toastViewComponent->GetPanelAddon()->SetDepth(layer->GetPanelAddon()->Depth());
    if (GuiSettings::Instance().UseOrthographicCamera)
        toastViewComponent->SetZ(ToastViewComponentZValue);
    UILabel& label = *toastViewComponent->MainLabel()->Label();
    label.SetFitToTextHorizontally(true);
    label.SetFitToTextVertically(true);
    return toastViewComponent;
}

void Toaster::Show(const std::string& text) {
    const Ref<NGroup> box = ToastViewComponent();
    const float width = float(Screen::Width());
    const Ref<NLabel>& words = box->MainLabel();
    // Kept between 0.4 and 0.8 of the screen width, so 400 to 800 on a screen 1000 wide.
    words->Label()->SetMaxWidth(std::clamp(LabelPreferedMaxWidth.ActualValue(), 0.4f * width, 0.8f * width));
    words->Label()->SetText(text);
    words->Label()->ProcessTextImmediately();
    box->NBaseComponent::Resize(words->Width() + box->ContentPaddingLeft() + box->ContentPaddingRight() + 2,
                                words->Height() + box->ContentPaddingTop() + box->ContentPaddingBottom());
    const float bottom = SkinSettings::Instance().ToastVerticalPositionRelativeToScreen * float(Screen::Height());
    // Centred: a box 200 wide on a screen 1000 wide starts at 400.
    finalPosition = {(width - box->Width()) / 2, bottom - box->Height()};

    box->SetEnabled(true);
    canFadeOut = true;
    fadeInAnimation = box->AddAnimation01(Bind(this, [this](float progress) { Place(finalPosition, progress); }),
                                          EasingFunctions::EaseInQuartic, FadeTime, 0, 0, NAnimator::AnimationType::Once,
                                          Bind(this, [this] {
                                              fadeInAnimation = nullptr;
                                              // Clicks count only once the fade-in has ended.
                                              ListenToClicks(true);
                                          }));
    // FadeTime is added so that the time for reading isn't shortened by the fade-in.
    closingToastTimer = NTimer::Start(CalculateDurationForMessage(text) + FadeTime, Bind<&Toaster::Close>(this));
}

void Toaster::Place(const Vector2& final, float progress) {
    toastViewComponent->SetAlpha(progress);
    // At progress 0 the box is 10 units off in y, at 0.5 it is 5, and at 1 it stands at its final
    // position.
    toastViewComponent->MoveTo(final + AnimatonPositionOffset * (1 - progress));
}

void Toaster::ListenToClicks(bool listens) {
    const Ref<CameraEventManager> manager = toastViewComponent->GetCameraEventManager();
    if (!manager)
        return;
    const auto close = Bind<&Toaster::Close>(this);
    listens ? manager->Subscribe(MouseEvents::OnClick, close) : manager->Unsubscribe(MouseEvents::OnClick, close);
}

void Toaster::Close() {
    if (toastViewComponent) {
        ListenToClicks(false);
        toastViewComponent->SetEnabled(false);
        if (fadeInAnimation)
            std::exchange(fadeInAnimation, nullptr)->Stop(true);
        // Lets only the first Close after a Show start the fade-out, as both a click and the timer
        // lead here.
        if (std::exchange(canFadeOut, false))
            FadeOut();
    }
    if (closingToastTimer)
        std::exchange(closingToastTimer, nullptr)->Terminate(false);
}

void Toaster::FadeOut() {
    const float alpha = toastViewComponent->Alpha();
    // With nothing visible there is nothing to animate, so the message is forgotten at once and
    // the queue moves on.
    if (alpha <= 0) {
        Forget();
        return;
    }
    // Starts from the alpha reached so far and shortens the time to match: from 0.5 it takes 0.15
    // seconds.
    toastViewComponent->AddAnimation(Callback<void(float)>(Bind(this, [this](float value) { Place(finalPosition, value); })),
                                     EasingFunctions::EaseInQuartic, alpha, 0, alpha * FadeTime, 0, 0, NAnimator::AnimationType::Once,
                                     Bind<&Toaster::Forget>(this));
}

void Toaster::Forget() {
    const std::lock_guard lock(mutex);
    currentMessage.reset();
}
