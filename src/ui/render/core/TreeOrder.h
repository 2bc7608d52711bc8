#pragma once

#include "platform/base/Ref.h"

#include <functional>
#include <span>

class Transform;
class UIWidget;

namespace TreeOrder {

// Tells each widget its place among the others in the tree of scene objects, parents first. Widgets that aren't below
// the root come last.
void Number(std::span<const Ref<UIWidget>> widgets, const Transform& root, void (*tell)(UIWidget& widget, int place));

} // namespace TreeOrder
