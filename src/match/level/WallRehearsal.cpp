#include "match/level/WallRehearsal.h"

#include "platform/physics/Collider.h"
#include "platform/render/Camera.h"
#include "platform/render/Screen.h"
#include "platform/scene/SceneObject.h"

namespace {

constexpr int Men = 6;
constexpr float BelowThePitch = -200;

} // namespace

DESCRIBE(WallRehearsal) { type.Base<Component>().PrivateField("wallPlayer", &WallRehearsal::wallPlayer); }

void WallRehearsal::HandleStart() {
    if (!Screen::IsOpen())
        return;
    const Ref<SceneObject> object = SceneObject::Create("WallRehearsal");
    const Ref<Camera> camera = object->AddComponent<Camera>();
    camera->SetEnabled(false);
    camera->GetTransform().SetPosition({0, BelowThePitch + 1, -8});
    camera->SetClear(CameraClear::Color);
    camera->SetTargetTexture(MakeObject<RenderTexture>(16, 16, 16));
    for (int i = 0; i < Men; ++i) {
        const Ref<WallPlayerController> man = CloneComponent(*wallPlayer);
        man->GetTransform().SetParent(&object->GetTransform());
        man->GetTransform().SetPosition({float(i) - Men / 2, BelowThePitch, 0});
        for (const Ref<Collider>& collider : man->GetSceneObject().GetComponentsInChildren<Collider>())
            collider->SetEnabled(false);
    }
    camera->Render();
    camera->SetTargetTexture(nullptr);
    Destroy(&*object);
}
