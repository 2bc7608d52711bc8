#include "match/pitch/PitchDemonstration.h"

#include "platform/scene/SceneObject.h"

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
    swipe->Feed(frame++ / 60.0);
}

void PitchDemonstration::DealNext() {
    if (next++ >= shots.size())
        return;
    const RecordedShot& shot = shots[next - 1];
    pitch->Deal(shot.situation);
    swipe.emplace(shot.swipe);
    frame = 0;
}

void PitchDemonstration::FinishShot(const PitchController::Shot& shot) {
    if (IsOver())
        return;
    OnShotFinished.Dispatch(shots[next - 1], shot);
    DealNext();
}
