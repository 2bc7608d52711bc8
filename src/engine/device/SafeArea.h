#pragma once

#include "core/delegates/NDelegate.h"
#include "platform/math/Rect.h"

namespace Kavrin::Util::EngineLib {

// How far the screen's edges are covered, in pixels: left and right are the rectangle's x edges, top and bottom its y
// edges. Nothing is covered unless the rectangle is set.
class SafeArea {
public:
    static const Rect& Area() { return EditorDefaultRect; }
    static void SetEditorDefaultRect(float left, float bottom, float right, float top);
    // For the monitor of the display.
    static BaseLib::NDelegate<>& AreaChanged();

private:
    inline static Rect EditorDefaultRect;
};

} // namespace Kavrin::Util::EngineLib
