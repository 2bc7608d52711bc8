/*
 * Checks the helpers around scene objects, transforms, cameras, materials, fonts and generated
 * meshes on the running engine. Each test builds its own small scene and compares what the helpers
 * return with positions or names chosen by hand. Destruction takes effect only as frames pass, so
 * some checks look both before and after Step. Two marker components, one derived from the other,
 * tell a search by base type from one by exact type.
 */
#include "EngineTest.h"

#include "engine/components/BehaviourExtender.h"
#include "engine/extensions/CameraExtensions.h"
#include "engine/extensions/EngineFontExtensions.h"
#include "engine/extensions/MaterialExtensions.h"
#include "engine/extensions/MeshExtensions.h"
#include "engine/extensions/SceneObjectExtensions.h"
#include "engine/extensions/TextStyleExtensions.h"
#include "engine/extensions/TransformExtensions.h"
#include "engine/geometry/ProceduralGeometry.h"
#include "platform/render/MeshRenderer.h"
#include "platform/render/Screen.h"

using namespace Kavrin::Util::EngineLib;
using testing::ElementsAre;
namespace Objects = SceneObjectExtensions;
namespace Transforms = TransformExtensions;
namespace Cameras = CameraExtensions;

namespace {

// Carries no behaviour; it is only something to be searched for.
class Marker : public BehaviourExtender {
    REFLECTED(Marker);
};
DESCRIBE(Marker) { type.Base<BehaviourExtender>(); }

class SpecialMarker final : public Marker {
    REFLECTED(SpecialMarker);
};
// Naming Marker as the base is what lets a search for Marker by its described type also lead here.
DESCRIBE(SpecialMarker) { type.Base<Marker>(); }

using Extensions = EngineTest;

TEST_F(Extensions, ChildrenTakePlaceAndLayerOfTheirParent) {
    // Without a parent the new object becomes a root.
    const Ref<SceneObject> parent = Objects::AddChild(nullptr, "Parent");
    parent->SetLayer(5);
    parent->GetTransform().SetPosition({1, 2, 3});
    parent->GetTransform().SetLocalScale({2, 2, 2});
    const Ref<Marker> child = Objects::AddChild<Marker>(parent);
    // No name was given, so the object is called after the component's type.
    EXPECT_EQ(child->Name(), "Marker");
    EXPECT_EQ(child->GetSceneObject().Layer(), 5);
    // Local zero and one mean that the child sits exactly on its parent and shares its scale,
    // although the parent was moved and enlarged before.
    EXPECT_EQ(child->GetTransform().LocalPosition(), Vector3::Zero);
    EXPECT_EQ(child->GetTransform().LocalScale(), Vector3::One);
    Objects::SetLayerRecursively(*parent, 7);
    EXPECT_EQ(child->GetSceneObject().Layer(), 7);
}

TEST_F(Extensions, ComponentsAreFoundUpwardsAndDownwards) {
    const Ref<Marker> above = Objects::AddChild<Marker>(nullptr);
    const Ref<Marker> below = Objects::AddChild<SpecialMarker>(&above->GetSceneObject());
    const Ref<SceneObject> lowest = &below->GetSceneObject();
    // The search begins at the object itself, and a SpecialMarker counts as a Marker. The false in
    // the next calls leaves the starting object out, so they reach the upper one.
    EXPECT_EQ(Objects::FindInParents<Marker>(lowest), below);
    EXPECT_EQ(Objects::FindComponentInParents<Marker>(lowest, false), above);
    EXPECT_EQ(Objects::FindComponentInParents(lowest, TypeOf<Marker>(), false), above);
    // The only SpecialMarker sits on the starting object, which is left out.
    EXPECT_FALSE(Objects::FindComponentInParents<SpecialMarker>(lowest, false));

    const Ref<SceneObject> top = &above->GetSceneObject();
    // Hidden from here on: the search below still finds its component, whereas the removal further
    // down passes it by.
    lowest->SetActive(false);
    EXPECT_TRUE(Objects::HasComponentInChildren<SpecialMarker>(top));
    EXPECT_FALSE(Objects::HasComponentInChildren<Marker>(top, [](Marker& marker) { return marker.Name() == "Other"; }));
    EXPECT_FALSE(Objects::IsActive(lowest));

    EXPECT_EQ(Objects::AddComponentIfDoesntExist<Marker>(*top), above);
    Objects::RemoveComponentsInChildren<Marker>(top);
    // The removed component exists until the frame has passed but no longer counts, so a new one
    // is added. After Step the old reference is empty.
    EXPECT_NE(Objects::AddComponentIfDoesntExist<Marker>(*top), above);
    Step();
    EXPECT_FALSE(above);
    EXPECT_TRUE(below) << "hidden";

    // Stands for any empty reference: the helpers answer it with false or nothing and do not fail.
    const Ref<SceneObject> none;
    EXPECT_FALSE(Objects::IsActive(none) || Objects::ParentSceneObject(none) || Objects::FindInParents<Marker>(none) ||
                 Objects::HasComponentInChildren<Marker>(none));
    Objects::RemoveComponents<Marker>(none);
}

TEST_F(Extensions, BoundsAreThoseOfTheObjectsOwnFrame) {
    const Ref<SceneObject> parent = SceneObject::Create("Parent");
    // With nothing to draw, the bounds have no size.
    EXPECT_EQ(Objects::GetBounds(*parent).Size(), Vector3::Zero);
    for (const float x : {-2.0f, 2.0f}) {
        const Ref<SceneObject> box = Objects::AddChild(parent, "Box");
        box->GetTransform().SetLocalPosition({x, 0, 0});
        box->AddComponent<MeshFilter>()->SetSharedMesh(ProceduralGeometry::GenerateCube(1));
        box->AddComponent<MeshRenderer>();
    }
    parent->GetTransform().SetPosition({5, 6, 7});
    // Turned by 45 degrees so that bounds measured along the world's axes would come out
    // different. In the object's own frame the boxes reach from -2.5 to 2.5, which gives 5 by 1 by
    // 1.
    parent->GetTransform().SetEulerAngles({0, 45, 0});
    const Bounds bounds = Objects::GetBounds(*parent);
    EXPECT_EQ(bounds.center, Vector3::Zero);
    EXPECT_EQ(bounds.Size(), (Vector3{5, 1, 1}));
    // Measuring must leave the object where it was.
    EXPECT_EQ(parent->GetTransform().Position(), (Vector3{5, 6, 7}));
}

TEST_F(Extensions, TransformsAreFoundByPathAndName) {
    const Ref<SceneObject> root = SceneObject::Create("Root");
    const Ref<SceneObject> child = Objects::AddChild(root, "Panel");
    const Ref<SceneObject> grandchild = Objects::AddChild(child, "Title");
    Transform& top = root->GetTransform();
    Transform& title = grandchild->GetTransform();
    // The object the path starts from is not part of it, so the path from an object to itself is
    // empty. Without a start the path begins with the root's name.
    EXPECT_EQ(Transforms::GetRelativePath(&title, &top), "Panel/Title");
    EXPECT_EQ(Transforms::GetRelativePath(&top, &top), "");
    EXPECT_EQ(Transforms::GetRelativePath(&title, nullptr), "Root/Panel/Title");
    // Doubled, leading and closing slashes are skipped, and a blank path leads to the start
    // itself.
    for (const char* path : {"Panel/Title", "/Panel//Title/"})
        EXPECT_EQ(Transforms::GetChildByRelativePath(&top, path), &title) << path;
    EXPECT_EQ(Transforms::GetChildByRelativePath(&top, " "), &top);
    // One missing step ends the search; the Title one level higher is not taken instead.
    EXPECT_FALSE(Transforms::GetChildByRelativePath(&top, "Panel/Text/Title"));
    EXPECT_EQ(Transforms::GetChildByName(top, "Title"), &title);
    EXPECT_EQ(Transforms::GetChildByNameStartingWith(top, "Ti"), &title);
    EXPECT_THAT(Transforms::GetChildrenByName(top, "Panel"), ElementsAre(&child->GetTransform()));

    // Cloned before any marker is added, so the components of the copy are exactly those given
    // below.
    const Ref<SceneObject> mirror = Clone(*root);
    const Ref<Marker> original = grandchild->AddComponent<Marker>();
    const Ref<SceneObject> counterpart = &Transforms::GetChildByName(mirror->GetTransform(), "Title")->GetSceneObject();
    // Added first on purpose: a search by base type could stop at it, but the match has to be the
    // component of the same type as the original.
    counterpart->AddComponent<SpecialMarker>();
    const Ref<Marker> wanted = counterpart->AddComponent<Marker>();
    EXPECT_EQ(Transforms::FindMatchingComponent(&top, original, &mirror->GetTransform()), wanted);
}

TEST_F(Extensions, ChildrenMoveInTheirOrder) {
    const Ref<SceneObject> from = SceneObject::Create("From");
    const Ref<SceneObject> to = SceneObject::Create("To");
    for (const char* name : {"a", "b", "c"})
        Objects::AddChild(from, name);
    // The filter decides who moves: "b" stays behind, and the others arrive in their old order.
    Transforms::MoveAllChildrenTo(from->GetTransform(), to->GetTransform(),
                                  [](Transform& child) { return child.Name() != "b"; });
    std::string names;
    for (SceneObject& child : Objects::Loop(*to))
        names += child.Name();
    EXPECT_EQ(names, "ac");
    Transforms::DeleteAllChildren(from->GetTransform());
    // Deleted children still hang on the parent until a frame has passed.
    Step();
    EXPECT_EQ(from->GetTransform().ChildCount(), 0);
}

TEST_F(Extensions, ScreenRowsCountFromTheTop) {
    // Fixes the height at 800, so the middle row is 400 in the checks below.
    Screen::SetResolution(400, 800, false);
    const Ref<Camera> camera = SceneObject::Create("Camera")->AddComponent<Camera>();
    const Vector3 ahead{0, 1, 10};
    const Vector3 place = Cameras::WorldToNScreen(*camera, ahead);
    // The point lies above the camera's axis, and rows counted from the top grow downwards, so it
    // lands below 400.
    EXPECT_LT(place.y, 400);
    const Vector3 back = Cameras::NScreenToScreenPoint(place.x, place.y);
    // Going there and back ends one pixel lower than the camera's own result.
    EXPECT_NEAR(back.y, camera->WorldToScreenPoint(ahead).y - 1, 0.001f);
    EXPECT_EQ(Cameras::WorldToNScreenWorld(*camera, {0, 0, 10}), Vector3::Zero);
    const Ray ray = Cameras::NScreenPointToRay(*camera, 200, 0);
    // Row 0 is the top edge, so the ray through it must point upwards.
    EXPECT_GT(ray.direction.y, 0);

    EXPECT_TRUE(Cameras::IsWorldPointInsideViewport(camera, ahead));
    // Lies on the camera's axis but behind it, which does not count as inside.
    EXPECT_FALSE(Cameras::IsWorldPointInsideViewport(camera, {0, 0, -10}));
    EXPECT_TRUE(Cameras::IsCameraWorking(camera));
    camera->GetSceneObject().SetActive(false);
    EXPECT_FALSE(Cameras::IsCameraWorking(camera));
    EXPECT_FALSE(Cameras::IsCameraWorking(nullptr));
}

TEST_F(Extensions, MaterialsFadeByWhatTheyHave) {
    // The shaders differ only in their values: both _Alpha and _Color, _Color alone, or neither.
    // That gives one material for each way of fading.
    const std::string programs = "[vertex]\nvoid main() {}\n[fragment]\nvoid main() {}\n";
    Shader withBoth("Both", "value _Alpha 1\nvalue _Color 1 1 1 1\n" + programs);
    Shader withColor("Colour", "value _Color 1 1 1 1\n" + programs);
    Shader without("Solid", programs);
    Material byAlpha(&withBoth);
    Material byColor(&withColor);
    Material solid(&without);
    byColor.SetColor("_Color", {0.1f, 0.2f, 0.3f, 1});
    for (Material* material : {&byAlpha, &byColor, &solid})
        MaterialExtensions::SetAlpha(*material, 0.5f);
    EXPECT_EQ(byAlpha.GetFloat("_Alpha"), 0.5f);
    // Where _Alpha exists it alone is changed; the colour keeps its own alpha, or the fading would
    // count twice in a shader using both.
    EXPECT_EQ(byAlpha.GetColor("_Color").a, 1);
    const Color color = byColor.GetColor("_Color");
    // Only the alpha of the colour is replaced; the other parts stay. The solid material has
    // nothing to set, and the call must simply pass over it.
    EXPECT_EQ(color.b, 0.3f);
    EXPECT_EQ(color.a, 0.5f);
    solid.EnableKeyword("A");
    MaterialExtensions::DisableAllKeywords(solid);
    EXPECT_TRUE(solid.Keywords().empty());
}

TEST_F(Extensions, FontsTellAllWhoShowThem) {
    static int told = 0;
    Font font("Test", {{{.file = "assets/fonts/text.ttf"}}});
    Font other("Other", {{{.file = "assets/fonts/text.ttf"}}});
    // Kept in a variable because unsubscribing has to name the same callback.
    const Callback<void()> count = [] { ++told; };
    // Subscribed first, so its exception comes before the counting callback's turn and must not
    // keep that from being told.
    EngineFontExtensions::SubscribeOnTextureRebuild(&font, [] { throw Exception("broken"); });
    EngineFontExtensions::SubscribeOnTextureRebuild(&font, count);
    // Subscribing the same callback again has no effect: it is told once, and one removal is
    // enough. Telling the other font does not reach it either.
    EngineFontExtensions::SubscribeOnTextureRebuild(&font, count);
    Font::TextureRebuilt().Tell(other);
    Font::TextureRebuilt().Tell(font);
    EXPECT_EQ(told, 1);
    EngineFontExtensions::UnsubscribeFromTextureRebuild(&font, count);
    Font::TextureRebuilt().Tell(font);
    EXPECT_EQ(told, 1);
    EXPECT_THROW(EngineFontExtensions::SubscribeOnTextureRebuild(nullptr, count), ArgumentNullException);
    EXPECT_THROW(EngineFontExtensions::SubscribeOnTextureRebuild(&font, nullptr), ArgumentNullException);
}

TEST_F(Extensions, TextsGetTheLargestSizeThatFits) {
    Font font("Test", {{{.file = "assets/fonts/text.ttf"}}});
    const TextStyle style{&font};
    // Measures the text directly, to check the found size independently of the search.
    const auto widthAt = [&](int size) {
        return TextStyleExtensions::WidthOf({&font, size}, "Free kick");
    };
    const float width = float(widthAt(30));
    // The size found is not compared with 30, since neighbouring sizes may share a width. It must
    // fit while the next larger one does not, which is what makes it the largest.
    const int size = TextStyleExtensions::FindAppropriateFontSizeForWidth(style, width, "Free kick", 0, 10, 80);
    EXPECT_LE(widthAt(size), width);
    EXPECT_GT(widthAt(size + 1), width);
    // The limits win over the width: 10 is returned even though the text is too wide at that size,
    // and 80 although more would fit.
    EXPECT_EQ(TextStyleExtensions::FindAppropriateFontSizeForWidth(style, 5, "Free kick", 0, 10, 80), 10);
    EXPECT_EQ(TextStyleExtensions::FindAppropriateFontSizeForWidth(style, 5000, "Free kick", 0, 10, 80), 80);
    // The widest text decides, so adding the shorter "Free" does not change the result.
    EXPECT_EQ(TextStyleExtensions::FindFontSizeForStrings(style, width, {"Free", "Free kick"}, 0, 10, 80), size);
    EXPECT_EQ(TextStyleExtensions::FindFontSizeForStrings(style, width, {}, 0, 10, 80), 0);
    EXPECT_TRUE(log.Contains("No strings passed to the method"));
}

using Geometry = EngineTest;

// Every normal points away from the middle, and every triangle's front, too.
void ExpectOutwards(const Mesh& mesh, const Vector3& middle, float sign = 1) {
    // Three indices in a row form one triangle.
    for (std::size_t i = 0; i < mesh.Indices().size(); i += 3) {
        const auto corner = [&](std::size_t k) { return mesh.Positions()[std::size_t(mesh.Indices()[i + k])]; };
        // The direction follows from the order of the corners, so a wrong order shows here even if
        // the stored normals are right. A sign of -1 demands that the triangles face inwards.
        const Vector3 normal = Cross(corner(1) - corner(0), corner(2) - corner(0));
        EXPECT_GT(Dot(normal, corner(0) - middle) * sign, 0) << i;
        // Independent of the sign: the stored normal of the first corner must agree with the side
        // the corners give.
        EXPECT_GT(Dot(normal, mesh.Normals()[std::size_t(mesh.Indices()[i])]), 0) << i;
    }
}

TEST_F(Geometry, QuadsAndBoxes) {
    const Ref<Mesh> quad = ProceduralGeometry::GenerateQuad();
    EXPECT_EQ(quad->GetBounds().Size(), (Vector3{1, 1, 0}));
    EXPECT_THAT(quad->Normals(), testing::Each(Vector3::Back));

    const Ref<Mesh> box = ProceduralGeometry::GenerateBox(2, 4, 6);
    EXPECT_EQ(box->GetBounds().Max(), (Vector3{1, 2, 3}));
    // Six faces with four corners each; corners are not shared because each face needs its own
    // normals. Two triangles per face give the 36 indices.
    EXPECT_EQ(box->VertexCount(), 24);
    EXPECT_EQ(box->Indices().size(), 36u);
    ExpectOutwards(*box, Vector3::Zero);
}

TEST_F(Geometry, Cones) {
    const Ref<Mesh> cone = ProceduralGeometry::GenerateCone(false, 4, 1, 1, 2, 3);
    // Four sides need five columns of two vertices, because the first column is repeated where the
    // texture closes. The indices are 4 sides by 2 triangles by 3.
    EXPECT_EQ(cone->VertexCount(), 10);
    EXPECT_EQ(cone->Indices().size(), 24u);
    // Vertices 8 and 0 share a place but not a texture coordinate: the last column ends at u = 1.
    EXPECT_EQ(cone->Positions()[8], cone->Positions()[0]);
    EXPECT_EQ(cone->UV1()[8], (Vector2{1, 1}));
    // Vertices alternate between the upper and the lower ring; this is the first on the lower one,
    // with radius 2 and 3 below the top.
    EXPECT_EQ(cone->Positions()[1], (Vector3{2, -3, 0}));
    EXPECT_EQ(cone->Tangents().size(), 10u);

    const Ref<Mesh> reversed = ProceduralGeometry::GenerateCone(true, 4, 1, 1, 2, 3);
    EXPECT_EQ(reversed->Normals()[0], -cone->Normals()[0]);
    // Reads from the first vertex which way the plain cone faces instead of fixing it. The
    // reversed one then has to face the other way.
    const float side = Dot(cone->Normals()[0], Vector3::Right) > 0 ? 1 : -1;
    // The point halfway down the cone's height of 3, so it lies inside between the two rings.
    ExpectOutwards(*cone, {0, -1.5f, 0}, side);
    ExpectOutwards(*reversed, {0, -1.5f, 0}, -side);
}

TEST_F(Geometry, TangentsFollowTheTexture) {
    const Ref<Mesh> quad = ProceduralGeometry::GenerateQuad();
    ProceduralGeometry::CalculateMeshTangents(*quad);
    // Only kept for comparison: what matters is that it flips below.
    const float side = quad->Tangents()[0].w;
    EXPECT_EQ(quad->Tangents()[0].x, 1);
    // Swaps left and right in the texture. The tangent follows u and turns to -1, and w changes
    // sign with it because the normal and the direction of v stay the same.
    const std::vector<Vector2> mirrored = {{1, 0}, {0, 0}, {1, 1}, {0, 1}};
    quad->SetUV1(mirrored);
    ProceduralGeometry::CalculateMeshTangents(*quad);
    EXPECT_EQ(quad->Tangents()[0].x, -1);
    EXPECT_EQ(quad->Tangents()[0].w, -side);

    const Ref<Mesh> moved = MeshExtensions::TransformMeshVertices(*quad, Matrix4x4::Translate({1, 0, 0}));
    EXPECT_EQ(moved->GetBounds().center, Vector3::Right);
    // Moving shifts the positions and the bounds, but a direction such as the tangent must stay
    // the same.
    EXPECT_EQ(moved->Tangents()[0].x, -1);
    EXPECT_EQ(MeshExtensions::MakeCopy(*quad)->UV1()[0], (Vector2{1, 0}));
}

} // namespace
