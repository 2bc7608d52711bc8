#include "match/pitch/PitchDemonstration.h"

#include "platform/scene/SceneObject.h"
#include "platform/scene/Time.h"

DESCRIBE(RecordedShots) { type.Base<DataAsset>().Field("shots", &RecordedShots::shots); }

void PitchDemonstration::Feed() {
    if (!pitch) {
        const Ref<SceneObject> match = SceneObject::Find("/Match");
        pitch = match ? match->GetComponent<PitchController>() : nullptr;
        if (pitch)
            pitch->OnShotFinished += Bind<&PitchDemonstration::FinishShot>(this);
    }
    if (!pitch || !pitch->IsPlaying() || IsOver())
        return;
    if (next == 0)
        DealNext();
    if (!swipe) {
        // The shot begins with a physics step: so it ends the same way whatever came before.
        const float remainder = Time::FixedRemainder();
        if (std::min(remainder, 1 - remainder) > 0.01f)
            return;
        const RecordedShot& shot = shots[next - 1];
        pitch->Deal(shot.situation);
        swipe.emplace(shot.swipe);
        frame = 0;
    }
    swipe->Feed(frame++ / 60.0);
}

void PitchDemonstration::DealNext() {
    if (next++ >= shots.size())
        return;
    pitch->Deal(shots[next - 1].situation);
    swipe.reset();
}

void PitchDemonstration::FinishShot(const PitchController::Shot& shot) {
    if (IsOver())
        return;
    OnShotFinished.Dispatch(shots[next - 1], shot);
    DealNext();
}
