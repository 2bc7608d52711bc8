#pragma once

#include "platform/base/Reflect.h"
#include "platform/math/Bounds.h"
#include "platform/render/Material.h"
#include "platform/scene/Component.h"

#include <optional>

class DrawList;

// Gives a scene object something that cameras draw. Base of all renderers.
class Renderer : public Component {
public:
    // Its place in the order of everything that a camera draws. Without one, its materials' queues decide.
    std::optional<int> SortingOrder() const { return sortingOrder; }
    void SetSortingOrder(std::optional<int> value) { sortingOrder = value; }

    // One for each slot of what it draws. Slots without one are left out.
    const std::vector<Ref<Material>>& SharedMaterials() const { return materials; }
    void SetSharedMaterials(std::vector<Ref<Material>> value);
    Ref<Material> SharedMaterial(int slot = 0) const;
    void SetSharedMaterial(const Ref<Material>& value, int slot = 0);
    // This renderer's own copy, made when it is first asked for. None without a shared one.
    Ref<Material> OwnMaterial(int slot = 0);

    // In the world; those of the object's place when there is nothing to draw.
    virtual Bounds GetBounds() const = 0;

    // Where its second texture coordinates lie in a picture of baked light: scale, then offset.
    int LightmapIndex() const { return lightmapIndex; }
    void SetLightmapIndex(int value) { lightmapIndex = value; }
    const Vector4& LightmapPlacement() const { return lightmapPlacement; }
    void SetLightmapPlacement(const Vector4& value) { lightmapPlacement = value; }

protected:
    friend class DrawList;

    void HandleEnable() override;
    void HandleDisable() override;
    void HandleDestroy() override;

    // Adds what it draws, when the list sees it.
    virtual void AddTo(DrawList& list) = 0;
    // The own copy, or the shared one, or nullptr.
    const Material* DrawnMaterial(int slot) const;

    static Bounds Transformed(const Bounds& bounds, const Matrix4x4& matrix);

private:
    void DestroyOwnMaterials();

    std::vector<Ref<Material>> materials;
    std::vector<Ref<Material>> ownMaterials;
    std::optional<int> sortingOrder;
    int lightmapIndex = -1;
    Vector4 lightmapPlacement{1, 1, 0, 0};

    REFLECTED(Renderer);
};
