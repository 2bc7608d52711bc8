#include "tools/gallery/GalleryControls.h"

#include "platform/scene/Time.h"
#include "ui/controls/ButtonZu.h"
#include "ui/controls/ExpandableDialog.h"
#include "ui/controls/NTextField.h"
#include "ui/controls/bars/NProgressBar.h"
#include "ui/input/MouseEvents.h"
#include "ui/navigation/WindowNavigationController.h"

DESCRIBE(GalleryState) { type.Base<BehaviourProxy>().PrivateField("state", &GalleryState::state); }
DESCRIBE(GalleryGlow) { type.Base<BehaviourProxy>(); }

void GalleryState::HandleStart() { GetComponent<NComponent>()->SetCurrentUIState(state); }

void GalleryGlow::HandleStart() {
    const Ref<ButtonZu> button = GetComponent<ButtonZu>();
    const auto glow = [button] { button->GlowIfEnabled(0, Kavrin::Communication::CurrencyType::UndefinedCurrency); };
    InvokeAfterSeconds(0.1, Bind(this, glow));
    Repeat(2, Bind(this, glow));
}

DESCRIBE(GalleryGain) { type.Base<BehaviourProxy>(); }

void GalleryGain::HandleStart() {
    const Ref<NAnimatedProgressBar> bar = GetComponent<NAnimatedProgressBar>();
    const auto gain = [bar] { bar->Animate(0.2f, 0.4f, 0.25f, Time::SinceStart()); };
    gain();
    Repeat(8, Bind(this, gain));
}

DESCRIBE(GalleryPages) { type.Base<BehaviourProxy>(); }

void GalleryPages::HandleStart() { GetComponent<WindowNavigationController>()->SetupNavigation(nullptr); }

DESCRIBE(GalleryDialog) { type.Base<BehaviourProxy>(); }

void GalleryDialog::HandleStart() {
    const Ref<ExpandableDialog> dialog = GetComponent<ExpandableDialog>();
    SafeSubscribe(Ref<IEventDispatcher>(dialog), MouseEvents::OnClick, Bind(this, [dialog] {
                      if (dialog->IsOpen())
                          dialog->ShrinkDialog();
                      else
                          dialog->ExpandDialog(0);
                  }));
}

DESCRIBE(GalleryTyping) { type.Base<BehaviourProxy>(); }

void GalleryTyping::HandleStart() { GetComponent<NTextField>()->SetInFocus(true); }
