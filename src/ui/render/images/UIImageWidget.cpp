#include "ui/render/images/UIImageWidget.h"

#include "platform/render/Material.h"
#include "ui/screen/DisplayChangeMonitor.h"
#include "ui/render/atlas/UISpriteData.h"
#include "ui/render/core/UIShaders.h"
#include "ui/render/images/RadialCut.h"
#include "ui/render/text/MarkupTags.h"

#include <array>

DESCRIBE(UIImageWidget) {
    type.Base<UIWidget>()
        PRIVATE_FIELDS(UIImageWidget, aspectRatioConstraint, flipHorizontal, flipVertical, symmetricalHorizontal,
                       symmetricalVertical)
        .PrivateField("fillCenter", &UIImageWidget::mFillCenter)
        .PrivateField("type", &UIImageWidget::mType)
        .PrivateField("fillStrategyIfTooSmall", &UIImageWidget::mFillStrategyIfTooSmall)
        .PrivateField("fillDirection", &UIImageWidget::mFillDirection)
        .PrivateField("fillAmount", &UIImageWidget::mFillAmount)
        .PrivateField("invert", &UIImageWidget::mInvert)
        .PrivateField("tiledType", &UIImageWidget::mTiledType)
        .PrivateField("expandSprite", &UIImageWidget::expandSprite);
}

namespace {

// Pictures outside atlases are made for screens of this height.
constexpr float MadeForHeight = 800;
constexpr float LeastFillAmount = 0.001f;

// Four breaks along one axis of a sliced image.
using Breaks = std::array<float, 4>;

// What the slices need to know of one axis. "Low" is left or bottom.
struct SlicedAxis {
    float length;          // of the widget
    float pictureLength;
    float borderLow;       // in pixels of the picture
    float borderHigh;
    float expandLow;
    float expandHigh;
    float symmetryScale;   // 2 where the picture holds only half
    float resolutionScale; // screen pixels for each pixel of the picture
    float pixelScale;

    float DrawnBorder(float border) const { return border * resolutionScale * pixelScale * symmetryScale; }
    // Without anything between the borders.
    float LeastLength() const {
        return DrawnBorder(std::max(borderLow - expandLow, 0.0f) + std::max(borderHigh - expandHigh, 0.0f));
    }
    // Where there is little room between two borders only a part of the picture's middle is drawn: squeezed, the chip would
    // take it from a blurred version, and the rim would have a gap. Low and high are texture coordinates.
    std::pair<float, float> MiddleInFocus(float room, float low, float high, float textureLength) const {
        constexpr float Squeezed = 2; // so much hardly shows, and keeps the steps in a gradient small
        if (borderLow <= 0 || borderHigh <= 0)
            return {low, high};
        const float share = std::abs(room) * Squeezed / std::max(DrawnBorder((high - low) * textureLength), 0.001f);
        const float cut = (high - low) * (1 - std::min(share, 1.0f)) / 2;
        return {low + cut, high - cut};
    }
};

// How far an edge lies outside the area. Where the picture reaches further than its border, the centre is stretched with
// it.
float EdgeReach(const SlicedAxis& axis, float area, float border, float expand, float otherBorder, float otherExpand) {
    if (expand <= border)
        return axis.resolutionScale * expand;
    const float centre = axis.pictureLength - expand - std::max(otherBorder, otherExpand);
    const float stretched = area - axis.resolutionScale * (otherBorder - otherExpand);
    return axis.DrawnBorder(border) + (centre != 0 ? stretched * (expand - border) / centre : 0);
}

// As fractions of the area.
Breaks SliceAxis(const SlicedAxis& axis, float area, float offset, bool shrink) {
    const float drawnLow = axis.DrawnBorder(axis.borderLow);
    const float drawnHigh = axis.DrawnBorder(axis.borderHigh);
    const float first = (offset - EdgeReach(axis, area, axis.borderLow, axis.expandLow, axis.borderHigh,
                                            axis.expandHigh)) / area;
    const float last = 1 + (offset + EdgeReach(axis, area, axis.borderHigh, axis.expandHigh, axis.borderLow,
                                               axis.expandLow)) / area;
    const float least = axis.LeastLength();
    if (!shrink || area >= least)
        return {first, first + drawnLow / area, last - drawnHigh / area, last};
    const float factor = area / least;
    const float middle = factor * first + drawnLow / least;
    return {factor * first, middle, middle, factor * (last - 1) + 1};
}

} // namespace

