#pragma once

#include "platform/math/Vector4.h"
#include "ui/render/core/UIWidget.h"

class UISpriteData;

// Shows a region of a picture: stretched, with corners that keep their size, repeated, or a part of it as a bar or a clock
// hand goes. Places are in the widget's own space, from its upper left corner, y upwards.
class UIImageWidget : public UIWidget {
public:
    enum class Type { Simple, Sliced, Tiled, Filled };
    enum class FillDirection { Horizontal, Vertical, Radial90, Radial180, Radial360 };
    enum class TiledType { Grid, Horizontal, Vertical };
    // What a sliced image does that is smaller than its corners.
    enum class FillStrategyIfTooSmall { LeaveLarger, Hide, Shrink };
    enum class AspectRatioConstraints { NoConstraint, AspectFill, AspectFit, KeepImageSize };

    Type SpriteType() const { return mType; }
    void SetSpriteType(Type value) { Change(mType, value); }
    TiledType TiledSpriteType() const { return mTiledType; }
    void SetTiledSpriteType(TiledType value) { Change(mTiledType, value); }
    FillStrategyIfTooSmall GetFillStrategyIfTooSmall() const { return mFillStrategyIfTooSmall; }
    void SetFillStrategyIfTooSmall(FillStrategyIfTooSmall value) { Change(mFillStrategyIfTooSmall, value); }
    // Only for simple and filled images.
    AspectRatioConstraints AspectRatioConstraint() const { return aspectRatioConstraint; }
    void SetAspectRatioConstraint(AspectRatioConstraints value) { Change(aspectRatioConstraint, value); }
    bool FlipHorizontal() const { return flipHorizontal; }
    void SetFlipHorizontal(bool value) { Change(flipHorizontal, value); }
    bool FlipVertical() const { return flipVertical; }
    void SetFlipVertical(bool value) { Change(flipVertical, value); }
    // The picture holds only the left or the upper half; the other is its mirror image.
    bool SymmetricalHorizontal() const { return symmetricalHorizontal; }
    void SetSymmetricalHorizontal(bool value) { Change(symmetricalHorizontal, value); }
    bool SymmetricalVertical() const { return symmetricalVertical; }
    void SetSymmetricalVertical(bool value) { Change(symmetricalVertical, value); }
    // Of a sliced image.
    bool FillCenter() const { return mFillCenter; }
    void SetFillCenter(bool value) { Change(mFillCenter, value); }
    FillDirection GetFillDirection() const { return mFillDirection; }
    void SetFillDirection(FillDirection value) { Change(mFillDirection, value); }
    float FillAmount() const { return mFillAmount; }
    void SetFillAmount(float value) { Change(mFillAmount, Clamp01(value)); }
    // Filled from the other end.
    bool Invert() const { return mInvert; }
    void SetInvert(bool value) { Change(mInvert, value); }
    // Whether glow and shadow around the picture are drawn beyond the widget.
    bool ExpandSprite() const { return expandSprite; }
    void SetExpandSprite(bool value) { Change(expandSprite, value); }

    // Pixels of the picture drawn beyond each edge; below zero where an empty rim was cut off.
    int ExpandToLeft() const;
    int ExpandToRight() const;
    int ExpandToTop() const;
    int ExpandToBottom() const;

    // Where a picture of this size is drawn: left, bottom, right, top.
    Vector4 DrawingDimensions(int width, int height) const;
    Vector4 GetDrawingAreaWithAspectRatio(const Vector4& drawingDimensions, float textureWidth, float textureHeight,
                                          float expandToLeft, float expandToRight, float expandToTop,
                                          int expandToBottom) const;
    // How far the pivot moves content from the upper left corner of its container, y downwards.
    Vector2 ContentPosition(float containerWidth, float containerHeight, float contentWidth, float contentHeight) const;

    Vector2 PivotOffset() const final { return {0, 1}; }

    // Screen pixels for each pixel of the picture's corners.
    virtual float ResolutionScale() const;
    virtual float PixelScale() const { return 1; }
    virtual bool UsePremultipliedAlpha() { return false; }
    // The region to draw; none draws nothing.
    virtual Ptr<UISpriteData> GetSpriteData() = 0;
    // The proportions of the original over those of its texture.
    virtual float OriginalAspectRatioFix() const { return 1; }

protected:
    void OnFill(BetterList<Vector3>& verts, BetterList<Vector2>& uvs, BetterList<Color32>& cols,
                BetterList<Vector2>& uvs2, BetterList<Vector2>& uvs3) override;

    Ptr<UISpriteData> mSprite; // what is being filled

private:
    struct Output;

    template <class T>
    void Change(T& field, T value) {
        if (field == value)
            return;
        field = value;
        MarkAsChanged(true);
    }

    void SimpleFill(Output& output, bool useAspectRatioConstraint, float scaleX, float scaleY);
    void SlicedFill(Output& output, float scaleX, float scaleY);
    void TiledFill(Output& output);
    void FilledFill(Output& output);
    void ApplySymmetry(Output& output) const;
    void ApplyMaskUV(const Output& output, BetterList<Vector2>& uvs3) const;
    Vector4 PlaceContent(const Vector4& area, float width, float height, float scale, const Vector4& expands) const;

    AspectRatioConstraints aspectRatioConstraint = AspectRatioConstraints::NoConstraint;
    bool flipHorizontal = false;
    bool flipVertical = false;
    bool symmetricalHorizontal = false;
    bool symmetricalVertical = false;
    bool mFillCenter = true;
    Type mType = Type::Simple;
    FillStrategyIfTooSmall mFillStrategyIfTooSmall = FillStrategyIfTooSmall::LeaveLarger;
    FillDirection mFillDirection = FillDirection::Radial360;
    float mFillAmount = 1;
    bool mInvert = false;
    TiledType mTiledType = TiledType::Grid;
    bool expandSprite = true;

    REFLECT_NESTED_ENUM(Type, Simple, Sliced, Tiled, Filled);
    REFLECT_NESTED_ENUM(FillDirection, Horizontal, Vertical, Radial90, Radial180, Radial360);
    REFLECT_NESTED_ENUM(TiledType, Grid, Horizontal, Vertical);
    REFLECT_NESTED_ENUM(FillStrategyIfTooSmall, LeaveLarger, Hide, Shrink);
    REFLECT_NESTED_ENUM(AspectRatioConstraints, NoConstraint, AspectFill, AspectFit, KeepImageSize);
    REFLECTED(UIImageWidget);
};
