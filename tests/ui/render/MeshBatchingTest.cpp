#include "../InterfaceTest.h"

#include "ui/render/images/MeshBatching.h"

using namespace Kavrin::Batching;

class MeshBatchingTest : public InterfaceTest {
protected:
    Ref<MeshRenderer> AddRenderer(const Ref<Material>& material, int vertexCount, const Vector3& place = {}) {
        const Ref<SceneObject> object = SceneObject::Create("Part", &region->GetTransform());
        object->GetTransform().SetLocalPosition(place);
        const Ref<Mesh> mesh = MakeObject<Mesh>();
        mesh->SetPositions(std::vector<Vector3>(std::size_t(vertexCount), Vector3{1, 0, 0}));
        mesh->SetUV2(std::vector<Vector2>(std::size_t(vertexCount), Vector2{1, 1}));
        mesh->SetIndices(std::vector<int>{0, 1, 2});
        object->AddComponent<MeshFilter>()->SetSharedMesh(mesh);
        const Ref<MeshRenderer> renderer = object->AddComponent<MeshRenderer>();
        renderer->SetSharedMaterial(material);
        return renderer;
    }
    static Ref<Material> MakeMaterial(const std::string& name) {
        const Ref<Material> material = MakeObject<Material>(Shader::Find("World/Lit"));
        material->SetName(name);
        return material;
    }
    static const Mesh& MeshOf(const Ref<MeshRenderer>& renderer) {
        return *renderer->GetComponent<MeshFilter>()->SharedMesh();
    }

    Ref<SceneObject> region = SceneObject::Create("Region");
    Ref<Material> stone = MakeMaterial("Stone");
    Ref<Material> wood = MakeMaterial("Wood");
};

TEST_F(MeshBatchingTest, MeshesWithOneMaterialBecomeOneUpToTheLimit) {
    for (int i = 0; i < 3; ++i)
        AddRenderer(stone, 30000);
    AddRenderer(wood, 3);
    const Ref<MeshRenderer> tooLarge = AddRenderer(wood, 60001);
    const std::vector<Ref<MeshRenderer>> batched = StaticRegion::Batch(*region);
    ASSERT_EQ(batched.size(), 3);
    EXPECT_EQ(MeshOf(batched[0]).VertexCount(), 60000);
    EXPECT_EQ(MeshOf(batched[1]).VertexCount(), 30000);
    EXPECT_EQ(batched[2]->Name(), "Wood");
    EXPECT_TRUE(log.Contains("An object with too many vertices is added for batching. It will be skipped."));

    Step();
    EXPECT_TRUE(tooLarge) << "what can't be batched stays";
    EXPECT_EQ(region->GetTransform().ChildCount(), 4);
}

TEST_F(MeshBatchingTest, EverythingStaysWhereItStood) {
    region->GetTransform().SetPosition({0, 5, 0});
    const Ref<MeshRenderer> first = AddRenderer(stone, 3, {10, 0, 0});
    first->SetLightmapPlacement({0.5f, 0.5f, 0.25f, 0});
    const Ref<MeshRenderer> second = AddRenderer(stone, 3, {20, 0, 0});
    const Ref<SceneObject> kept = &second->GetSceneObject();
    SceneObject::Create("Child", &kept->GetTransform());

    const Ref<MeshRenderer> batched = StaticRegion::Batch(*region).at(0);
    const Mesh& mesh = MeshOf(batched);
    const auto placeOf = [&](std::size_t corner) { return batched->GetTransform().TransformPoint(mesh.Positions()[corner]); };
    EXPECT_EQ(placeOf(0), (Vector3{11, 5, 0}));
    EXPECT_EQ(placeOf(3), (Vector3{21, 5, 0}));
    EXPECT_EQ(mesh.UV2()[0], (Vector2{0.75f, 0.5f}));
    EXPECT_EQ(mesh.FloatColors()[0], Color::White);
    EXPECT_EQ(mesh.Indices()[3], 3);
    Step();
    EXPECT_FALSE(first);
    EXPECT_TRUE(kept) << "it has something else on it";
    EXPECT_FALSE(second);

    AddRenderer(wood, 3, {30, 0, 0});
    const std::vector<Ref<MeshRenderer>> again =
        StaticRegion::BatchStatic(*region, [this](Renderer& renderer) { return renderer.SharedMaterial() == wood; });
    ASSERT_EQ(again.size(), 1);
    EXPECT_EQ(MeshOf(again[0]).Positions()[0], (Vector3{31, 5, 0}));
}