struct UIImageWidget::Output {
    BetterList<Vector3>& verts;
    BetterList<Vector2>& uvs;
    BetterList<Color32>& cols;
    Color32 color;

    void AddQuad(float x0, float y0, float x1, float y1, const Vector2& uvMin, const Vector2& uvMax) {
        AddCorner({x0, y0}, uvMin);
        AddCorner({x0, y1}, {uvMin.x, uvMax.y});
        AddCorner({x1, y1}, uvMax);
        AddCorner({x1, y0}, {uvMax.x, uvMin.y});
    }
    void AddCorner(const Vector2& place, const Vector2& uv) {
        verts.Add({place.x, place.y, 0});
        uvs.Add(uv);
        cols.Add(color);
    }
};

float UIImageWidget::ResolutionScale() const { return float(DisplayChangeMonitor::ScreenHeight()) / MadeForHeight; }

int UIImageWidget::ExpandToLeft() const {
    const UISpriteData& sprite = *mSprite;
    return flipHorizontal ? (expandSprite ? sprite.expandToRight : 0) - sprite.trimmedRight
                          : (expandSprite ? sprite.expandToLeft : 0) - sprite.trimmedLeft;
}
int UIImageWidget::ExpandToRight() const {
    const UISpriteData& sprite = *mSprite;
    return flipHorizontal ? (expandSprite ? sprite.expandToLeft : 0) - sprite.trimmedLeft
                          : (expandSprite ? sprite.expandToRight : 0) - sprite.trimmedRight;
}
int UIImageWidget::ExpandToTop() const {
    const UISpriteData& sprite = *mSprite;
    return flipVertical ? (expandSprite ? sprite.expandToBottom : 0) - sprite.trimmedBottom
                        : (expandSprite ? sprite.expandToTop : 0) - sprite.trimmedTop;
}
int UIImageWidget::ExpandToBottom() const {
    const UISpriteData& sprite = *mSprite;
    return flipVertical ? (expandSprite ? sprite.expandToTop : 0) - sprite.trimmedTop
                        : (expandSprite ? sprite.expandToBottom : 0) - sprite.trimmedBottom;
}

void UIImageWidget::OnFill(BetterList<Vector3>& verts, BetterList<Vector2>& uvs, BetterList<Color32>& cols,
                           BetterList<Vector2>&, BetterList<Vector2>& uvs3) {
    if (!MainTexture())
        return;
    mSprite = GetSpriteData();
    if (!mSprite)
        return;
    Output output{verts, uvs, cols, ToColor32(UsePremultipliedAlpha() ? GuiTools::ApplyPMA(mColor) : mColor)};
    const float scaleX = symmetricalHorizontal ? 2 : 1;
    const float scaleY = symmetricalVertical ? 2 : 1;
    switch (mType) {
    case Type::Simple:
        SimpleFill(output, true, scaleX, scaleY);
        break;
    case Type::Sliced:
        SlicedFill(output, scaleX, scaleY);
        break;
    case Type::Tiled:
        TiledFill(output);
        break;
    case Type::Filled:
        FilledFill(output);
        break;
    }
    ApplySymmetry(output);
    if (const Ref<Material> material = GetMaterial(); material && UIShaderParams::HasMask(*material))
        ApplyMaskUV(output, uvs3);
}

Vector4 UIImageWidget::DrawingDimensions(int width, int height) const {
    // The widget is as large as the picture with its cut-off rim and without what reaches beyond.
    const int left = ExpandToLeft();
    const int bottom = ExpandToBottom();
    const int innerWidth = width - left - ExpandToRight();
    const int innerHeight = height - bottom - ExpandToTop();
    const float scaleX = innerWidth != 0 ? mWidth / float(innerWidth) : 0;
    const float scaleY = innerHeight != 0 ? mHeight / float(innerHeight) : 0;
    return {float(-left) * scaleX, float(-bottom) * scaleY - mHeight, float(innerWidth + ExpandToRight()) * scaleX,
            float(innerHeight + ExpandToTop()) * scaleY - mHeight};
}

