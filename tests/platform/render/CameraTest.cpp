#include "DrawingTest.h"

#include "platform/render/Graphics.h"
#include "platform/render/inside/View.h"

TEST(Camera, PlacesOnTheScreenAndInTheWorld) {
    Screen::SetResolution(400, 800, false);
    const Ref<SceneObject> object = SceneObject::Create("Camera");
    const Ref<Camera> camera = object->AddComponent<Camera>();
    object->GetTransform().SetPosition({1, 2, 3});
    object->GetTransform().SetEulerAngles({0, 90, 0});
    object->GetTransform().SetLocalScale({0.01f, 0.01f, 0.01f}); // makes no difference

    for (const bool isOrthographic : {false, true}) {
        camera->SetOrthographic(isOrthographic);
        const Vector3 middle = camera->WorldToScreenPoint({11, 2, 3});
        EXPECT_LT(Distance(middle, {200, 400, 10}), 0.001f);
        EXPECT_GT(camera->WorldToScreenPoint({11, 3, 3}).y, 400) << "y grows upwards";
        EXPECT_LT(camera->WorldToScreenPoint({11, 2, 4}).x, 200) << "its left is along z";
        EXPECT_LT(camera->WorldToScreenPoint({-9, 2, 3}).z, 0) << "behind it";

        const Vector3 corner = camera->ScreenToWorldPoint({400, 800, 5});
        EXPECT_LT(Distance(camera->WorldToViewportPoint(corner), {1, 1, 5}), 0.001f);
        const Ray ray = camera->ScreenPointToRay({400, 800});
        const Vector3 way = corner - ray.origin;
        EXPECT_LT(Length(Cross(ray.direction, way)), 0.001f) << "the ray meets every point of the pixel";
        EXPECT_GT(Dot(ray.direction, way), 0);
    }
    // The plane at z = 0 spans -1 to 1 for the interface's camera.
    object->GetTransform().SetPosition({0, 0, -2.157f});
    object->GetTransform().SetEulerAngles({0, 0, 0});
    camera->SetOrthographic(false);
    camera->SetFieldOfView(2 * std::atan(1 / 2.157f) * RadiansToDegrees);
    EXPECT_LT(Distance(camera->WorldToViewportPoint({-0.5f, 1, 0}), {0, 1, 2.157f}), 0.001f);
}

// Keeps the cameras that were about to draw it.
class Watcher final : public Component {
    REFLECTED(Watcher);

public:
    std::vector<Ref<Camera>> cameras;

protected:
    void HandleWillBeDrawn() override { cameras.push_back(Camera::Current()); }
};
DESCRIBE(Watcher) { type.Base<Component>(); }

class CameraDrawingTest : public DrawingTest {};

TEST_F(CameraDrawingTest, TellsWhoIsAboutToBeDrawn) {
    const Ref<Camera> late = AddCamera();
    late->SetDepth(1);
    const Ref<Camera> early = AddCamera();
    const Ref<Camera> blind = AddCamera();
    blind->SetCullingMask(0);
    const Ref<Watcher> watcher =
        AddMesh(MakeQuad(), MakeMaterial("Effects/Picture"))->GetSceneObject().AddComponent<Watcher>();
    Draw();
    EXPECT_EQ(watcher->cameras, (std::vector<Ref<Camera>>{early, late}));
    EXPECT_FALSE(Camera::Current());
}

class RenderTextureTest : public DrawingTest {};

TEST_F(RenderTextureTest, KeepsWhatIsDrawnUntilItIsReleased) {
    const Ref<RenderTexture> target = MakeObject<RenderTexture>(8, 8, 0);
    EXPECT_FALSE(target->IsCreated());
    RenderTexture::SetActive(target.Get());
    Graphics::Clear(true, true, {0, 0, 1, 0.5f});

    // Into the lower left quarter, alpha included.
    Image source(2, 2, {255, 0, 0, 64});
    source.At(0, 1) = {0, 255, 0, 255};
    const Ref<Material> copying = MakeMaterial("Kavrin/GUI/AtlasingShader");
    copying->SetMainTexture(MakeObject<Texture>(source, TextureOptions{TextureWrap::Clamp, TextureFilter::Nearest}));
    Graphics::Draw(*MakeQuad(), Matrix4x4::TRS({-0.5f, -0.5f, 0}, Quaternion::Identity, {0.5f, 0.5f, 1}), *copying);
    RenderTexture::SetActive(nullptr);

    const Image image = target->ReadPixels();
    EXPECT_EQ(image.At(0, 0), (Color32{255, 0, 0, 64}));
    EXPECT_EQ(image.At(1, 3), (Color32{0, 255, 0, 255})) << "the picture's upper left corner";
    EXPECT_EQ(image.At(4, 4), (Color32{0, 0, 255, 128}));

    const Ref<RenderTexture> small = MakeObject<RenderTexture>(4, 4, 0);
    Graphics::Copy(*target, small.Get());
    EXPECT_EQ(small->ReadPixels().At(3, 3), (Color32{0, 0, 255, 128})) << "copied to another size";

    EXPECT_THROW(target->SetSize(4, 4), InvalidOperationException);
    target->Release();
    EXPECT_FALSE(target->IsCreated());
    target->SetSize(4, 4);
    EXPECT_EQ(target->ReadPixels().At(0, 0), (Color32{0, 0, 0, 0}));
}

