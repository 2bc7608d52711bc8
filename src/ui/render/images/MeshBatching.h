#pragma once

#include "core/geometry/VaryingList.h"
#include "engine/components/BehaviourExtender.h"
#include "platform/math/Matrix4x4.h"
#include "platform/render/MeshRenderer.h"

#include <functional>
#include <span>

namespace Kavrin::Batching {

// Makes a few large meshes of many small ones that stand still and share their materials. Each is good for one Build.
class BatchBase {
public:
    static constexpr int BatchVertexLimit = 60000;

    explicit BatchBase(SceneObject& container) : ContainerSceneObject(&container) {}
    virtual ~BatchBase() = default;

    void Add(const Ref<Renderer>& renderer);
    void Add(std::span<const Ref<Renderer>> renderers);
    // The new ones, below the container. The old ones are gone; meshes over the limit stay as they were.
    std::vector<Ref<MeshRenderer>> Build();

protected:
    struct Group {
        Ref<Material> material;
        std::vector<Ref<Renderer>> renderers;
    };

    virtual Ref<MeshRenderer> Batch(std::span<const Ref<Renderer>> renderers) = 0;
    virtual void CleanUp();

    static const Mesh* MeshOf(const Renderer& renderer);
    // Named after the material that they share.
    static Ref<MeshRenderer> CreateRenderer(const Renderer& first, const Ref<Mesh>& mesh);

    Ref<SceneObject> ContainerSceneObject;
    std::vector<Group> batchDictionary; // in the order in which the materials came

private:
    std::vector<Ref<MeshRenderer>> BatchAndDivide(std::vector<Ref<Renderer>>& renderers);
};

// Destroys the scene objects of the old renderers, with all that was on them.
class BatchStatic final : public BatchBase {
public:
    using BatchBase::BatchBase;

private:
    Ref<MeshRenderer> Batch(std::span<const Ref<Renderer>> renderers) override;

    Util::BaseLib::VaryingUV2List uv2s;
};

// Leaves the scene objects that have something else on them.
class BatchTileable final : public BatchBase {
public:
    using BatchBase::BatchBase;

    void InitializeListSizes(int vertexCount, int trisCount, bool hasNormals, bool hasTangents, bool hasUvs,
                             bool hasUvs2, bool hasColors);

private:
    Ref<MeshRenderer> Batch(std::span<const Ref<Renderer>> renderers) override;
    void CleanUp() override;
    void ClearLists();
    void ReleaseListReferences();

    Util::BaseLib::VaryingVector3List positions;
    Util::BaseLib::VaryingNormalList normals;
    Util::BaseLib::VaryingVector4List tangents;
    Util::BaseLib::VaryingVector2List uvs;
    Util::BaseLib::VaryingUV2List uv2s;
    Util::BaseLib::VaryingColorList colors;
    Util::BaseLib::VaryingIntList indices;
};

// Batches everything below its scene object when it starts.
class StaticRegion final : public Util::EngineLib::BehaviourExtender {
public:
    using Predicate = std::function<bool(Renderer&)>;

    static std::vector<Ref<MeshRenderer>> Batch(SceneObject& root, const Predicate& shouldAddRenderer = nullptr);
    static std::vector<Ref<MeshRenderer>> BatchStatic(SceneObject& root, const Predicate& shouldAddRenderer = nullptr);

    std::vector<Ref<MeshRenderer>> BatchedRenderers;

protected:
    void HandleStart() override { BatchedRenderers = Batch(GetSceneObject()); }

    REFLECTED(StaticRegion);
};

} // namespace Kavrin::Batching
