#pragma once

#include "platform/math/Color.h"
#include "ui/components/NComponent.h"

// Short signs on a component, which end where they began.
namespace ComponentEffects {

using Kavrin::Util::EngineLib::NAnimation;

Ptr<NAnimation> BounceOnce(const Ref<NComponent>& component, float startScale = 1, float maxScale = 1.2f,
                           float duration = 0.2f);
// None without a widget.
Ptr<NAnimation> FlashOnce(const Ref<NComponent>& component, const Color& startColor, const Color& flashColor,
                          float duration = 0.2f);

} // namespace ComponentEffects
