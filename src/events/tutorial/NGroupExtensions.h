#pragma once

#include "platform/base/Ref.h"

class HighlightRenderer;
class NGroup;
class UISprite;

// A glow behind a group's content, at most one for each group.
namespace NGroupExtensions {

// The group needs a panel of its own; without one there is an error in the log, and no glow.
Ref<HighlightRenderer> AddHighlight(const Ref<NGroup>& group, const Ref<UISprite>& background);
void RemoveHighlightIfExists(const Ref<NGroup>& group);

} // namespace NGroupExtensions
