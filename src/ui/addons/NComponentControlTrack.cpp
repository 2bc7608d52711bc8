#include "ui/addons/NComponentControlTrack.h"

#include "core/math/MathUtil.h"
#include "engine/audio/Blender.h"
#include "ui/addons/PanelAddon.h"
#include "ui/components/NGroup.h"

using Kavrin::Audio::Blender;
using Kavrin::Audio::Blender2;
using Kavrin::Audio::Blender3;
using Kavrin::Audio::Blender4;
namespace MathUtil = Kavrin::Util::BaseLib::MathUtil;

DESCRIBE(NComponentControlBehaviour) {
    using Behaviour = NComponentControlBehaviour;
    type.Field("Target", &Behaviour::Target)
        FIELDS(Behaviour, Alpha, UniformScale, ScaleX, ScaleY, OffsetX, OffsetY, RotateX, RotateY, RotateZ,
               CenterXOffset, CenterYOffset, SizeX, SizeY);
}

DESCRIBE(NComponentControlClip) {
    type.Base<TimelineClip>().PrivateField("template", &NComponentControlClip::behaviour);
}

DESCRIBE(NComponentControlTrack) { type.Base<TimelineTrack>(); }

Playable& NComponentControlClip::CreatePlayable(PlayableGraph& graph, SceneObject&) { return graph.Create(behaviour); }

Playable& NComponentControlTrack::CreateTrackMixer(PlayableGraph& graph, SceneObject&, int inputCount) {
    return graph.Create(NComponentControlMixerBehaviour(), inputCount);
}

void NComponentControlMixerBehaviour::ProcessFrame(Playable& playable, const Ref<SceneObject>& bound) {
    trackBinding = bound ? bound->GetComponent<NComponent>() : nullptr;
    if (!trackBinding)
        return;
    if (!std::exchange(firstFrameHappened, true))
        TakeSnapshot();
    Blend(playable);
    MoveClipping();
    trackBinding->SetLocalPivotPosition(StartSnapshot.LocalPivotPosition, 0.5f, 0.5f);
    trackBinding->MoveBy(curOffset);
}

void NComponentControlMixerBehaviour::TakeSnapshot() {
    const Transform& transform = trackBinding->GetTransform();
    const Ref<PanelAddon> panel = trackBinding->PanelThatDrawsMe();
    hasPanel = panel && &panel->GetSceneObject() == &trackBinding->GetSceneObject();
    StartSnapshot = {.Alpha = trackBinding->Alpha(),
                     .LocalPivotPosition = trackBinding->LocalPivotPosition(0.5f, 0.5f),
                     .Scale = transform.LocalScale(),
                     .Rotation = transform.LocalRotation(),
                     .panelClipping = hasPanel ? panel->ClippingSize() : Vector4()};
}

void NComponentControlMixerBehaviour::Blend(const Playable& playable) {
    Blender alpha;
    Blender2 scale;
    Blender2 offset;
    Blender3 rotation;
    Blender4 clipping;
    float sum = 0;
    for (int i = 0; i < playable.InputCount(); ++i) {
        const float weight = playable.InputWeight(i);
        if (MathUtil::Approximately(weight, 0))
            continue;
        const Playable& input = playable.Input(i);
        const auto& clip = input.Behaviour<NComponentControlBehaviour>();
        const float time = input.Time() / input.Duration();
        alpha.Evaluate(clip.Alpha, weight, time);
        scale.Evaluate(clip.ScaleX, clip.UniformScale ? clip.ScaleX : clip.ScaleY, weight, time);
        offset.Evaluate(clip.OffsetX, clip.OffsetY, weight, time);
        rotation.Evaluate(clip.RotateX, clip.RotateY, clip.RotateZ, weight, time);
        clipping.Evaluate(clip.CenterXOffset, clip.CenterYOffset, clip.SizeX, clip.SizeY, weight, time);
        sum += weight;
    }
    if (MathUtil::Approximately(sum, 0))
        return;

    const auto apply = [](const Blender& blender, float& value) {
        if (blender.ShouldBlend())
            value = blender.Blend();
    };
    Transform& transform = trackBinding->GetTransform();
    if (scale.ShouldBlend()) {
        Vector3 size = transform.LocalScale();
        apply(scale.x, size.x);
        apply(scale.y, size.y);
        transform.SetLocalScale(size);
    }
    if (rotation.ShouldBlend()) {
        transform.SetLocalRotation(Quaternion::Identity);
        const Vector3 axes[] = {transform.Right(), transform.Up(), transform.Forward()};
        const Blender* const angles[] = {&rotation.x, &rotation.y, &rotation.z};
        for (int i = 0; i < 3; ++i)
            if (angles[i]->ShouldBlend())
                transform.RotateAround(transform.Position(), axes[i], angles[i]->Blend());
    }
    apply(offset.x, curOffset.x);
    apply(offset.y, curOffset.y);
    if (alpha.ShouldBlend())
        trackBinding->SetAlpha(alpha.Blend());
    if (hasPanel) {
        apply(clipping.x, clippingOffset.x);
        apply(clipping.y, clippingOffset.y);
    }
}

void NComponentControlMixerBehaviour::MoveClipping() const {
    const Ref<PanelAddon> panel = trackBinding->PanelThatDrawsMe();
    if (!panel)
        return;
    if (panel->ShouldClippingMatchComponentsSize())
        panel->ResizeClippingToMatchComponentSize();
    // Others' panels keep their place.
    if (!hasPanel || clippingOffset == Vector2())
        return;
    Vector4 clipping = panel->ClippingSize();
    clipping.x += clippingOffset.x;
    clipping.y += clippingOffset.y;
    panel->SetClippingSize(clipping);
}

void NComponentControlMixerBehaviour::HandleGraphStop(Playable& playable) {
    PlayableBehaviour::HandleGraphStop(playable);
    if (!trackBinding)
        return;
    trackBinding->SetAlpha(StartSnapshot.Alpha);
    trackBinding->GetTransform().SetLocalRotation(StartSnapshot.Rotation);
    trackBinding->GetTransform().SetLocalScale(StartSnapshot.Scale);
    if (hasPanel)
        trackBinding->PanelThatDrawsMe()->SetClippingSize(StartSnapshot.panelClipping);
    trackBinding->SetLocalPivotPosition(StartSnapshot.LocalPivotPosition, 0.5f, 0.5f);
    if (const Ref<NGroup> parent = trackBinding->Parent())
        parent->ForceResize();
}
