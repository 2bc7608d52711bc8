#include "ui/components/GuiUtil.h"

#include "core/math/ColorUtil.h"
#include "engine/resources/NResources.h"
#include "ui/layout/NAbsoluteLayout.h"

using Kavrin::Util::EngineLib::BehaviourProxy;
using Kavrin::Util::EngineLib::NResources;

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
    return InstantiateNComponent(parent, NResources::Load<NComponent>(templatePath));
}

Ref<NGroup> GuiUtil::InstantiateNComponentWithWidget(const Ref<NGroup>& parent, const std::string& objectName) {
    const Ref<NGroup> group = InstantiateNComponent<NGroup>(parent, objectName);
    group->SetLayout<NAbsoluteLayout>();
    return group;
}

std::string GuiUtil::ColorLabelText(const Color32& color, const std::string& text) {
    return "[" + Kavrin::Util::BaseLib::ColorUtil::ColorToWebColor(color) + "]" + text + "[-]";
}
