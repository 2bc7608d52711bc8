/*
 * Chooses one of eight sprites from the side and the shape and shows it on a sliced sprite widget.
 * The setters may come before the widget exists: then only the fields change, and CreateContent
 * applies them once the widget is there.
 */
#include "ui/scrolling/NDraggableContentHolderShadowOverlay.h"

#include "ui/render/images/UISprite.h"

DESCRIBE(NDraggableContentHolderShadowOverlay) {
    type.Base<NComponent>()
        PRIVATE_FIELDS(NDraggableContentHolderShadowOverlay, position, shape);
}

void NDraggableContentHolderShadowOverlay::CreateContent() {
    NComponent::CreateContent();
    SetWidget<UISprite>()->SetSpriteType(UIImageWidget::Type::Sliced);
    UpdateSpriteName();
}

void NDraggableContentHolderShadowOverlay::SetShadowPosition(PositionType value) {
    // The exchange stores the new value and returns the old one, so the sprite is renamed only on
    // a real change.
    if (std::exchange(position, value) != value)
        UpdateSpriteName();
}

void NDraggableContentHolderShadowOverlay::SetShape(ImageType value) {
    if (std::exchange(shape, value) != value)
        UpdateSpriteName();
}

void NDraggableContentHolderShadowOverlay::UpdateSpriteName() {
    // Rows follow ImageType and columns PositionType: Rounded (1) with Right (2) gives
    // "shadow-cornerRadius-right".
    static constexpr const char* SpriteNames[2][4] = {
        {"draggable-panel-shadow-left", "draggable-panel-shadow-top", "draggable-panel-shadow-right",
         "draggable-panel-shadow-bottom"},
        {"shadow-cornerRadius-left", "shadow-cornerRadius-top", "shadow-cornerRadius-right", "shadow-cornerRadius-bottom"}};
    if (const Ref<UISprite> sprite = Sprite())
        sprite->SetSpriteName(SpriteNames[int(shape)][int(position)]);
}