Vector4 UIImageWidget::GetDrawingAreaWithAspectRatio(const Vector4& drawingDimensions, float textureWidth,
                                                     float textureHeight, float expandToLeft, float expandToRight,
                                                     float expandToTop, int expandToBottom) const {
    if (aspectRatioConstraint == AspectRatioConstraints::NoConstraint)
        return drawingDimensions;
    const float fix = OriginalAspectRatioFix();
    textureWidth *= fix;
    const Vector4 expands{expandToLeft * fix, float(expandToBottom), expandToRight * fix, expandToTop};

    Vector4 area = drawingDimensions;
    if (expands.x != 0 || expands.y != 0 || expands.z != 0 || expands.w != 0) {
        const float scaleX = (area.z - area.x) / textureWidth;
        const float scaleY = (area.w - area.y) / textureHeight;
        area = {area.x + expands.x * scaleX, area.y + expands.y * scaleY, area.z - expands.z * scaleX,
                area.w - expands.w * scaleY};
    }

    const float contentWidth = textureWidth - expands.x - expands.z;
    const float contentHeight = textureHeight - expands.y - expands.w;
    const float scaleX = (area.z - area.x) / contentWidth;
    const float scaleY = (area.w - area.y) / contentHeight;
    switch (aspectRatioConstraint) {
    case AspectRatioConstraints::AspectFill:
        return PlaceContent(area, contentWidth, contentHeight, std::max(scaleX, scaleY), expands);
    case AspectRatioConstraints::AspectFit:
        return PlaceContent(area, contentWidth, contentHeight, std::min(scaleX, scaleY), expands);
    case AspectRatioConstraints::KeepImageSize:
        return PlaceContent(area, contentWidth, contentHeight, 1, expands);
    default:
        return area;
    }
}

// Expands are those to the left, bottom, right and top.
Vector4 UIImageWidget::PlaceContent(const Vector4& area, float width, float height, float scale,
                                    const Vector4& expands) const {
    width *= scale;
    height *= scale;
    const Vector2 offset = ContentPosition(area.z - area.x, area.w - area.y, width, height);
    const float left = area.x + offset.x;
    const float top = area.w - offset.y;
    return {left - scale * expands.x, top - height - scale * expands.y, left + width + scale * expands.z,
            top + scale * expands.w};
}

Vector2 UIImageWidget::ContentPosition(float containerWidth, float containerHeight, float contentWidth,
                                       float contentHeight) const {
    const Vector2 pivot = UIWidget::PivotOffset();
    return {(containerWidth - contentWidth) * pivot.x, (containerHeight - contentHeight) * (1 - pivot.y)};
}

void UIImageWidget::SimpleFill(Output& output, bool useAspectRatioConstraint, float scaleX, float scaleY) {
    const UISpriteData& sprite = *mSprite;
    const Rect outer = sprite.GetOuterUV(*MainTexture());
    Vector4 area = DrawingDimensions(sprite.width, sprite.height);
    if (useAspectRatioConstraint)
        area = GetDrawingAreaWithAspectRatio(area, float(sprite.width) * scaleX, float(sprite.height) * scaleY,
                                             float(ExpandToLeft()), float(ExpandToRight()), float(ExpandToTop()),
                                             ExpandToBottom());
    Vector2 uvMin{outer.XMin(), outer.YMin()};
    Vector2 uvMax{outer.XMax(), outer.YMax()};
    if (flipHorizontal)
        std::swap(uvMin.x, uvMax.x);
    if (flipVertical)
        std::swap(uvMin.y, uvMax.y);
    output.AddQuad(area.x, area.y, area.z, area.w, uvMin, uvMax);
}

