#include "DrawingTest.h"

#include "platform/animation/Animator.h"
#include "platform/assets/Model.h"
#include "platform/render/QualitySettings.h"
#include "platform/render/SkinnedMeshRenderer.h"

class PictureTest : public DrawingTest {
protected:
    static Ref<Texture> LoadTexture(const std::string& name, TextureWrap wrap = TextureWrap::Clamp) {
        return MakeObject<Texture>(Image::Load("assets/textures/match/" + name), TextureOptions{wrap});
    }

    static Ref<Camera> AddCameraAt(const Vector3& place, const Vector3& target) {
        const Ref<Camera> camera = AddCamera();
        camera->SetOrthographic(false);
        camera->SetFieldOfView(40);
        camera->SetBackgroundColor({0.3f, 0.35f, 0.5f});
        camera->GetTransform().SetPosition(place);
        camera->GetTransform().LookAt(target);
        return camera;
    }

    static void AddPitch() {
        const Ref<Material> grass = MakeMaterial("World/Grass");
        grass->SetMainTexture(MakeObject<Texture>(Image(1, 1, {80, 150, 50, 255})));
        grass->SetTexture("_DetailTex", MakeObject<Texture>(Image(1, 1, {128, 128, 128, 255})));
        const Ref<MeshRenderer> pitch = AddMesh(MakeQuad(10), grass);
        pitch->GetTransform().SetEulerAngles({90, 0, 0});
    }

    // What stands in the main light's way throws its shadow on the pitch.
    void AddShadows(const Ref<Camera>& camera) {
        const Ref<SceneObject> object = SceneObject::Create("Light");
        object->SetActive(false);
        object->GetTransform().SetPosition(Vector3{-0.28f, 0.80f, -0.53f} * 10);
        object->GetTransform().LookAt(Vector3::Zero);
        light = object->AddComponent<Camera>();
        light->SetOrthographic(true);
        light->SetOrthographicSize(3);
        light->SetFarClipPlane(20);
        light->SetClear(CameraClear::Color);
        light->SetBackgroundColor(Color::White);
        light->SetTargetTexture(MakeObject<RenderTexture>(256, 256, 24));
        camera->WillDraw().Add(Bind(light.Get(), [this] {
            Shader::SetGlobalTexture("_ShadowMap", light->TargetTexture());
            Shader::SetGlobalMatrix("_World2ShadowCamera", light->Projection() * light->WorldToCamera());
            light->RenderWithShader(*Shader::Find("World/Shadow Caster"), "RenderType");
        }));
    }

    static void AddLayer(const Color& color, float x, int order) {
        const Ref<Mesh> mesh = MakeQuad(0.5f);
        mesh->SetColors(std::vector<Color>(4, color));
        AddMesh(mesh, MakeMaterial("Kavrin/GUI/Unified"), {x, 0.6f, -2})->SetSortingOrder(order);
    }

    Ref<Camera> light;
};

TEST_F(PictureTest, LitBallWithAShadowBehindTwoSeeThroughLayers) {
    // The upper layer is made first, and nothing but the order tells which one it is.
    AddLayer({1, 0.8f, 0, 0.5f}, 0.25f, 3151);
    AddLayer({0.1f, 0.1f, 1, 0.5f}, -0.25f, 3150);

    const std::unique_ptr<Model> model = Model::Load("assets/models/ball.glb");
    const Ref<Material> surface = MakeMaterial("World/Lit");
    surface->SetFloat("_Gloss", 0.22f);
    surface->SetColor("_Color", {0.9f, 0.3f, 0.2f});
    const Ref<MeshRenderer> ball = AddMesh(Ref<Mesh>(model->FindPart("Ball")->mesh.get()), surface, {0, 0.6f, 0});
    ball->GetTransform().SetLocalScale(Vector3::One * 5);
    AddPitch();
    const Ref<Camera> camera = AddCameraAt({0, 2.2f, -5}, {0, 0.5f, 0});
    AddShadows(camera);

    ExpectPicture(Draw(), "ball_behind_layers");

    QualitySettings::Current().shadows = ShadowQuality::Disabled;
    QualitySettings::Current().antiAliasing = 0;
    Draw(); // Changed settings show from the next frame on.
    ExpectPicture(Draw(), "ball_without_shadow");
}

TEST_F(PictureTest, KeeperInTheMiddleOfADive) {
    const std::unique_ptr<Model> model = Model::Load("assets/models/footballer.glb");
    const Ref<AnimatorController> controller = MakeObject<AnimatorController>();
    controller->model = Ref<Model>(model.get());
    controller->states = {{.name = "divingHighLeft"}};

    const Ref<SceneObject> keeper = SceneObject::Create("Keeper");
    keeper->GetTransform().SetEulerAngles({0, 180, 0});
    const Ref<Animator> animator = keeper->AddComponent<Animator>();
    animator->SetController(controller);
    animator->SetSpeed(0);
    const Ref<SceneObject> body = SceneObject::Create("Body", &keeper->GetTransform());
    const Ref<SkinnedMeshRenderer> renderer = body->AddComponent<SkinnedMeshRenderer>();
    const Model::Part& part = *model->FindPart("keeper");
    renderer->SetSharedMesh(Ref<Mesh>(part.mesh.get()));
    const std::map<std::string, std::string> pictures = {
        {"kit_keeper", "kit_keeper_easy.png"}, {"skin", "skin_light.png"}, {"hair", "hair.png"}};
    for (std::size_t slot = 0; slot < part.materials.size(); ++slot) {
        const Ref<Material> material = MakeMaterial("World/Lit");
        material->SetMainTexture(LoadTexture(pictures.at(part.materials[slot])));
        renderer->SetSharedMaterial(material, int(slot));
    }
    AddPitch();
    AddShadows(AddCameraAt({1, 1.6f, -6}, {1, 1, 0}));

    FrameLoop::RunFrame();
    animator->Play("divingHighLeft", 0.25f);
    ExpectPicture(Draw(), "keeper_in_a_dive");
}
