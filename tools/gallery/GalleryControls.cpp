#include "tools/gallery/GalleryControls.h"

#include "ui/controls/ButtonZu.h"

DESCRIBE(GalleryState) { type.Base<BehaviourProxy>().PrivateField("state", &GalleryState::state); }
DESCRIBE(GalleryGlow) { type.Base<BehaviourProxy>(); }

void GalleryState::HandleStart() { GetComponent<NComponent>()->SetCurrentUIState(state); }

void GalleryGlow::HandleStart() {
    const Ref<ButtonZu> button = GetComponent<ButtonZu>();
    const auto glow = [button] { button->GlowIfEnabled(0, Kavrin::Communication::CurrencyType::UndefinedCurrency); };
    InvokeAfterSeconds(0.1, Bind(this, glow));
    Repeat(2, Bind(this, glow));
}
