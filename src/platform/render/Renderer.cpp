#include "platform/render/Renderer.h"

#include "platform/render/inside/DrawList.h"
#include "platform/scene/Destruction.h"

DESCRIBE(Renderer) {
    type.Base<Component>()
        PRIVATE_FIELDS(Renderer, materials, sortingOrder);
}

void Renderer::SetSharedMaterials(std::vector<Ref<Material>> value) {
    DestroyOwnMaterials();
    materials = std::move(value);
}

Ref<Material> Renderer::SharedMaterial(int slot) const {
    return slot >= 0 && slot < std::ssize(materials) ? materials[std::size_t(slot)] : nullptr;
}

void Renderer::SetSharedMaterial(const Ref<Material>& value, int slot) {
    const std::size_t index = std::size_t(slot);
    if (index < ownMaterials.size())
        Destroy(std::exchange(ownMaterials[index], nullptr));
    if (index >= materials.size())
        materials.resize(index + 1);
    materials[index] = value;
}

Ref<Material> Renderer::OwnMaterial(int slot) {
    const std::size_t index = std::size_t(slot);
    if (index < ownMaterials.size() && ownMaterials[index])
        return ownMaterials[index];
    const Ref<Material> shared = SharedMaterial(slot);
    if (!shared)
        return nullptr;
    ownMaterials.resize(std::max(ownMaterials.size(), index + 1));
    return ownMaterials[index] = MakeObject<Material>(*shared);
}

const Material* Renderer::DrawnMaterial(int slot) const {
    const std::size_t index = std::size_t(slot);
    if (index < ownMaterials.size())
        if (const Material* own = ownMaterials[index].Get())
            return own;
    return index < materials.size() ? materials[index].Get() : nullptr;
}

void Renderer::HandleEnable() { DrawList::Register(*this); }
void Renderer::HandleDisable() { DrawList::Unregister(*this); }

void Renderer::HandleDestroy() {
    DestroyOwnMaterials();
    Component::HandleDestroy();
}

void Renderer::DestroyOwnMaterials() {
    for (const Ref<Material>& material : ownMaterials)
        Destroy(material);
    ownMaterials.clear();
}

Bounds Renderer::Transformed(const Bounds& bounds, const Matrix4x4& matrix) {
    Vector3 extents;
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column)
            extents[row] += std::fabs(matrix(row, column)) * bounds.extents[column];
    return {matrix.TransformPoint(bounds.center), extents};
}
