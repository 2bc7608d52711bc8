/*
 * Moves a sprite between its pixel fields and other forms: rectangles, texture coordinates and
 * JSON. The two UV functions work out pixel edges counted from the top and leave the flip to one
 * helper. Writing and reading JSON walk the same table of keys, so a number added there is handled
 * in both directions. Writing drops zeros and reading starts from a fresh sprite, so a number that
 * is missing in the document comes back as 0.
 */
#include "ui/render/atlas/UISpriteData.h"

#include "platform/base/JsonWriter.h"
#include "platform/math/Scalar.h"
#include "platform/render/Texture.h"

DESCRIBE(UISpriteData) {
    type.Field("name", &UISpriteData::name)
        FIELDS(UISpriteData, x, y, width, height, trimmedLeft, trimmedRight, trimmedTop, trimmedBottom, borderLeft,
               borderRight, borderTop, borderBottom, expandToLeft, expandToRight, expandToTop, expandToBottom);
}

namespace {

// Ties a key to a pointer to member, so that one loop can reach the field in whichever sprite it
// is applied to.
struct Member {
    const char* key;
    int UISpriteData::* field;
};

// In the order of the document.
constexpr Member Members[] = {
    {"x", &UISpriteData::x},
    {"y", &UISpriteData::y},
    {"width", &UISpriteData::width},
    {"height", &UISpriteData::height},
    {"trimmedTop", &UISpriteData::trimmedTop},
    {"trimmedRight", &UISpriteData::trimmedRight},
    {"trimmedBottom", &UISpriteData::trimmedBottom},
    {"trimmedLeft", &UISpriteData::trimmedLeft},
    {"borderTop", &UISpriteData::borderTop},
    {"borderRight", &UISpriteData::borderRight},
    {"borderBottom", &UISpriteData::borderBottom},
    {"borderLeft", &UISpriteData::borderLeft},
    {"expandToTop", &UISpriteData::expandToTop},
    {"expandToRight", &UISpriteData::expandToRight},
    {"expandToBottom", &UISpriteData::expandToBottom},
    {"expandToLeft", &UISpriteData::expandToLeft},
};

// The bottom edge gives y, because texture coordinates start below. In a texture of 100 by 200,
// the edges 10, 20, 30, 60 give x 0.1, y 1 - 60 / 200 = 0.7, width 0.2 and height 0.2.
Rect PlaceIn(const Texture& texture, int left, int top, int right, int bottom) {
    const float perPixelX = 1.0f / float(texture.Width());
    const float perPixelY = 1.0f / float(texture.Height());
    return {float(left) * perPixelX, 1 - float(bottom) * perPixelY, float(right - left) * perPixelX,
            float(bottom - top) * perPixelY};
}

} // namespace

void UISpriteData::SetRect(int newX, int newY, int newWidth, int newHeight) {
    x = newX;
    y = newY;
    width = newWidth;
    height = newHeight;
}

// Position and size are rounded separately: x 0.4 with width 1.3 becomes x 0 and width 1, although
// the right edge at 1.7 is nearer to 2.
void UISpriteData::SetRect(const Rect& rect) {
    SetRect(RoundToInt(rect.x), RoundToInt(rect.y), RoundToInt(rect.width), RoundToInt(rect.height));
}

void UISpriteData::SetRect(const Rect& rect, float padding) {
    SetRect(Rect{rect.x + padding, rect.y + padding, rect.width - 2 * padding, rect.height - 2 * padding});
}

void UISpriteData::SetBorder(int left, int bottom, int right, int top) {
    borderLeft = left;
    borderBottom = bottom;
    borderRight = right;
    borderTop = top;
}

// The name is copied too, so a copy meant for the same atlas needs a new one.
void UISpriteData::CopyFrom(const UISpriteData& other) {
    *this = other;
}

void UISpriteData::CopyBorderFrom(const UISpriteData& other) {
    SetBorder(other.borderLeft, other.borderBottom, other.borderRight, other.borderTop);
}

void UISpriteData::CopyExpandFrom(const UISpriteData& other) {
    expandToLeft = other.expandToLeft;
    expandToRight = other.expandToRight;
    expandToTop = other.expandToTop;
    expandToBottom = other.expandToBottom;
}

Rect UISpriteData::GetOuterUV(const Texture& texture) const {
    return PlaceIn(texture, x, y, x + width, y + height);
}

// Borders count from the untrimmed edge, so the trimmed margin comes off first: a border of 10
// with 4 trimmed moves the edge in by 6, one of 3 with 4 trimmed not at all.
Rect UISpriteData::GetInnerUV(const Texture& texture) const {
    return PlaceIn(texture, x + BorderLeftInActualPixelsAfterTrimming(), y + BorderTopInActualPixelsAfterTrimming(),
                   x + width - BorderRightInActualPixelsAfterTrimming(),
                   y + height - BorderBottomInActualPixelsAfterTrimming());
}

void UISpriteData::WriteToJson(JsonWriter& writer) const {
    writer.BeginObject();
    if (!name.empty()) {
        writer.Key("name");
        writer.Text(name);
    }
    for (const Member& member : Members) {
        if (this->*member.field == 0)
            continue;
        writer.Key(member.key);
        writer.Integer(std::int64_t(this->*member.field));
    }
    writer.EndObject();
}

void UISpriteData::ReadFromJson(const Json& value) {
    if (!value["name"].IsText())
        throw FormatException("A sprite of an atlas has no name");
    // Filled on the side and assigned last, so that a number that throws halfway leaves this
    // sprite as it was.
    UISpriteData read;
    read.name = value["name"].Text();
    for (const Member& member : Members)
        if (value.Contains(member.key))
            read.*member.field = value[member.key].As<int>();
    *this = read;
}
