#include "platform/render/SpriteRenderer.h"

#include "platform/render/inside/DrawList.h"
#include "platform/scene/SceneObject.h"
#include "platform/scene/Transform.h"

DESCRIBE(SpriteRenderer) {
    type.Base<Renderer>()
        PRIVATE_FIELDS(SpriteRenderer, sprite, color, pixelsPerMetre);
}

void SpriteRenderer::Update() const {
    const Vector2 size = Vector2{float(sprite->Width()), float(sprite->Height())} / pixelsPerMetre;
    if (size == meshSize)
        return;
    meshSize = size;
    const float x = size.x / 2;
    const float y = size.y / 2;
    mesh.SetPositions(std::vector<Vector3>{{-x, -y, 0}, {-x, y, 0}, {x, y, 0}, {x, -y, 0}});
    mesh.SetUV1(std::vector<Vector2>{{0, 0}, {0, 1}, {1, 1}, {1, 0}});
    mesh.SetIndices(std::vector<int>{0, 1, 2, 0, 2, 3});
}

Bounds SpriteRenderer::GetBounds() const {
    if (!sprite)
        return {GetTransform().Position(), {}};
    Update();
    return Transformed(mesh.GetBounds(), GetTransform().LocalToWorld());
}

void SpriteRenderer::AddTo(DrawList& list) {
    if (!sprite)
        return;
    Update();
    const Matrix4x4& world = GetTransform().LocalToWorld();
    if (!list.Sees(mesh.GetBounds(), world))
        return;
    if (!drawn)
        drawn = std::make_unique<Material>(Shader::Find("Effects/Picture"));
    if (const Material* material = DrawnMaterial(0); material && material->Version() != copiedVersion) {
        drawn->CopyPropertiesFrom(*material);
        copiedVersion = material->Version();
    }
    static const ShaderProperty ColorProperty("_Color");
    drawn->SetMainTexture(sprite);
    drawn->SetColor(ColorProperty, color);
    list.Add(*this, mesh, 0, drawn.get(), world);
}