TEST_F(RenderTextureTest, ShowsWhatACameraDrewOnceAndBlursIt) {
    const Ref<Camera> camera = AddCamera();
    camera->SetEnabled(false);
    AddMesh(MakeQuad(0.25f), MakeMaterial("Kavrin/GUI/Unified"));
    const Ref<RenderTexture> picture = MakeObject<RenderTexture>(64, 64, 16);
    camera->SetTargetTexture(picture);
    camera->Render();
    const Image sharp = picture->ReadPixels();
    ExpectColor(sharp.At(32, 32), Color::White);
    ExpectColor(sharp.At(14, 32), Color::Black);

    const Ref<Material> blur = MakeMaterial("Screenshot/KawaseBlur");
    const Ref<RenderTexture> other = MakeObject<RenderTexture>(64, 64, 0);
    for (const int distance : {0, 1, 2, 3}) {
        blur->SetVector("_TexelOffset", {1 / 64.0f, 1 / 64.0f, float(distance), 0});
        Graphics::Copy(distance % 2 ? *other : *picture, distance % 2 ? picture.Get() : other.Get(), *blur);
    }
    const Image soft = picture->ReadPixels();
    EXPECT_GT(soft.At(21, 32).r, 20) << "beside its edge";
    EXPECT_LT(soft.At(25, 32).r, 235) << "inside it";
    EXPECT_GT(soft.At(32, 32).r, 200) << "its middle";
}

// The frozen picture of a match hides what was shown before it, also at the edges of the crowd.
TEST_F(RenderTextureTest, SpectatorsAreNotSeenThrough) {
    const Ref<Camera> camera = AddCamera();
    camera->SetBackgroundColor(Color::Clear);
    const Ref<Material> crowd = MakeMaterial("World/Crowd");
    Image spectator(2, 1, {255, 255, 255, 255});
    spectator.At(0, 0).a = 0;
    crowd->SetMainTexture(MakeObject<Texture>(spectator));
    AddMesh(MakeQuad(), crowd);
    const Ref<RenderTexture> picture = MakeObject<RenderTexture>(64, 64, 16);
    camera->SetTargetTexture(picture);
    camera->Render();
    std::map<int, int> pixels;
    for (const Color32& pixel : picture->ReadPixels().pixels)
        ++pixels[pixel.a];
    EXPECT_GT(pixels[0], 1000);
    EXPECT_GT(pixels[255], 1000);
    EXPECT_EQ(pixels.size(), 2u);
}

// Whatever changes is seen at once; what doesn't costs nothing.
TEST_F(CameraDrawingTest, DrawsNoPictureTwice) {
    const Ref<Camera> camera = AddCamera();
    const Ref<Mesh> mesh = MakeQuad(0.5f);
    const Ref<Material> material = MakeMaterial("Effects/Picture");
    const Ref<Texture> texture = MakeObject<Texture>(Image(1, 1, {255, 0, 0, 255}));
    material->SetMainTexture(texture);
    const Ref<MeshRenderer> renderer = AddMesh(mesh, material);
    const auto isDrawn = [] {
        const unsigned before = View::Count();
        FrameLoop::RunFrame();
        return View::Count() != before;
    };
    EXPECT_TRUE(isDrawn());
    const std::pair<const char*, std::function<void()>> changes[] = {
        {"place", [&] { renderer->GetTransform().SetPosition({0.1f, 0, 0}); }},
        {"mesh", [&] { mesh->SetPositions(std::vector(MakeQuad(0.7f)->Positions())); }},
        {"material", [&] { material->SetColor(ShaderProperty("_Color"), {0, 1, 0, 1}); }},
        {"texture", [&] { texture->SetImage(Image(1, 1, {255, 255, 0, 255})); }},
        {"camera", [&] { camera->SetOrthographicSize(2); }},
        {"ground", [&] { camera->SetBackgroundColor(Color::White); }},
        {"drawn by hand", [] { Graphics::Clear(true, true, Color::Black); }},
        {"gone", [&] { renderer->SetEnabled(false); }},
    };
    for (const auto& [what, change] : changes) {
        EXPECT_FALSE(isDrawn()) << "before: " << what;
        change();
        EXPECT_TRUE(isDrawn()) << what;
    }
    camera->HasDrawn().Add(Bind([] {}));
    isDrawn();
    EXPECT_TRUE(isDrawn()) << "somebody draws along";
}
