/*
 * Keeps the covered edges in one shared rectangle and tells the listeners when they are set.
 */
#include "engine/device/SafeArea.h"

namespace Kavrin::Util::EngineLib {

void SafeArea::SetEditorDefaultRect(float left, float bottom, float right, float top) {
    EditorDefaultRect.SetXMin(left);
    EditorDefaultRect.SetXMax(right);
    EditorDefaultRect.SetYMax(bottom);
    EditorDefaultRect.SetYMin(top);
    // Comes last, so that listeners reading Area() see all four new edges.
    AreaChanged().Dispatch();
}

BaseLib::NDelegate<>& SafeArea::AreaChanged() {
    static auto& changed = *new BaseLib::NDelegate<>;
    return changed;
}

} // namespace Kavrin::Util::EngineLib
