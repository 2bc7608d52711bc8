/*
 * Joins the meshes of many renderers into fewer, larger ones. StaticRegion gathers the renderers
 * below a root and hands them to a batcher, whose Add groups them by shared material. Build cuts
 * each group into batches within the vertex limit, has the subclass's Batch merge each into a new
 * mesh and renderer, puts the results below the container and then removes the sources with
 * CleanUp. BatchStatic lets the mesh combine the parts and sets only the second texture
 * coordinates itself, while BatchTileable fills its own lists corner by corner in world space.
 */
#include "ui/render/images/MeshBatching.h"

#include "core/logger/NLog.h"
#include "engine/extensions/SceneObjectExtensions.h"
#include "platform/base/Log.h"

using namespace Kavrin::Util;

namespace Kavrin::Batching {

DESCRIBE(StaticRegion) { type.Base<BehaviourExtender>(); }

namespace {

// Where a mesh's second texture coordinates lie in the baked light of its scene.
Vector2 PlaceInLightmap(const Renderer& renderer, const Vector2& uv) {
    // Scale is in x and y, offset in z and w: a placement of (0.5, 0.5, 0.25, 0) puts (1, 1) at
    // (0.75, 0.5).
    const Vector4& placement = renderer.LightmapPlacement();
    return {placement.z + placement.x * uv.x, placement.w + placement.y * uv.y};
}

// The channel's value for a corner, or another one where it has none.
template <class T>
T ValueAt(const std::vector<T>& channel, int index, const T& missing) {
    return std::size_t(index) < channel.size() ? channel[std::size_t(index)] : missing;
}

Color ColorAt(const Mesh& mesh, int index) {
    // Byte colours, if there are any, are used alone; a corner beyond their end is white and isn't
    // looked up in the float colours.
    if (!mesh.ByteColors().empty())
        return ToColor(ValueAt(mesh.ByteColors(), index, Color32{255, 255, 255, 255}));
    return ValueAt(mesh.FloatColors(), index, Color::White);
}

template <class Batcher>
std::vector<Ref<MeshRenderer>> BatchBelow(SceneObject& root, const StaticRegion::Predicate& shouldAddRenderer) {
    Batcher batcher(root);
    for (const Ref<Renderer>& renderer : root.GetComponentsInChildren<Renderer>())
        if (!shouldAddRenderer || shouldAddRenderer(*renderer))
            batcher.Add(renderer);
    return batcher.Build();
}

} // namespace

void BatchBase::Add(const Ref<Renderer>& renderer) {
    if (!renderer)
        return;
    const Ref<Material> material = renderer->SharedMaterial();
    if (!material)
        return EngineLog::Warning("Invalid object for batching", renderer.Get());
    auto group = std::ranges::find(batchDictionary, material, &Group::material);
    if (group == batchDictionary.end())
        group = batchDictionary.insert(group, {material, {}});
    group->renderers.push_back(renderer);
}

void BatchBase::Add(std::span<const Ref<Renderer>> renderers) {
    for (const Ref<Renderer>& renderer : renderers)
        Add(renderer);
}

std::vector<Ref<MeshRenderer>> BatchBase::Build() {
    std::vector<Ref<MeshRenderer>> result;
    for (Group& group : batchDictionary)
        for (const Ref<MeshRenderer>& renderer : BatchAndDivide(group.renderers)) {
            renderer->GetTransform().SetParent(&ContainerSceneObject->GetTransform());
            result.push_back(renderer);
        }
    // The sources go only after their meshes have been read, and CleanUp still needs the groups,
    // so these are emptied last.
    CleanUp();
    batchDictionary.clear();
    return result;
}

// Those that stay as they are leave the list.
std::vector<Ref<MeshRenderer>> BatchBase::BatchAndDivide(std::vector<Ref<Renderer>>& renderers) {
    std::vector<Ref<MeshRenderer>> result;
    std::vector<Ref<Renderer>> pending;
    int vertexCount = 0;
    const auto flush = [&] {
        // Batch takes the first renderer of its list as a model, so it mustn't get an empty one.
        if (!pending.empty())
            result.push_back(Batch(pending));
        pending.clear();
        vertexCount = 0;
    };
    // Returning true takes a renderer out of the list, and so out of the reach of CleanUp, which
    // goes through the same list later.
    std::erase_if(renderers, [&](const Ref<Renderer>& renderer) {
        const Mesh* mesh = MeshOf(*renderer);
        if (!mesh)
            return false;
        if (mesh->VertexCount() > BatchVertexLimit) {
            NLog::FatalError("An object with too many vertices is added for batching. It will be skipped.", {},
                             renderer.Get());
            return true;
        }
        // Were the limit 100, meshes with 60, 30 and 20 corners would make two batches: 60 and 30
        // fit together as 90, and 20 more would pass it.
        if (vertexCount + mesh->VertexCount() > BatchVertexLimit)
            flush();
        pending.push_back(renderer);
        vertexCount += mesh->VertexCount();
        return false;
    });
    flush();
    return result;
}

void BatchBase::CleanUp() {
    // Takes the whole object, with its other components, not just the renderer; BatchTileable's
    // version is more sparing.
    for (const Group& group : batchDictionary)
        for (const Ref<Renderer>& renderer : group.renderers)
            if (renderer)
                Destroy(&renderer->GetSceneObject());
}

const Mesh* BatchBase::MeshOf(const Renderer& renderer) {
    const Ref<MeshFilter> filter = renderer.GetComponent<MeshFilter>();
    return filter ? filter->SharedMesh().Get() : nullptr;
}

// The whole batch takes its material, layer and lightmap index from one renderer; the name of the
// material becomes that of the object.
Ref<MeshRenderer> BatchBase::CreateRenderer(const Renderer& first, const Ref<Mesh>& mesh) {
    const Ref<SceneObject> object = SceneObject::Create(first.SharedMaterial()->Name());
    object->SetLayer(first.GetSceneObject().Layer());
    object->AddComponent<MeshFilter>()->SetSharedMesh(mesh);
    const Ref<MeshRenderer> renderer = object->AddComponent<MeshRenderer>();
    renderer->SetSharedMaterial(first.SharedMaterial());
    renderer->SetLightmapIndex(first.LightmapIndex());
    return renderer;
}

Ref<MeshRenderer> BatchStatic::Batch(std::span<const Ref<Renderer>> renderers) {
    uv2s.Clear();
    std::vector<Mesh::Part> parts;
    for (const Ref<Renderer>& renderer : renderers) {
        const Mesh& mesh = *MeshOf(*renderer);
        parts.push_back({mesh, renderer->GetTransform().LocalToWorld()});
        renderer->GetSceneObject().SetActive(false);
        const bool hasUV2 = int(mesh.UV2().size()) >= mesh.VertexCount();
        // The new renderer gets no lightmap placement, so each source's is worked into the
        // coordinates here. A mesh with too few still adds a zero per corner, or the coordinates
        // of the meshes after it would shift.
        for (int i = 0; i < mesh.VertexCount(); ++i)
            uv2s.Add(hasUV2 ? PlaceInLightmap(*renderer, mesh.UV2()[std::size_t(i)]) : Vector2::Zero);
    }
    const Ref<Mesh> combined = MakeObject<Mesh>();
    combined->Combine(parts);
    uv2s.ApplyArrayToMesh(uv2s.size, combined.Get());
    return CreateRenderer(*renderers.front(), combined);
}

void BatchTileable::InitializeListSizes(int vertexCount, int trisCount, bool hasNormals, bool hasTangents, bool hasUvs,
                                        bool hasUvs2, bool hasColors) {
    positions.MakeLargerThan(vertexCount);
    indices.MakeLargerThan(trisCount);
    const auto prepare = [vertexCount](bool isUsed, auto& list) {
        if (isUsed)
            list.MakeLargerThan(vertexCount);
    };
    prepare(hasNormals, normals);
    prepare(hasTangents, tangents);
    prepare(hasUvs, uvs);
    prepare(hasUvs2, uv2s);
    prepare(hasColors, colors);
}

Ref<MeshRenderer> BatchTileable::Batch(std::span<const Ref<Renderer>> renderers) {
    ClearLists();
    for (const Ref<Renderer>& renderer : renderers) {
        const Mesh& mesh = *MeshOf(*renderer);
        const Matrix4x4& place = renderer->GetTransform().LocalToWorld();
        const Quaternion rotation = renderer->GetTransform().Rotation();
        // Indices count from the start of their own mesh: after one with 4 corners, index 2 of the
        // next becomes 6.
        const int base = positions.size;
        for (int i = 0; i < mesh.VertexCount(); ++i) {
            positions.Add(place.TransformPoint(mesh.Positions()[std::size_t(i)]));
            // Rotation alone, so a scaled object doesn't change the length of its normals. A
            // channel the mesh lacks gets a filler for each corner, which keeps the lists as long
            // as the positions.
            normals.Add(rotation * ValueAt(mesh.Normals(), i, Vector3::Zero));
            tangents.Add(ValueAt(mesh.Tangents(), i, Vector4()));
            uvs.Add(ValueAt(mesh.UV1(), i, Vector2::Zero));
            uv2s.Add(std::size_t(i) < mesh.UV2().size() ? PlaceInLightmap(*renderer, mesh.UV2()[std::size_t(i)])
                                                        : Vector2::Zero);
            colors.Add(ColorAt(mesh, i));
        }
        for (const int index : mesh.Indices())
            indices.Add(base + index);
    }
    const Ref<Mesh> combined = MakeObject<Mesh>();
    const auto apply = [&combined](auto& list) { list.ApplyArrayToMesh(list.size, combined.Get()); };
    apply(positions);
    apply(normals);
    apply(tangents);
    apply(uvs);
    apply(uv2s);
    apply(colors);
    // Last, as they refer to the corners set above.
    apply(indices);
    return CreateRenderer(*renderers.front(), combined);
}

void BatchTileable::CleanUp() {
    using namespace EngineLib::SceneObjectExtensions;
    for (const Group& group : batchDictionary)
        for (const Ref<Renderer>& renderer : group.renderers) {
            if (!renderer)
                continue;
            // Only what drew the object is removed at first, so one with other components or
            // children lives on without its picture.
            const Ref<SceneObject> object(&renderer->GetSceneObject());
            RemoveComponents<Renderer>(object);
            RemoveComponents<MeshFilter>(object);
            // What is left is its transform.
            if (object->GetComponents<Component>().size() <= 1 && object->GetTransform().ChildCount() == 0)
                Destroy(object);
        }
    ClearLists();
    ReleaseListReferences();
}

void BatchTileable::ClearLists() {
    const auto clear = [](auto&... lists) { (lists.Clear(), ...); };
    clear(positions, normals, tangents, uvs, uv2s, colors, indices);
}

void BatchTileable::ReleaseListReferences() {
    const auto release = [](auto&... lists) { (lists.Release(), ...); };
    release(positions, normals, tangents, uvs, uv2s, colors, indices);
}

std::vector<Ref<MeshRenderer>> StaticRegion::Batch(SceneObject& root, const Predicate& shouldAddRenderer) {
    return BatchBelow<BatchTileable>(root, shouldAddRenderer);
}

std::vector<Ref<MeshRenderer>> StaticRegion::BatchStatic(SceneObject& root, const Predicate& shouldAddRenderer) {
    // The namespace is needed because inside StaticRegion the bare name means this method, not the
    // class.
    return BatchBelow<Batching::BatchStatic>(root, shouldAddRenderer);
}

} // namespace Kavrin::Batching
