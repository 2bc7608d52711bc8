#pragma once

#include "platform/base/Ref.h"
#include "platform/base/Reflect.h"

#include <string>

class NComponent;

// A component that stands in a label's text, and the box that is kept free for it there.
class UIFontPlaceholderProperties {
public:
    std::string Placeholder; // what stands in the text in its place
    Ref<NComponent> Content;
    float DesiredRatio = 1;              // width of the box to its height
    float HeightMultiplier = 1;          // its height, in font sizes
    float RelativeHorizontalPadding = 0; // gap on either side, in font sizes

    // Where the last print left the box: at the base font size, until the label puts it into its parent's coordinates.
    float X = 0;
    float Y = 0;
    float Width = 0;
    float Height = 0;
    bool ContentVisible = false;

    REFLECTED(UIFontPlaceholderProperties);
};
