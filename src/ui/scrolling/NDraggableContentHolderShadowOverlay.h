/*
 * A strip of shadow described by two values, its side and its shape, which together decide the
 * sprite; changing either one refreshes it.
 */
#pragma once

#include "ui/components/NComponent.h"

// Lies on an edge of a holder beyond which its content goes on.
class NDraggableContentHolderShadowOverlay final : public NComponent {
public:
    // The numbers serve as indices, into the sprite names and into the holder's array of overlays,
    // so they must run from 0 without gaps.
    enum class PositionType { Left = 0, Top = 1, Right = 2, Bottom = 3 };
    enum class ImageType { Rectangular = 0, Rounded = 1 };

    PositionType ShadowPosition() const { return position; }
    void SetShadowPosition(PositionType value);
    ImageType Shape() const { return shape; }
    void SetShape(ImageType value);

protected:
    void CreateContent() override;

private:
    void UpdateSpriteName();

    PositionType position = PositionType::Left;
    ImageType shape = ImageType::Rectangular;

    REFLECT_NESTED_ENUM(PositionType, Left, Top, Right, Bottom);
    REFLECT_NESTED_ENUM(ImageType, Rectangular, Rounded);
    REFLECTED(NDraggableContentHolderShadowOverlay);
};
