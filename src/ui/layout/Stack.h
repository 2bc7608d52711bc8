#pragma once

#include "platform/math/Rect.h"

class NComponent;
class NLayout;
class NRelativeSettings;
struct NLayoutSize;

// What rows and columns have in common. "Along" is the direction in which the children follow one another, "across" the
// other one; alignments are 0 for the start, 1 for the middle, 2 for the end.
class Stack {
public:
    enum class ExtentSource { ParentAndChildren = 0, Children = 1, Parent = 2 };

    bool isVertical = true;
    float gap = 0;
    int alignAcross = 0; // each child
    int alignAlong = 0;  // all together
    ExtentSource extentSource = ExtentSource::Parent;
    bool isReversed = false;

    void Arrange(const NLayout& layout, const Rect& content) const;

private:
    struct Lengths {
        float along;
        float across;
    };

    struct Child;
    class Children;

    // What the alignment across counts on.
    float Extent(const Children& children, float contentAcross) const;
    // How many pixels a relative length of 1 gets.
    float Share(const Children& children, float contentAlong, float extent) const;
    Lengths LengthsOf(const Child& child, float share, float extent) const;

    Lengths OwnLengths(const NComponent& child) const;
    const NLayoutSize& Along(const NRelativeSettings& settings) const;
    const NLayoutSize& Across(const NRelativeSettings& settings) const;
    static float AcrossFromLayout(const NLayoutSize& size, float extent);
    float AlongFromAcross(float across, float aspectRatio) const;
    float AcrossFromAlong(float along, float aspectRatio) const;
};