void UIImageWidget::SlicedFill(Output& output, float scaleX, float scaleY) {
    const UISpriteData& sprite = *mSprite;
    if (!sprite.HasBorder())
        return SimpleFill(output, false, 1, 1);

    const SlicedAxis horizontal{mWidth, float(sprite.width), float(sprite.BorderLeftInActualPixelsAfterTrimming()),
                                float(sprite.BorderRightInActualPixelsAfterTrimming()), float(ExpandToLeft()),
                                float(ExpandToRight()), scaleX, ResolutionScale(), PixelScale()};
    const SlicedAxis vertical{mHeight, float(sprite.height), float(sprite.BorderBottomInActualPixelsAfterTrimming()),
                              float(sprite.BorderTopInActualPixelsAfterTrimming()), float(ExpandToBottom()),
                              float(ExpandToTop()), scaleY, horizontal.resolutionScale, horizontal.pixelScale};
    const float leastWidth = horizontal.LeastLength();
    const float leastHeight = vertical.LeastLength();
    if (mFillStrategyIfTooSmall == FillStrategyIfTooSmall::Hide && (mWidth < leastWidth || mHeight < leastHeight))
        return;

    // Too small a widget is drawn larger, away from its pivot.
    Vector2 area{mWidth, mHeight};
    Vector2 offset;
    if (mFillStrategyIfTooSmall == FillStrategyIfTooSmall::LeaveLarger) {
        const Vector2 pivot = UIWidget::PivotOffset();
        area = {std::max(leastWidth, mWidth), std::max(leastHeight, mHeight)};
        offset = {(mWidth - area.x) * pivot.x, (area.y - mHeight) * (1 - pivot.y)};
    }
    if (!(area.x > 0 && area.y > 0))
        return;

    const bool shrink = mFillStrategyIfTooSmall == FillStrategyIfTooSmall::Shrink;
    Breaks x = SliceAxis(horizontal, area.x, offset.x, shrink);
    Breaks y = SliceAxis(vertical, area.y, offset.y, shrink);
    for (std::size_t i = 0; i < 4; ++i) {
        x[i] *= area.x;
        y[i] = (y[i] - 1) * area.y;
    }
    if (flipHorizontal)
        for (const float right = std::max(0.0f, std::ranges::max(x)); float& place : x)
            place = right - place;
    if (flipVertical)
        for (const float bottom = std::min(0.0f, std::ranges::min(y)); float& place : y)
            place = bottom - place;

    const Ref<Texture> texture = MainTexture();
    const Rect outer = sprite.GetOuterUV(*texture);
    const Rect inner = sprite.GetInnerUV(*texture);
    const std::array<Vector2, 4> uv{{{outer.XMin(), outer.YMin()},
                                     {inner.XMin(), inner.YMin()},
                                     {inner.XMax(), inner.YMax()},
                                     {outer.XMax(), outer.YMax()}}};
    const auto middleX = horizontal.MiddleInFocus(x[2] - x[1], uv[1].x, uv[2].x, float(texture->Width()));
    const auto middleY = vertical.MiddleInFocus(y[2] - y[1], uv[1].y, uv[2].y, float(texture->Height()));
    for (std::size_t column = 0; column < 3; ++column)
        for (std::size_t row = 0; row < 3; ++row)
            if (mFillCenter || column != 1 || row != 1) {
                const auto [left, right] = column == 1 ? middleX : std::pair(uv[column].x, uv[column + 1].x);
                const auto [bottom, top] = row == 1 ? middleY : std::pair(uv[row].y, uv[row + 1].y);
                output.AddQuad(x[column], y[row], x[column + 1], y[row + 1], {left, bottom}, {right, top});
            }
}

void UIImageWidget::TiledFill(Output& output) {
    constexpr float LeastTile = 0.0001f;
    constexpr float StepOfTinyTiles = 0.01f;
    if (!(mWidth > 0 && mHeight > 0))
        return;

    const UISpriteData& sprite = *mSprite;
    const Rect outer = sprite.GetOuterUV(*MainTexture());
    const Vector2 uvMin{outer.XMin(), outer.YMin()};
    const Vector2 uvMax{outer.XMax(), outer.YMax()};

    // In fractions of the widget's size.
    struct Axis {
        float step;
        float expandLow;
        float expandHigh;
    };
    const float scale = ResolutionScale() * PixelScale();
    const auto axis = [scale](bool isTiling, float length, int pictureLength, int expandLow, int expandHigh) -> Axis {
        const auto share = [&](int pixels) {
            return isTiling ? scale * float(pixels) / length : float(pixels) / float(pictureLength);
        };
        return {isTiling ? std::abs(share(pictureLength)) : 1, share(expandLow), share(expandHigh)};
    };
    Axis x = axis(mTiledType != TiledType::Vertical, mWidth, sprite.WidthWithTrims(), ExpandToLeft(), ExpandToRight());
    Axis y = axis(mTiledType != TiledType::Horizontal, mHeight, sprite.HeightWithTrims(), ExpandToBottom(),
                  ExpandToTop());
    if (x.step * y.step < LeastTile)
        x.step = y.step = StepOfTinyTiles;

    // The last tile of a row ends where the widget does.
    struct Tile {
        float end;
        float uvEnd;
        float next;
    };
    const auto tileAt = [](float start, float step, float uvLow, float uvHigh) -> Tile {
        const float next = start + step;
        if (next > 1)
            return {1, uvLow + (1 - start) * (uvHigh - uvLow) / step, next};
        return {next, uvHigh, next};
    };
    for (float bottom = 0; bottom < 1;) {
        const Tile row = tileAt(bottom, y.step, uvMin.y, uvMax.y);
        for (float left = 0; left < 1;) {
            const Tile column = tileAt(left, x.step, uvMin.x, uvMax.x);
            output.AddQuad((left - x.expandLow) * mWidth, (bottom - y.expandLow - 1) * mHeight,
                           (column.end + x.expandHigh) * mWidth, (row.end + y.expandHigh - 1) * mHeight, uvMin,
                           {column.uvEnd, row.uvEnd});
            left = column.next;
        }
        bottom = row.next;
    }
}

