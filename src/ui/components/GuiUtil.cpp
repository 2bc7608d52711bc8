#include "ui/components/GuiUtil.h"

#include "core/math/ColorUtil.h"
#include "engine/frame/MainThreadInvoker.h"
#include "engine/resources/NResources.h"
#include "platform/base/Culture.h"
#include "platform/base/Log.h"
#include "ui/addons/PanelAddon.h"
#include "ui/input/InputEventManager.h"
#include "ui/layout/NAbsoluteLayout.h"
#include "ui/popups/Popup.h"
#include "ui/popups/PopupManager.h"
#include "ui/render/core/UIWidget.h"

using Kavrin::Util::EngineLib::BehaviourProxy;
using Kavrin::Util::EngineLib::MainThreadInvoker;
using Kavrin::Util::EngineLib::NResources;

// A broken one has been logged.
template <class T>
static Ref<T> LoadTemplate(std::string_view path) {
    const Ref<T> found = NResources::Load<T>(path);
    if (!found && !NResources::IsValid(path))
        EngineLog::Error("There is no template \"" + std::string(path) + "\".");
    return found;
}

Ref<NComponent> GuiUtil::InstantiateNComponent(const Ref<NGroup>& parent, const Ref<NComponent>& original) {
    if (!original)
        return nullptr;
    const Ref<NComponent> copy =
        BehaviourProxy::Instantiate(*original, parent ? &parent->GetSceneObject() : nullptr);
    copy->ForceParentChange(parent);
    Transform& transform = copy->GetTransform();
    transform.SetLocalPosition(Vector3::Zero);
    transform.SetLocalRotation(Quaternion::Identity);
    transform.SetLocalScale(Vector3::One);
    copy->ResizeThatIgnoresApproximatelyChecks(copy->Width(), copy->Height());
    return copy;
}

Ref<NComponent> GuiUtil::InstantiateNComponent(const Ref<NGroup>& parent, std::string_view templatePath) {
    return InstantiateNComponent(parent, LoadTemplate<NComponent>(templatePath));
}

Ref<NGroup> GuiUtil::InstantiateNComponentWithWidget(const Ref<NGroup>& parent, const std::string& objectName) {
    const Ref<NGroup> group = InstantiateNComponent<NGroup>(parent, objectName);
    group->SetLayout<NAbsoluteLayout>();
    return group;
}

Ref<PanelAddon> GuiUtil::FindPanelWithMaxDepth(const NComponent& component) {
    Ref<PanelAddon> best;
    for (NComponent* const below : NTransform::StaticLevelOrderTraversal(&component.GetNTransform(), nullptr, false, true))
        if (const auto* const group = dynamic_cast<NGroup*>(below); group && group->HasPanelAddon())
            if (const Ref<PanelAddon> panel = group->GetPanelAddon(); panel && (!best || panel->Depth() > best->Depth()))
                best = panel;
    return best;
}

int GuiUtil::FindMaxPanelDepth(const NComponent& component) {
    const Ref<PanelAddon> panel = FindPanelWithMaxDepth(component);
    return panel ? panel->Depth() : 0;
}

int GuiUtil::GetSensibleDepthFor(const NComponent& component) {
    const Ref<PanelAddon> above =
        Kavrin::Util::EngineLib::SceneObjectExtensions::FindComponentInParents<PanelAddon>(&component.GetSceneObject(), false);
    if (!above)
        return 0;
    if (NComponent::NComponentHasPanel(component))
        return above->Depth() + 1;
    std::optional<int> highest;
    for (const NComponent* other :
         NTransform::StaticLevelOrderTraversal(&above->MyComponent()->GetNTransform()))
        if (const Ref<UIWidget> widget = other->Widget();
            widget && other != &component && bool(other->Label()) == bool(component.Label()))
            highest = std::max(highest.value_or(widget->Depth()), widget->Depth());
    return highest ? *highest + 1 : 0;
}

void GuiUtil::SetPanel(const Ref<NGroup>& group, int depth, bool ignoreClipping) {
    group->SetHasPanelAddon(true);
    const Ref<PanelAddon> panel = group->GetPanelAddon();
    panel->SetDepth(depth);
    panel->SetIgnoreParentClipping(ignoreClipping);
    group->SetPanelThatDrawsMeToMeAndMyChildren(panel);
}

void GuiUtil::RemovePanel(const Ref<NGroup>& group) {
    group->SetHasPanelAddon(false);
    const Ref<NGroup> parent = group->Parent();
    group->SetPanelThatDrawsMeToMeAndMyChildren(parent ? parent->PanelThatDrawsMe() : nullptr);
}

std::vector<Ref<NComponent>> GuiUtil::GetNComponentsInChildren(
    const NComponent& root, const std::function<bool(const NComponent&)>& validator) {
    std::vector<Ref<NComponent>> found;
    for (NComponent* child : root.GetNTransform())
        if (!validator || validator(*child))
            found.emplace_back(child);
    return found;
}

int GuiUtil::CompareTransformsByName(const Transform& x, const Transform& y) {
    return Culture::Current().Compare(x.GetSceneObject().Name(), y.GetSceneObject().Name());
}

Ref<Popup> GuiUtil::InstantiatePopup(const Ref<Popup>& original) {
    if (!original)
        return nullptr;
    // A press that is under way meant what the popup now covers. A notice covers nothing, nor does what won't open.
    const bool covers = !original->MyComponent()->IsNotice() && PopupManager::Instance().MayOpen();
    const MouseInputBlock block = covers ? MouseInputBlock(true) : MouseInputBlock();
    const Ref<NComponent> copy =
        InstantiateNComponent(Ref<NGroup>(PopupManager::Instance().PopupHolder()), Ref<NComponent>(original->MyComponent()));
    const Ref<Popup> popup = copy->GetComponent<Popup>();
    // Who fails to fill it doesn't show it, either: then it mustn't lie over the page.
    MainThreadInvoker::InvokeOnNextUpdate([popup] {
        if (!popup || popup->WasDisplayed())
            return;
        EngineLog::Error(popup->MyComponent()->Name() + " was made, but not shown.");
        Destroy(&popup->GetSceneObject());
    });
    return popup;
}

Ref<Popup> GuiUtil::InstantiatePopup(std::string_view templatePath) {
    return InstantiatePopup(LoadTemplate<Popup>(templatePath));
}

Ref<Popup> GuiUtil::InstantiatePopup(std::string_view templatePath, PopupBackdrop&& backdrop) {
    const Ref<Popup> popup = InstantiatePopup(templatePath);
    if (popup)
        popup->TakeBackdrop(std::move(backdrop));
    return popup;
}

std::string GuiUtil::ColorLabelText(const Color32& color, const std::string& text) {
    return "[" + Kavrin::Util::BaseLib::ColorUtil::ColorToWebColor(color) + "]" + text + "[-]";
}
