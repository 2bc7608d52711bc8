#include "tools/gallery/GalleryShows.h"

#include "engine/resources/NResources.h"
#include "ui/addons/SpriteNameAnimation.h"
#include "ui/effects/ComponentEffects.h"
#include "ui/effects/DingLabelAddon.h"
#include "ui/effects/FadeAnimator.h"
#include "ui/effects/ScalingAnimations.h"
#include "ui/input/MouseEvents.h"
#include "ui/popups/AlertPopupUtil.h"
#include "ui/popups/PopupController.h"
#include "ui/popups/Screenshot.h"
#include "ui/popups/SpinnerPopup.h"
#include "ui/popups/Toaster.h"
#include "ui/render/atlas/UIAtlas.h"
#include "ui/render/images/UISprite.h"

using Kavrin::Util::EngineLib::NResources;

DESCRIBE(GalleryPopupButton) { type.Base<BehaviourProxy>().PrivateField("shows", &GalleryPopupButton::shows); }
DESCRIBE(GalleryMotion) {
    type.Base<BehaviourProxy>().PrivateField("moves", &GalleryMotion::moves).PrivateField("target", &GalleryMotion::target);
}
DESCRIBE(GalleryPurse) { type.Base<BehaviourProxy>(); }

// --- Popups ---

static AlertPopupInfo Alert(AlertPopupInfo info, const std::string& title, const std::string& message) {
    info.Title = title;
    info.Message = message;
    return info;
}

// One that waits for its turn.
struct QueuedAlert final : PopupController::PopupData {
    explicit QueuedAlert(std::string title) : title(std::move(title)) {}
    void Show() override { AlertPopupUtil::Show(Alert(AlertPopupInfo::OkPopup, title, "The next one opens when this one has gone.")); }
    bool IsValid() const override { return true; }

    std::string title;
};

static void ShowQueue() {
    PopupController::GetHooks() = {}; // here, too, not only in the menu
    const Ref<PopupController> queue = PopupController::Instance()
                                           ? PopupController::Instance()
                                           : SceneObject::Create("PopupController")->AddComponent<PopupController>();
    for (const char* const title : {"First in the queue", "Second", "Last"})
        queue->ShowPopup(MakePtr<QueuedAlert>(title));
}

void GalleryPopupButton::HandleStart() {
    SafeSubscribe(Ref<IEventDispatcher>(GetComponent<NComponent>()), MouseEvents::OnClick, Bind<&GalleryPopupButton::Show>(this));
}

void GalleryPopupButton::Show() {
    switch (shows) {
    case Shows::Ok:
        AlertPopupUtil::Show(Alert(AlertPopupInfo::OkPopup, "Done", "There is nothing to decide."));
        break;
    case Shows::Question:
        AlertPopupUtil::Show(Alert(AlertPopupInfo::YesNoPopup, "Leave the match?", "Your team will wait for you."));
        break;
    case Shows::ThreeKeys: {
        AlertPopupInfo info = Alert(AlertPopupInfo::CancelConfirmPopup, "Three ways out", "Confirm, cancel, or close.");
        info.CloseVisible = true;
        AlertPopupUtil::Show(info);
        break;
    }
    case Shows::Picture: {
        AlertPopupInfo info = Alert(AlertPopupInfo::OkPopup, "No connection", "Look whether your phone is online.");
        info.ImageURL = "no_signal";
        info.ImageAtlas = NResources::Load<UIAtlas>("Atlases/NewUIAtlas");
        AlertPopupUtil::Show(info);
        break;
    }
    case Shows::LongText: {
        std::string text;
        for (int line = 1; line <= 40; ++line)
            text += std::to_string(line) + ". Whoever reads this can push it up with a finger.\n";
        AlertPopupUtil::Show(Alert(AlertPopupInfo::OkPopup, "A long text", text));
        break;
    }
    case Shows::Stack:
        for (const char* const title : {"The lowest", "One above", "The highest"})
            AlertPopupUtil::Show(Alert(AlertPopupInfo::OkPopup, title, "They close from the top."));
        break;
    case Shows::Queue:
        ShowQueue();
        break;
    case Shows::Spinner:
        SpinnerPopup::Show();
        InvokeAfterSeconds(2, Bind(this, [] { SpinnerPopup::Hide(); }));
        break;
    case Shows::Toast:
        Toaster::Toast("A message that goes by itself");
        break;
    }
}

// --- Motion ---

void GalleryMotion::HandleStart() {
    InvokeAfterSeconds(0.1, Bind<&GalleryMotion::Move>(this));
    Repeat(moves == Moves::Coins || moves == Moves::Backdrop ? 3 : 1.5, Bind<&GalleryMotion::Move>(this));
}

void GalleryMotion::Move() {
    const Ref<NComponent> component = GetComponent<NComponent>();
    switch (moves) {
    case Moves::Fade:
        isOut = !isOut;
        FadeAnimator::Fade(component, !isOut, 1);
        break;
    case Moves::BounceIn:
        ScalingAnimations::BounceIn(component, 0, 1, 1);
        break;
    case Moves::Pulse:
        ScalingAnimations::Pulse(component, 1, 1.2f, 1);
        break;
    case Moves::Flash:
        ComponentEffects::FlashOnce(component, Color::White, {1, 0.8f, 0.2f, 1}, 0.5f);
        break;
    case Moves::Ding:
        DingLabelAddon::Ding("+50", component.As<NGroup>());
        break;
    case Moves::Slides: {
        if (slides)
            break;
        std::vector<std::string> names;
        for (int number = 1; number <= 10; ++number)
            names.push_back("divisions_icon_" + std::to_string(number));
        slides = MakePtr<SpriteNameAnimation>(component->Widget().As<UISprite>(), names);
        slides->SetFrameRate(4);
        slides->StartAnimation();
        break;
    }
    case Moves::Coins:
        FlyingCurrency::ThrowCoins(component->PivotPosition(0.5f, 0.5f), target->GetComponent<GalleryPurse>(), 40);
        break;
    case Moves::Backdrop:
        component->SetVisible(true);
        Screenshot::FadeOutScreen(component, false, 1.2f, 0.3f, nullptr, 0, 0);
        break;
    }
}

void GalleryPurse::EndFlyInAnimation(int amount) { incomingAmount -= amount; }
Vector3 GalleryPurse::FlyInTarget() const {
    const Vector3 center = GetComponent<NComponent>()->PivotPosition(0.5f, 0.5f);
    return {center.x, center.y, 0};
}
