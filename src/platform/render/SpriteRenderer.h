#pragma once

#include "platform/render/Mesh.h"
#include "platform/render/Renderer.h"

// A picture that stands in the world, its middle on the object's place.
class SpriteRenderer final : public Renderer {
public:
    const Ref<Texture>& Sprite() const { return sprite; }
    void SetSprite(const Ref<Texture>& value) { sprite = value; }
    const Color& GetColor() const { return color; }
    void SetColor(const Color& value) { color = value; }

    Bounds GetBounds() const override;

protected:
    void AddTo(DrawList& list) override;

private:
    void Update() const;

    Ref<Texture> sprite;
    Color color = Color::White;
    float pixelsPerMetre = 100;

    mutable Mesh mesh;
    mutable Vector2 meshSize;
    // The renderer's material, with this picture and colour.
    std::unique_ptr<Material> drawn;
    unsigned copiedVersion = 0;

    REFLECTED(SpriteRenderer);
};
