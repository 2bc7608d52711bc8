#include "platform/render/inside/DrawList.h"

#include "platform/base/Log.h"
#include "platform/render/Material.h"
#include "platform/render/Mesh.h"
#include "platform/render/Renderer.h"
#include "platform/render/inside/View.h"
#include "platform/scene/ComponentCalls.h"
#include "platform/scene/SceneObject.h"
#include "platform/scene/Transform.h"

namespace {

std::vector<Renderer*>& Renderers() {
    static auto& renderers = *new std::vector<Renderer*>;
    return renderers;
}

std::uint32_t OrderOf(std::uint64_t entry) { return std::uint32_t(entry >> 32); }
std::size_t IndexOf(std::uint64_t entry) { return std::size_t(std::uint32_t(entry)); }

} // namespace

void DrawList::Register(Renderer& renderer) { Renderers().push_back(&renderer); }
void DrawList::Unregister(Renderer& renderer) { std::erase(Renderers(), &renderer); }

void DrawList::Draw(const Sight& newSight) {
    sight = newSight;
    takesPlainMeshes = sight.replacement && sight.replacement->Tag("Meshes") == "Plain";
    Collect(!sight.replacement);
    Sort();
    for (const std::uint64_t entry : order) {
        const Item& item = items[IndexOf(entry)];
        View::Draw(*item.mesh, item.slot, *item.world, *item.material, item.bones, sight.replacement);
    }
}

bool DrawList::Describe(const Sight& newSight, std::vector<std::uint32_t>& picture) {
    sight = newSight;
    takesPlainMeshes = false;
    Collect(false);
    Sort();
    const auto add = [&picture](const Matrix4x4& matrix) {
        const auto numbers = std::bit_cast<std::array<std::uint32_t, 16>>(matrix);
        picture.insert(picture.end(), numbers.begin(), numbers.end());
    };
    add(sight.viewProjection);
    for (const std::uint64_t entry : order) {
        const Item& item = items[IndexOf(entry)];
        if (item.material->GetShader()->Moves())
            return false;
        picture.insert(picture.end(), {item.mesh->Version(), std::uint32_t(item.slot), item.material->Version()});
        add(*item.world);
        for (const Matrix4x4& bone : item.bones)
            add(bone);
    }
    return true;
}

void DrawList::Collect(bool tells) {
    items.clear();
    order.clear();
    const auto forEach = [this](auto visit) {
        // What is told may switch renderers on and off.
        for (std::size_t i = 0; i < Renderers().size(); ++i) {
            Renderer& renderer = *Renderers()[i];
            if (sight.layers >> renderer.GetSceneObject().Layer() & 1)
                visit(renderer);
        }
    };
    if (tells)
        forEach([](Renderer& renderer) { ComponentCalls::WillBeDrawn(renderer.GetSceneObject()); });
    forEach([this](Renderer& renderer) {
        try {
            renderer.AddTo(*this);
        } catch (...) {
            EngineLog::CurrentException(&renderer);
        }
    });
}

bool DrawList::Sees(const Bounds& bounds, const Matrix4x4& world) const {
    const Matrix4x4 toScreen = sight.viewProjection * world;
    const Vector4 w = toScreen.Row(3);
    for (int axis = 0; axis < 3; ++axis) {
        const Vector4 row = toScreen.Row(axis);
        for (const Vector4& plane : {w + row, w - row}) {
            const float distance = plane.x * bounds.center.x + plane.y * bounds.center.y + plane.z * bounds.center.z + plane.w;
            const float reach = std::fabs(plane.x) * bounds.extents.x + std::fabs(plane.y) * bounds.extents.y +
                                std::fabs(plane.z) * bounds.extents.z;
            if (distance < -reach)
                return false;
        }
    }
    return true;
}

void DrawList::Add(const Renderer& renderer, const Mesh& mesh, int slot, const Material* material,
                   const Matrix4x4& world, std::span<const Matrix4x4> bones) {
    const Shader* shader = material ? material->GetShader().Get() : nullptr;
    if (!shader || mesh.VertexCount() == 0)
        return;
    if (sight.replacement && *sight.tag) {
        const std::string& tag = shader->Tag(sight.tag);
        if (tag.empty() || tag != sight.replacement->Tag(sight.tag))
            return;
    }
    const bool isSortedByDistance = shader->State().blend != BlendMode::None && shader->State().depthTest;
    const float distance =
        isSortedByDistance ? SquaredDistance(world.TransformPoint(mesh.GetBounds().center), sight.eye) : 0;
    const int place = renderer.SortingOrder().value_or(material->Queue());
    // Flipping the sign's bit puts negative orders first.
    order.push_back(std::uint64_t(std::uint32_t(place) ^ 0x80000000u) << 32 | items.size());
    items.push_back({&mesh, slot, material, &world, bones, isSortedByDistance, distance});
}

void DrawList::Sort() {
    std::sort(order.begin(), order.end());
    for (std::size_t start = 0, end = 0; start < order.size(); start = end) {
        byDistance.clear();
        for (end = start; end < order.size() && OrderOf(order[end]) == OrderOf(order[start]); ++end)
            if (items[IndexOf(order[end])].isSortedByDistance)
                byDistance.push_back(order[end]);
        if (byDistance.size() < 2)
            continue;
        std::sort(byDistance.begin(), byDistance.end(), [this](std::uint64_t a, std::uint64_t b) {
            const float distanceA = items[IndexOf(a)].squaredDistance;
            const float distanceB = items[IndexOf(b)].squaredDistance;
            return distanceA != distanceB ? distanceA > distanceB : a < b;
        });
        // They share out the places that they had among the others.
        auto next = byDistance.begin();
        for (std::size_t i = start; i < end; ++i)
            if (items[IndexOf(order[i])].isSortedByDistance)
                order[i] = *next++;
    }
}
