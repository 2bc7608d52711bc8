#include "match/stadium/StandFlashes.h"

#include "platform/scene/SceneObject.h"
#include "platform/scene/Time.h"

DESCRIBE(StandFlashes) {
    type.Base<Component>()
        PRIVATE_FIELDS(StandFlashes, ball, crowd, flash, perSecond, perSecondOfShot);
}

void StandFlashes::HandleUpdate() {
    due += Time::Delta() * (ball->IsBallInAir() ? perSecondOfShot : perSecond) * random.Range(0.0f, 2.0f);
    for (; due >= 1; --due)
        Flash();
}

void StandFlashes::Flash() {
    const std::vector<Vector3>& seats = crowd->SharedMesh()->Positions();
    const Vector3 seat = seats[std::size_t(random.Range(0, int(seats.size())))];
    // In front of the people, or half of them hide the light.
    const Vector3 inFront{0, 0.6f, -0.9f};
    Transform& place = Clone(*flash, &GetTransform())->GetTransform();
    place.SetPosition(crowd->GetTransform().TransformPoint(seat) + inFront);
    place.SetLocalScale(Vector3::One * random.Range(0.7f, 1.2f));
}