void UIImageWidget::FilledFill(Output& output) {
    if (mFillAmount < LeastFillAmount)
        return;
    const UISpriteData& sprite = *mSprite;
    const Rect outer = sprite.GetOuterUV(*MainTexture());
    const Vector4 area = GetDrawingAreaWithAspectRatio(
        DrawingDimensions(sprite.width, sprite.height), float(sprite.width), float(sprite.height),
        float(ExpandToLeft()), float(ExpandToRight()), float(ExpandToTop()), ExpandToBottom());
    RadialCut::Piece whole{{area.x, area.y}, {area.z, area.w}, {outer.XMin(), outer.YMin()}, {outer.XMax(), outer.YMax()}};

    if (mFillDirection == FillDirection::Horizontal || mFillDirection == FillDirection::Vertical) {
        const int axis = mFillDirection == FillDirection::Horizontal ? 0 : 1;
        whole = mInvert ? whole.Part(axis, 1 - mFillAmount, 1) : whole.Part(axis, 0, mFillAmount);
        return output.AddQuad(whole.min.x, whole.min.y, whole.max.x, whole.max.y, whole.uvMin, whole.uvMax);
    }
    if (mFillAmount >= 1)
        return output.AddQuad(whole.min.x, whole.min.y, whole.max.x, whole.max.y, whole.uvMin, whole.uvMax);

    const auto addCut = [&output](const RadialCut::Piece& piece, float amount, bool invert, int corner) {
        RadialCut::Quad places = RadialCut::CornersOf(piece.min, piece.max);
        RadialCut::Quad uvs = RadialCut::CornersOf(piece.uvMin, piece.uvMax);
        if (RadialCut::Cut(places, uvs, Clamp01(amount), invert, corner))
            for (std::size_t i = 0; i < 4; ++i)
                output.AddCorner(places[i], uvs[i]);
    };
    switch (mFillDirection) {
    case FillDirection::Radial90:
        return addCut(whole, mFillAmount, mInvert, 0);
    case FillDirection::Radial180:
        for (int side = 0; side < 2; ++side) {
            const float amount = 2 * mFillAmount - float(mInvert ? 1 - side : side);
            addCut(whole.Part(0, float(side) / 2, float(side + 1) / 2), amount, !mInvert, (side + 3) % 4);
        }
        return;
    default:
        for (int corner = 0; corner < 4; ++corner) {
            const float left = corner < 2 ? 0 : 0.5f;
            const float bottom = corner == 0 || corner == 3 ? 0 : 0.5f;
            const int opposite = (corner + 2) % 4;
            const float amount = 4 * mFillAmount - float(mInvert ? opposite : 3 - opposite);
            addCut(whole.Part(0, left, left + 0.5f).Part(1, bottom, bottom + 0.5f), amount, mInvert, opposite);
        }
    }
}

void UIImageWidget::ApplySymmetry(Output& output) const {
    const auto mirror = [&output](auto change) {
        for (int i = 0, count = output.verts.size; i < count; ++i) {
            Vector3 copy = output.verts[i];
            change(output.verts[i], copy);
            output.verts.Add(copy);
            output.uvs.Add(output.uvs[i]);
            output.cols.Add(output.cols[i]);
        }
    };
    if (symmetricalHorizontal)
        mirror([this](Vector3& place, Vector3& copy) {
            place.x /= 2;
            copy.x = mWidth - place.x;
        });
    if (symmetricalVertical)
        mirror([this](Vector3& place, Vector3& copy) {
            place.y /= 2;
            copy.y = -place.y - mHeight;
        });
}

void UIImageWidget::ApplyMaskUV(const Output& output, BetterList<Vector2>& uvs3) const {
    float right = -std::numeric_limits<float>::max();
    float bottom = right;
    for (int i = 0; i < output.verts.size; ++i) {
        right = std::max(right, output.verts[i].x);
        bottom = std::max(bottom, -output.verts[i].y);
    }
    for (int i = 0; i < output.verts.size; ++i) {
        const float x = output.verts[i].x / right;
        const float y = output.verts[i].y / bottom;
        uvs3.Add({flipHorizontal ? 1 - x : x, flipVertical ? -y : y + 1});
    }
}
