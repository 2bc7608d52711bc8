/*
 * Shows a text as a mesh with one rectangle for each letter found in a Font. The setters only
 * clear isCurrent; Update lays the text out again when GetBounds or AddTo next needs the mesh, so
 * several changes cost one layout. It also does so when the font's texture version has moved on,
 * because the corners stored in the mesh are then out of date.
 */
#include "platform/text/TextMesh.h"

#include "platform/base/Text.h"
#include "platform/render/inside/DrawList.h"
#include "platform/scene/SceneObject.h"
#include "platform/scene/Transform.h"

DESCRIBE(TextMesh) {
    type.Base<Renderer>()
        PRIVATE_FIELDS(TextMesh, text, font, color, height, fontSize, alignment);
}

void TextMesh::SetText(std::string value) {
    text = std::move(value);
    isCurrent = false;
}

void TextMesh::SetFont(const Ref<Font>& value) {
    font = value;
    // It holds the old font's texture, so AddTo has to make another.
    fontMaterial = nullptr;
    isCurrent = false;
}

void TextMesh::SetColor(const Color& value) {
    color = value;
    isCurrent = false;
}

void TextMesh::SetHeight(float value) {
    height = value;
    isCurrent = false;
}

void TextMesh::SetAlignment(TextAlignment value) {
    alignment = value;
    isCurrent = false;
}

// Needs a font, which both callers check first.
void TextMesh::Update() const {
    if (isCurrent && textureVersion == font->TextureVersion())
        return;
    const std::u16string characters = ToUtf16(text);
    font->Request(characters, fontSize);
    isCurrent = true;
    // Read after the request, which may itself rebuild the texture; the corners fetched below
    // belong to this version. Letters left out because the texture was full come back when the
    // restart raises it.
    textureVersion = font->TextureVersion();

    std::vector<Vector3> positions;
    std::vector<Vector2> uvs;
    std::vector<int> indices;
    const float scale = height / float(fontSize);
    const auto lineCount = std::count(characters.begin(), characters.end(), u'\n') + 1;
    // The middle of the capitals stands on the object's place.
    float baseline = (float(lineCount - 1) / 2 - 0.36f) * float(fontSize);
    float pen = 0;
    std::size_t lineStart = 0;
    const auto endLine = [&] {
        // The width of a line is known only at its end, so its corners are moved then: with pen at
        // 200, centred text goes from 0..200 to -100..100. Heights were scaled when they were
        // added, x is scaled here.
        const float shift = alignment == TextAlignment::Left ? 0 : alignment == TextAlignment::Right ? -pen : -pen / 2;
        for (std::size_t i = lineStart; i < positions.size(); ++i)
            positions[i].x = (positions[i].x + shift) * scale;
        lineStart = positions.size();
        pen = 0;
        baseline -= float(fontSize);
    };
    for (const char16_t character : characters) {
        if (character == u'\n') {
            endLine();
            continue;
        }
        const Glyph* glyph = font->Find(character, fontSize);
        // Neither drawn nor given any width; the pen stays where it is.
        if (!glyph)
            continue;
        const int first = int(positions.size());
        const float left = pen + float(glyph->minX);
        const float right = left + float(glyph->width);
        const float top = (baseline + float(glyph->maxY)) * scale;
        const float bottom = (baseline + float(glyph->minY)) * scale;
        positions.insert(positions.end(), {{left, bottom, 0}, {left, top, 0}, {right, top, 0}, {right, bottom, 0}});
        uvs.insert(uvs.end(), {glyph->uvBottomLeft, glyph->uvTopLeft, glyph->uvTopRight, glyph->uvBottomRight});
        // Two triangles share the diagonal from bottom left to top right; the second letter gets
        // 4, 5, 6 and 4, 6, 7.
        indices.insert(indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
        pen += float(glyph->advance);
    }
    // The last line has no line break after it and would otherwise stay unscaled and unaligned.
    endLine();
    mesh.SetPositions(positions);
    mesh.SetUV1(uvs);
    mesh.SetColors(std::vector<Color>(positions.size(), color));
    mesh.SetIndices(indices);
}

// Without a font this is an empty box at the object's position.
Bounds TextMesh::GetBounds() const {
    if (!font)
        return {GetTransform().Position(), {}};
    Update();
    return Transformed(mesh.GetBounds(), GetTransform().LocalToWorld());
}

void TextMesh::AddTo(DrawList& list) {
    if (!font)
        return;
    // Comes before the visibility test, which would otherwise judge by the bounds of the previous
    // text.
    Update();
    const Matrix4x4& world = GetTransform().LocalToWorld();
    if (!list.Sees(mesh.GetBounds(), world))
        return;
    const Material* material = DrawnMaterial(0);
    if (!material) {
        // Only used when the renderer has no material of its own. It can be kept while the texture
        // grows, because that remains the same object.
        if (!fontMaterial) {
            fontMaterial = std::make_unique<Material>(Shader::Find("Effects/Picture"));
            fontMaterial->SetMainTexture(font->GetTexture());
        }
        material = fontMaterial.get();
    }
    list.Add(*this, mesh, 0, material, world);
}
