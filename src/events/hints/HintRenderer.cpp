#include "events/hints/HintRenderer.h"

#include "engine/audio/AudioSystem.h"
#include "settings/gui/GuiAudioSettingsZU.h"
#include "ui/components/NComponentPositioningHelper.h"
#include "ui/input/CameraEventManager.h"

using Strategy = HintController::CloseStrategy;

DESCRIBE(HintRenderer) { type.Base<NRenderer>().PrivateField("closeStrategy", &HintRenderer::closeStrategy); }

void HintRenderer::OnStart() {
    NRenderer::OnStart();
    const Ref<IEventDispatcher> all(GetCameraEventManager());
    SafeSubscribe(all, MouseEvents::OnClick, Bind<&HintRenderer::OnClick>(this));
    SafeSubscribe(all, MouseEvents::OnDragStart, Bind<&HintRenderer::OnDragStarted>(this));
}

void HintRenderer::OnClick(EventArgs& args) {
    if (closeStrategy == Strategy::OnDisablerClicked)
        args.Consume();
    if (closeStrategy != Strategy::Custom)
        Close();
}

void HintRenderer::OnDragStarted() {
    if (closeStrategy == Strategy::AnyClickOrDrag)
        Close();
}

void HintRenderer::SetCloseStrategy(Strategy value) {
    if (std::exchange(closeStrategy, value) != value)
        HintController::Instance().RefreshBackgroundDisabler();
}

void HintRenderer::Close() {
    if (std::exchange(isClosed, true))
        return;
    HintController::Instance().Close(this);
    FireSoundOnClose();
    OnClose();
}

void HintRenderer::CloseAfter(float duration) {
    if (duration > 0)
        InvokeAfterSeconds(duration, Bind<&HintRenderer::Close>(this));
}

void HintRenderer::MoveToPosition(const Vector2& anchorPoint) {
    lastAnchorPoint = anchorPoint;
    MoveTo(anchorPoint - GetHintAnchorPoint());
}

Vector2 HintRenderer::GetHintAnchorPoint() const {
    return NComponentPositioningHelper::GetAnchorPoint(*this, NComponentPosition::Center);
}

void HintRenderer::FireSoundOnClose() { Kavrin::Audio::AudioSystem::PostEvent(GuiAudioSettingsZU::PopupInfoDismissOrTimeout); }

void HintRenderer::OnClose() {
    if (OnCloseAction)
        OnCloseAction();
    Dispose();
}

void HintRenderer::Dispose() {
    if (!IsDestroyed())
        Destroy(&GetSceneObject());
}
