/*
 * Scales and places the top group so that it covers the screen, and keeps an ordered list of the
 * roots that are switched on. Enabling and disabling add and remove a root there, together with
 * its subscription to screen size changes. Where scale and position are both updated, the scale
 * goes first, because Reposition multiplies by it.
 */
#include "ui/components/NRoot.h"

#include "engine/components/KeepAcrossScenes.h"
#include "engine/extensions/SceneObjectExtensions.h"
#include "ui/input/CameraEventManager.h"
#include "ui/screen/CameraBookkeeper.h"
#include "ui/screen/DisplayChangeMonitor.h"

using Kavrin::Util::BaseLib::OrderedList;
using Kavrin::Util::EngineLib::KeepAcrossScenes;
namespace SceneObjectExtensions = Kavrin::Util::EngineLib::SceneObjectExtensions;

DESCRIBE(NRoot) {
    type.Base<NGroup>().PrivateField("dontDestroyOnSceneChange", &NRoot::dontDestroyOnSceneChange);
}

const NLogger NRoot::Logger("NRoot");

OrderedList<Ref<NGroup>>& NRoot::Instances() {
    // Created at the first call and never destroyed, so a root that is disabled while the program
    // ends still finds the list.
    static auto& instances = *new OrderedList<Ref<NGroup>>(&NGroup::CompareGroupsByPanelDepths);
    return instances;
}

void NRoot::SetParent(const Ref<NGroup>&) {
    Logger.FatalError("Cannot set parent of NRoot", this);
}

void NRoot::CreateContent() {
    NGroup::CreateContent();
    SetHasPanelAddon(true);
}

void NRoot::OnAwake() {
    NGroup::OnAwake();
    KeepOrLetGo();
}

void NRoot::OnStart() {
    NGroup::OnStart();
    CameraBookkeeper::RequestCamera(Layer());
    UpdateLocalScale();
    ForceScreenChange();
}

void NRoot::HandleEnable() {
    Instances().Add(this);
    DisplayChangeMonitor::Instance().OnScreenSizeChange += Bind<&NRoot::OnScreenSizeChange>(this);
}

void NRoot::HandleDisable() {
    // Mirrors HandleEnable: a root left in the list would still be held by its Ref and count as
    // switched on.
    Instances().Remove(this);
    DisplayChangeMonitor::Instance().OnScreenSizeChange -= Bind<&NRoot::OnScreenSizeChange>(this);
}

void NRoot::HandleUpdate() {
    UpdateLocalScale();
    Reposition();
}

void NRoot::SetDontDestroyOnSceneChange(bool value) {
    if (value == dontDestroyOnSceneChange)
        return;
    dontDestroyOnSceneChange = value;
    KeepOrLetGo();
}

void NRoot::KeepOrLetGo() {
    if (dontDestroyOnSceneChange)
        SceneObjectExtensions::AddComponentIfDoesntExist<KeepAcrossScenes>(GetSceneObject());
    else
        SceneObjectExtensions::RemoveComponents<KeepAcrossScenes>(&GetSceneObject());
}

float NRoot::CalculatedWidth() const {
    return float(DisplayChangeMonitor::ScreenWidth());
}

float NRoot::CalculatedHeight() const {
    return float(DisplayChangeMonitor::ScreenHeight());
}

// The interface's cameras see a world that is 2 high.
void NRoot::UpdateLocalScale() {
    // A height of 1080 with a layout scale of 1 gives 2 / 1080, about 0.00185, so 1080 units fill
    // the 2 of the world. The lower bound of 2 keeps a height of 0 from dividing by zero.
    const float scale = 2 / float(std::max(2, DisplayChangeMonitor::ScreenHeight())) * LayoutScale();
    const Vector3& current = GetTransform().LocalScale();
    // This runs on each update. The same inputs give exactly the same float, so an exact
    // comparison is enough to skip the writes.
    if (current.x == scale && current.y == scale && current.z == scale)
        return;
    GetTransform().SetLocalScale(Vector3::One * scale);
    if (const Ref<CameraEventManager>& manager = GetCameraEventManager())
        manager->GetTransform().SetLocalScale(Vector3::One * scale);
}

// The scale on its object is never that of the layout alone.
void NRoot::OnLayoutScaleChanged() {
    UpdateLocalScale();
    Reposition();
    Resize();
}

void NRoot::Reposition() {
    const Vector3& scale = GetTransform().LocalScale();
    // Puts the upper left corner half a screen away from the centre. At 1920 x 1080 and layout
    // scale 1 that is -960 * 2 / 1080 = -1.78 and -1. A layout scale of 2 halves the first factor
    // and doubles scale, so the place stays the same.
    MoveTo(-CalculatedWidth() / LayoutScale() / 2 * scale.x, -CalculatedHeight() / LayoutScale() / 2 * scale.y);
}

void NRoot::ForceScreenChange() {
    Reposition();
    ResizeThatIgnoresApproximatelyChecks(CalculatedWidth(), CalculatedHeight());
}

Ref<NRoot> NRootCreator::CreateNRoot(int layer, const std::string& name) {
    const Ref<NRoot> root = Kavrin::Util::EngineLib::BehaviourProxy::CreateRootSceneObject<NRoot>(name);
    // OnStart requests a camera for this layer.
    root->GetSceneObject().SetLayer(layer);
    return root;
}
