#include "squad/balls/BallMeshComponent.h"

#include "platform/render/Material.h"
#include "platform/render/Renderer.h"
#include "platform/scene/Time.h"
#include "settings/game/VisualSettings.h"
#include "squad/packs/PackOpeningPopup.h"
#include "ui/components/GuiUtil.h"

DESCRIBE(BallMeshComponent) {
    type.Base<NComponent6D>()
        .Field("BallRotationSpeed", &BallMeshComponent::BallRotationSpeed)
        PRIVATE_FIELDS(BallMeshComponent, ball3d, vfx);
}

Ref<BallMeshComponent> BallMeshComponent::AddToGroup(const Ref<NGroup>& parent, bool hasEffects) {
    const auto ball =
        GuiUtil::InstantiateNComponent(parent, "UITemplates/Torvane/Common/BallMeshComponent").As<BallMeshComponent>();
    if (ball->vfx)
        ball->vfx->SetActive(hasEffects);
    parent->ForceResize();
    return ball;
}

void BallMeshComponent::OnStart() {
    NComponent6D::OnStart();
    UpdateAlpha(GlobalAlpha());
    const Ref<IEventDispatcher> popups(&Popup::StaticEventDispatcher());
    SafeSubscribe(popups, Popup::PopupOpeningStarted, Bind<&BallMeshComponent::OnPopupOpening>(this));
    SafeSubscribe(popups, Popup::PopupClosingStarted, Bind<&BallMeshComponent::OnPopupClosing>(this));
    SafeSubscribe(popups, PackOpeningPopup::PackOpeningPopupClosing, Bind<&BallMeshComponent::ShowBall>(this));
}

static bool IsPackOpening(const NComponent::EventArgs& args) {
    const auto* const change = dynamic_cast<const Popup::PopupStateChangedArgs*>(&args);
    return change && change->Popup.As<PackOpeningPopup>();
}

void BallMeshComponent::OnPopupOpening(EventArgs& args) {
    if (IsPackOpening(args))
        ball3d->SetActive(false);
}

void BallMeshComponent::OnPopupClosing(EventArgs& args) {
    if (IsPackOpening(args))
        ShowBall();
}

void BallMeshComponent::SetBallType(BallType type, bool rotates) {
    if (rotates && !std::exchange(isRotating, true))
        StartRoutine(RotateBall());
    const std::vector<Ref<Material>>& materials = VisualSettings::I()->BallMaterials;
    if (const std::size_t number = std::size_t(type); number < materials.size()) {
        const Ref<Renderer> renderer = ball3d->GetComponent<Renderer>();
        renderer->SetSharedMaterial(materials[number]);
        renderer->OwnMaterial()->SetFloat("_SoftOutline", 1);
        UpdateAlpha(GlobalAlpha());
    }
}

Routine BallMeshComponent::RotateBall() {
    while (true) {
        Transform& ball = ball3d->GetTransform();
        ball.SetLocalRotation(Quaternion::AngleAxis(BallRotationSpeed * Time::Delta(), Vector3::Up) * ball.LocalRotation());
        co_yield nullptr;
    }
}
