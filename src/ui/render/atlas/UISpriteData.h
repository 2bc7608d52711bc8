#pragma once

#include "platform/base/Json.h"
#include "platform/base/Reflect.h"
#include "platform/math/Rect.h"

#include <string>

class JsonWriter;
class Texture;

// One picture of an atlas: where it lies, what was cut off around it, and how it stretches. All in pixels of the atlas.
class UISpriteData {
public:
    virtual ~UISpriteData() = default;

    std::string name = "Sprite"; // unique in its atlas
    int x = 0;
    int y = 0; // from the top
    int width = 0;
    int height = 0;
    // Clear margins of the picture that aren't in the atlas.
    int trimmedLeft = 0;
    int trimmedRight = 0;
    int trimmedTop = 0;
    int trimmedBottom = 0;
    // What keeps its size when the picture is stretched, measured with the margins.
    int borderLeft = 0;
    int borderRight = 0;
    int borderTop = 0;
    int borderBottom = 0;
    // How far the picture reaches beyond its widget.
    int expandToLeft = 0;
    int expandToRight = 0;
    int expandToTop = 0;
    int expandToBottom = 0;

    int WidthWithTrims() const { return width + trimmedLeft + trimmedRight; }
    int HeightWithTrims() const { return height + trimmedTop + trimmedBottom; }

    int BorderLeftInActualPixels() const { return borderLeft; }
    int BorderRightInActualPixels() const { return borderRight; }
    int BorderTopInActualPixels() const { return borderTop; }
    int BorderBottomInActualPixels() const { return borderBottom; }
    void SetBorderLeftInActualPixels(int value) { borderLeft = value; }
    void SetBorderRightInActualPixels(int value) { borderRight = value; }
    void SetBorderTopInActualPixels(int value) { borderTop = value; }
    void SetBorderBottomInActualPixels(int value) { borderBottom = value; }
    // What of the border lies in the atlas.
    int BorderLeftInActualPixelsAfterTrimming() const { return std::max(0, borderLeft - trimmedLeft); }
    int BorderRightInActualPixelsAfterTrimming() const { return std::max(0, borderRight - trimmedRight); }
    int BorderTopInActualPixelsAfterTrimming() const { return std::max(0, borderTop - trimmedTop); }
    int BorderBottomInActualPixelsAfterTrimming() const { return std::max(0, borderBottom - trimmedBottom); }

    bool HasBorder() const { return (borderLeft | borderRight | borderTop | borderBottom) != 0; }
    bool HasExpands() const { return (expandToLeft | expandToRight | expandToTop | expandToBottom) != 0; }

    void SetRect(int newX, int newY, int newWidth, int newHeight);
    void SetRect(const Rect& rect);
    void SetRect(const Rect& rect, float padding); // smaller by the padding on every side
    Rect GetRect() const { return {float(x), float(y), float(width), float(height)}; }
    void SetBorder(int left, int bottom, int right, int top);

    void CopyFrom(const UISpriteData& other);
    void CopyBorderFrom(const UISpriteData& other);
    void CopyExpandFrom(const UISpriteData& other);

    // In texture coordinates, which grow upwards. The inner part is what lies within the borders.
    Rect GetOuterUV(const Texture& texture) const;
    Rect GetInnerUV(const Texture& texture) const;

    void WriteToJson(JsonWriter& writer) const;
    // Throws FormatException without a name, or when a number is none.
    void ReadFromJson(const Json& value);

    REFLECTED(UISpriteData);
};
