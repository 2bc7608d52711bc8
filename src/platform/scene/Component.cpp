#include "platform/scene/Component.h"

#include "platform/base/Reflect.h"
#include "platform/scene/ComponentCalls.h"
#include "platform/scene/RoutineRunner.h"
#include "platform/scene/SceneObject.h"

DESCRIBE(Component) {
    type.Property<&Component::IsEnabled, &Component::SetEnabled>("Enabled");
}

namespace {

const TypeRegistration registration = RegistrationOf<Component>();

} // namespace

Transform& Component::GetTransform() const {
    return sceneObject->GetTransform();
}

const std::string& Component::Name() const {
    return sceneObject ? sceneObject->Name() : Object::Name();
}

void Component::SetName(std::string value) {
    sceneObject->SetName(std::move(value));
}

void Component::SetEnabled(bool value) {
    if (enabled == value)
        return;
    enabled = value;
    if (life != Life::Asleep)
        ComponentCalls::Refresh(*this);
}

bool Component::IsEnabledAndActive() const {
    return enabled && sceneObject && sceneObject->IsActiveInHierarchy();
}

RoutineHandle Component::StartRoutine(Routine routine) {
    return RoutineRunner::Start(*this, std::move(routine));
}

void Component::StopRoutine(const RoutineHandle& routine) {
    routine.Stop();
}

void Component::StopAllRoutines() {
    RoutineRunner::StopAll(*this);
}
