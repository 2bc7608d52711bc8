#pragma once

#include "platform/render/Mesh.h"
#include "platform/render/Renderer.h"
#include "platform/text/Font.h"

// Text that stands in the world, in the middle of its object or to one side.
enum class TextAlignment { Left, Center, Right };
REFLECT_ENUM(TextAlignment, Left, Center, Right);

class TextMesh final : public Renderer {
public:
    const std::string& Text() const { return text; }
    void SetText(std::string value);
    const Ref<Font>& GetFont() const { return font; }
    void SetFont(const Ref<Font>& value);
    const Color& GetColor() const { return color; }
    void SetColor(const Color& value);
    // Metres from one line to the next.
    float Height() const { return height; }
    void SetHeight(float value);
    TextAlignment Alignment() const { return alignment; }
    void SetAlignment(TextAlignment value);

    Bounds GetBounds() const override;

protected:
    void HandleFieldsAnimated() override { isCurrent = false; }
    void AddTo(DrawList& list) override;

private:
    void Update() const;

    std::string text;
    Ref<Font> font;
    Color color = Color::White;
    float height = 0.3f;
    int fontSize = 64; // that its letters are drawn with
    TextAlignment alignment = TextAlignment::Center;

    mutable Mesh mesh;
    mutable bool isCurrent = false;
    mutable unsigned textureVersion = 0;
    mutable std::unique_ptr<Material> fontMaterial;

    REFLECTED(TextMesh);
};
