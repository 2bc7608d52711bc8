#include "ui/components/NComponent.h"

#include "core/math/ColorUtil.h"
#include "core/math/MathUtil.h"
#include "core/text/StringExtensions.h"
#include "engine/extensions/CameraExtensions.h"
#include "engine/extensions/TransformExtensions.h"
#include "platform/base/Log.h"
#include "platform/math/Plane.h"
#include "platform/render/Screen.h"
#include "settings/gui/GuiSettings.h"
#include "ui/addons/PanelAddon.h"
#include "ui/addons/SyncSizeAddon.h"
#include "ui/components/GuiUtil.h"
#include "ui/components/NGroup.h"
#include "ui/components/PivotUtil.h"
#include "ui/input/CameraEventManager.h"
#include "ui/input/MouseEvents.h"
#include "ui/layout/NLayoutSettings.h"
#include "ui/render/images/UISprite.h"
#include "ui/render/images/UITexture.h"
#include "ui/render/text/UILabel.h"
#include "ui/screen/CameraBookkeeper.h"

namespace MathUtil = Kavrin::Util::BaseLib::MathUtil;
namespace CameraExtensions = Kavrin::Util::EngineLib::CameraExtensions;
namespace TransformExtensions = Kavrin::Util::EngineLib::TransformExtensions;

DESCRIBE(NComponent) {
    type.Base<NBaseComponent>()
        PRIVATE_FIELDS(NComponent, isContentCreated, includeInLayout, clickable, alpha, visible, isEnabled, tooltipText)
        .Field("TooltipOptions", &NComponent::TooltipOptions);
}

const NLogger NComponent::Logger("NComponent");

NComponent::NComponent() : nTransform(*this) {}

// --- Its life ---

void NComponent::HandleWake() {
    InheritFromParent();
    if (!isContentCreated && !IsMadeByFile())
        CreateContent();
    isContentCreated = true;
    oldParent = Parent();
    syncSizeAddon = GetComponent<SyncSizeAddon>();
    OnAwake();
}

void NComponent::InheritFromParent() {
    if (!Parent())
        ReportMissingGroup();
    if (GetComponent<NComponent>() != this)
        EngineLog::Error(TransformExtensions::GetRelativePath(&GetTransform(), nullptr) +
                             " has two components that place it: " + RuntimeTypeOf(*this).SimpleName() + " is one too many",
                         this);
    globalAlpha = InheritedAlpha();
    globalVisible = InheritedVisible();
    globalIsEnabled = InheritedIsEnabled();
    // Those that were moved into it while it slept didn't know yet what it inherits.
    for (NComponent* child : nTransform)
        child->ForceParentChange(child->Parent());
}

// Its own values together with those above.

float NComponent::InheritedAlpha() const {
    const NTransform* above = nTransform.Parent();
    return above ? alpha * above->GetNComponent().GlobalAlpha() : alpha;
}

bool NComponent::InheritedVisible() const {
    const NTransform* above = nTransform.Parent();
    return visible && (!above || above->GetNComponent().GlobalVisible());
}

bool NComponent::InheritedIsEnabled() const {
    const NTransform* above = nTransform.Parent();
    return isEnabled && (!above || above->GetNComponent().globalIsEnabled);
}

void NComponent::ReportMissingGroup() const {
    if (GetTransform().Parent() && !IsTop())
        EngineLog::Error(TransformExtensions::GetRelativePath(&GetTransform(), nullptr) +
                             " won't be seen: the object above it has no NGroup",
                         this);
}

void NComponent::CreateContent() {}

void NComponent::HandleStart() {
    if (clickable)
        SubscribeForHoverEvents();
    SyncWidget(Widget());
    InitializeUIState();
    OnStart();
}

void NComponent::HandleDestroy() {
    BehaviourProxyEventDispatcher::HandleDestroy();
    layoutSettings.ClearValue();
    cameraEventManager = nullptr;
    panelThatDrawsMe = nullptr;
    oldParent = nullptr;
    lazyWidget.ClearValue();
    nTransform.Dispose();
}

// --- The tree ---

Ref<NGroup> NComponent::Parent() const {
    if (!nTransform.Parent())
        if (const Transform* above = GetTransform().Parent())
            if (const Ref<NGroup> group = above->GetSceneObject().GetComponent<NGroup>())
                nTransform.SetParent(&group->GetNTransform());
    return nTransform.ParentNGroup();
}

void NComponent::SetParent(const Ref<NGroup>& value) {
    if (!value)
        return Logger.FatalError("Must nest inside NGroup", this);
    const Ref<NGroup> before = Parent();
    if (before == value)
        return;
    GetTransform().SetParent(&value->GetTransform());
    OnParentChange(before, value);
}

void NComponent::OnParentChange(const Ref<NGroup>&, const Ref<NGroup>& newGroup) {
    if (newGroup) {
        nTransform.SetParent(&newGroup->GetNTransform());
        for (NComponent* component : NTransform::StaticLevelOrderTraversal(&nTransform, nullptr, false, true)) {
            component->SetGlobalVisible(component->InheritedVisible());
            component->SetGlobalIsEnabled(component->InheritedIsEnabled());
            component->SetGlobalAlpha(component->InheritedAlpha());
        }
        SetLayer(newGroup->Layer());
    } else {
        nTransform.SetParent(nullptr);
        SetGlobalAlpha(alpha);
        SetGlobalVisible(visible);
        SetGlobalIsEnabled(isEnabled);
    }
    InvalidateChildrenWidgets();
    if (newGroup && !OwnsPanel()) {
        const Ref<PanelAddon> panel = newGroup->PanelThatDrawsMe();
        // The same one draws it in another place of its order.
        if (panel && panel == panelThatDrawsMe)
            panel->SetDirty();
        SetPanelThatDrawsMeToMeAndMyChildren(panel);
    }
    oldParent = newGroup;
}

void NComponent::SetSiblingIndex(int value) {
    if (value == SiblingIndex())
        return;
    GetTransform().SetSiblingIndex(value);
    if (nTransform.Parent())
        nTransform.Parent()->ForceSort();
    // What comes later in the tree covers what comes before.
    if (const Ref<PanelAddon> panel = PanelThatDrawsMe())
        panel->SetDirty();
}

void NComponent::SetAsLastSibling() {
    const Transform* above = GetTransform().Parent();
    if (!above)
        throw InvalidOperationException(Name() + " has no siblings");
    SetSiblingIndex(above->ChildCount() - 1);
}

bool NComponent::IsChildOf(const Ref<NComponent>& component) const {
    return component && GetTransform().IsChildOf(component->GetTransform());
}

Ref<NComponent> NComponent::FindChildByPath(std::span<const std::string> path) {
    NComponent* reached = this;
    for (const std::string& name : path) {
        NComponent* next = nullptr;
        for (NComponent* child : reached->nTransform)
            if (Kavrin::Util::BaseLib::StringExtensions::EqualsIgnoreCase(child->Name(), name)) {
                next = child;
                break;
            }
        if (!next)
            return nullptr;
        reached = next;
    }
    return reached;
}

void NComponent::SetName(std::string value) {
    if (value != Name())
        NBaseComponent::SetName(std::move(value));
}

void NComponent::SetLayer(int value) {
    if (value == Layer())
        return;
    GetSceneObject().SetLayer(value);
    if (const Ref<PanelAddon> panel = GetPanelAddon(*this))
        panel->UpdateDrawCallLayer(value);
    for (NComponent* child : nTransform)
        child->SetLayer(value);
}

Ref<NComponent::IEventDispatcher> NComponent::ParentEventDispatcher() const {
    return Parent();
}

// --- What lies beside it on its scene object ---

Ref<UIWidget> NComponent::Widget() const {
    if (!lazyWidget.IsAssigned())
        lazyWidget = GetComponent<UIWidget>();
    return lazyWidget.Value();
}

Ref<UISprite> NComponent::Sprite() const {
    return Widget().As<UISprite>();
}

Ref<UITexture> NComponent::GetTexture() const {
    return Widget().As<UITexture>();
}

Ref<UILabel> NComponent::Label() const {
    return Widget().As<UILabel>();
}

Ref<UIImageWidget> NComponent::GetImage() const {
    return Widget().As<UIImageWidget>();
}

void NComponent::RefreshWidget() {
    if (IsDestroyed())
        return;
    const Ref<UIWidget> before = lazyWidget.Value();
    lazyWidget = GetComponent<UIWidget>();
    if (lazyWidget.Value() != before)
        SyncWidget(lazyWidget.Value());
}

void NComponent::SyncWidget(const Ref<UIWidget>& widget) {
    if (!widget)
        return;
    widget->SetAlpha(globalAlpha);
    widget->SetIsVisible(GlobalVisible());
    widget->SetWidth(Width());
    widget->SetHeight(Height());
    widget->SetPanel(PanelThatDrawsMe());
}

void NComponent::TakeWidget(const Ref<UIWidget>& widget) {
    lazyWidget = widget;
    SyncWidget(widget);
}

void NComponent::RemoveCurrentWidget() {
    if (const Ref<UIWidget> widget = Widget())
        Destroy(widget);
    lazyWidget.ClearValue();
}

Ref<NLayoutSettings> NComponent::LayoutSettings() const {
    if (!layoutSettings.IsAssigned())
        layoutSettings = GetComponent<NLayoutSettings>();
    return layoutSettings.Value();
}

Ref<Component> NComponent::AddSettings(const Type& type) {
    RemoveAllSettings();
    const Ref<Component> added = GetSceneObject().AddComponent(type);
    layoutSettings = added.As<NLayoutSettings>();
    return added;
}

void NComponent::RemoveAllSettings() {
    for (const Ref<NLayoutSettings>& settings : GetSceneObject().GetComponents<NLayoutSettings>())
        DestroyImmediate(settings);
    layoutSettings = Ref<NLayoutSettings>();
}

const Ref<CameraEventManager>& NComponent::GetCameraEventManager() const {
    if (!cameraEventManager)
        cameraEventManager = CameraBookkeeper::GetManagerForObject(const_cast<NComponent*>(this));
    return cameraEventManager;
}

Ref<PanelAddon> NComponent::PanelThatDrawsMe() const {
    if (!panelThatDrawsMe)
        if (const Ref<NGroup> parent = Parent())
            panelThatDrawsMe = parent->PanelThatDrawsMe();
    return panelThatDrawsMe;
}

void NComponent::SetPanelThatDrawsMeToMeAndMyChildren(const Ref<PanelAddon>& panel) {
    panelThatDrawsMe = panel;
    if (const Ref<UIWidget> widget = Widget()) {
        widget->SetPanel(panel);
        widget->SetAlpha(globalAlpha); // of which the panel draws its own part
    }
    for (NComponent* child : nTransform)
        if (!child->OwnsPanel())
            child->SetPanelThatDrawsMeToMeAndMyChildren(panel);
}

Ref<PanelAddon> NComponent::GetPanelAddon(const NComponent& component) {
    return component.OwnsPanel() ? static_cast<const NGroup&>(component).GetPanelAddon() : nullptr;
}

float NComponent::PseudoInfinityInTermsOfSize() {
    return Clamp(3 * float(std::max(Screen::Width(), Screen::Height())), 800, 10000);
}

void NComponent::WidthChanged() {
    if (const Ref<UIWidget> widget = Widget())
        widget->SetWidth(Width());
}

void NComponent::HeightChanged() {
    if (const Ref<UIWidget> widget = Widget())
        widget->SetHeight(Height());
}

void NComponent::SizeChanged() {
    if (const Ref<UIWidget> widget = Widget()) {
        widget->SetWidth(Width());
        widget->SetHeight(Height());
    }
}

void NComponent::SyncWidth(float newWidth) {
    if (!syncSizeAddon || !syncSizeAddon->SyncEnabled() || IgnoreApproximatelyChecks())
        return;
    NBaseComponent::Resize(Clamp(newWidth, syncSizeAddon->MinWidth(), syncSizeAddon->MaxWidth()), Height());
    if (const Ref<NGroup> parent = Parent())
        parent->ForceResize();
}

void NComponent::SyncHeight(float newHeight) {
    if (!syncSizeAddon || !syncSizeAddon->SyncEnabled() || IgnoreApproximatelyChecks())
        return;
    NBaseComponent::Resize(Width(), Clamp(newHeight, syncSizeAddon->MinHeight(), syncSizeAddon->MaxHeight()));
    if (const Ref<NGroup> parent = Parent())
        parent->ForceResize();
}

// --- Its place ---

void NComponent::Place(const Vector3& localPosition) {
    GetTransform().SetLocalPosition(localPosition);
    OnMove();
}

void NComponent::SetX(float value) {
    const Vector3& local = GetTransform().LocalPosition();
    if (!MathUtil::Approximately(value, local.x))
        Place({value, local.y, local.z});
}

void NComponent::SetY(float value) {
    const Vector3& local = GetTransform().LocalPosition();
    if (!MathUtil::Approximately(-value, local.y))
        Place({local.x, -value, local.z});
}

void NComponent::SetZ(float value) {
    const Vector3& local = GetTransform().LocalPosition();
    if (!MathUtil::Approximately(value, local.z))
        Place({local.x, local.y, value});
}

void NComponent::MoveTo(float x, float y) {
    const Vector3& local = GetTransform().LocalPosition();
    if (!MathUtil::Approximately(x, local.x) || !MathUtil::Approximately(-y, local.y))
        Place({x, -y, local.z});
}

void NComponent::MoveTo(float x, float y, float z) {
    const Vector3& local = GetTransform().LocalPosition();
    if (!Approximately(x, local.x) || !Approximately(-y, local.y) || !Approximately(z, local.z))
        Place({x, -y, z});
}

void NComponent::MoveBy(float x, float y, float z) {
    if (!Approximately(x, 0) || !Approximately(y, 0) || !Approximately(z, 0))
        Place(GetTransform().LocalPosition() + Vector3(x, -y, z));
}

void NComponent::MoveToWorldPosition(const Vector3& position) {
    if (MathUtil::Approximately(position, GetTransform().Position()))
        return;
    GetTransform().SetPosition(position);
    OnMove();
}

void NComponent::RotateTo(const Quaternion& rotation) {
    if (Approximately(Angle(GetTransform().LocalRotation(), rotation), 0))
        return;
    GetTransform().SetLocalRotation(rotation);
    OnMove();
}

void NComponent::RotateTo(float degrees) {
    GetTransform().SetLocalEulerAngles({0, 0, degrees});
    OnMove();
}

Vector3 NComponent::PivotPosition(float x, float y, float zOffset) const {
    // Its object also scales its content.
    return GetTransform().TransformPoint({Width() / LayoutScale() * x, -Height() / LayoutScale() * y, zOffset});
}

Vector3 NComponent::LocalPivotPosition(float x, float y, float zOffset) const {
    const Vector3 point = PivotPosition(x, y, zOffset);
    const Transform* above = GetTransform().Parent();
    return above ? above->InverseTransformPoint(point) : point;
}

void NComponent::SetPivotPosition(const Vector3& worldPoint, float x, float y) {
    GetTransform().Translate(worldPoint - PivotPosition(x, y));
    OnMove();
}

void NComponent::SetLocalPivotPosition(const Vector3& point, float x, float y) {
    const Transform* above = GetTransform().Parent();
    SetPivotPosition(above ? above->TransformPoint(point) : point, x, y);
}

void NComponent::ScaleFromCenter(const Vector3& scale, float x, float y) {
    const Vector3 pivot = PivotPosition(x, y);
    GetTransform().SetLocalScale(scale);
    SetPivotPosition(pivot, x, y);
}

void NComponent::Scale(float scale, Pivot pivot) {
    const Vector2 fractions = PivotUtil::ToVector2(pivot);
    ScaleFromCenter(scale, fractions.x, fractions.y);
}

void NComponent::RotateFromCenter(const Quaternion& worldRotation) {
    const Vector3 center = PivotPosition(0.5f, 0.5f);
    GetTransform().SetRotation(worldRotation);
    SetPivotPosition(center, 0.5f, 0.5f);
}

void NComponent::RotateFromCenter(float degrees) {
    const Vector3 angles = GetTransform().EulerAngles();
    RotateFromCenter(Quaternion::Euler({angles.x, angles.y, degrees}));
}

Vector3 NComponent::GetScreenCoordinates() const {
    return WorldToScreen(GetTransform().Position());
}

Vector3 NComponent::GetScreenCoordinatesCenter() const {
    return WorldToScreen(PivotPosition(0.5f, 0.5f));
}

void NComponent::ProjectToWorldPosition(const Camera& camera, const Vector3& worldPosition, Pivot pivot) {
    const Vector3 seen = camera.WorldToScreenPoint(worldPosition);
    Vector3 place = ScreenToWorld({seen.x, float(Screen::Height()) - seen.y, seen.z});
    if (const Ref<NGroup> parent = Parent())
        place = parent->GetTransform().InverseTransformPoint(place);
    PivotUtil::MoveComponent(*this, {place.x, -place.y, place.z}, pivot);
}

Vector2 NComponent::LocalTouchPosition() const {
    const Ref<CameraEventManager>& manager = GetCameraEventManager();
    const Vector2& touch = manager->LastMousePosition();
    const Ray ray = CameraExtensions::NScreenPointToRay(*manager->Camera(), touch.x, touch.y);
    const std::optional<float> way = Plane::Through(GetTransform().Position(), GetTransform().Forward()).Hit(ray);
    if (!way)
        return {};
    const Vector3 local = GetTransform().InverseTransformPoint(ray.PointAt(*way));
    return {local.x, -local.y};
}

Bounds NComponent::CalculateBoundsWorldSpace() const {
    const Ref<CameraEventManager> manager = CameraBookkeeper::GetManagerForObject(const_cast<NComponent*>(this));
    const Ref<Camera> camera = manager ? manager->Camera() : nullptr;
    if (!camera)
        throw Exception("Object has no parent camera");
    const Vector3 topLeft = camera->WorldToViewportPoint(GetTransform().Position());
    const Vector3 bottomRight = camera->WorldToViewportPoint(PivotPosition(1, 1));
    return {(topLeft + bottomRight) / 2, Vector3(bottomRight.x - topLeft.x, topLeft.y - bottomRight.y, 0) / 2};
}

void NComponent::OnMove() {
    InvalidateChildrenWidgets();
    MarkPanelAddonsAsMoved();
    OnMoved.Dispatch();
}

void NComponent::InvalidateChildrenWidgets() {
    if (OwnsPanel())
        return;
    if (const Ref<UIWidget> widget = Widget())
        widget->MarkAsChanged(false);
    for (NTransform* child : nTransform.children)
        child->nComponent.InvalidateChildrenWidgets();
}

// Those panels mark what is below them themselves.
void NComponent::MarkPanelAddonsAsMoved() {
    if (OwnsPanel())
        return GetPanelAddon(*this)->MarkAsChanged();
    for (NTransform* child : nTransform.children)
        child->nComponent.MarkPanelAddonsAsMoved();
}

// --- What is seen and what can be used ---

void NComponent::SetAlpha(float value) {
    value = Clamp01(value);
    if (Approximately(value, alpha))
        return;
    alpha = value;
    UpdateGlobalAlphas();
}

void NComponent::UpdateGlobalAlphas() {
    for (NComponent* component : NTransform::StaticLevelOrderTraversal(&nTransform, nullptr, false, true))
        component->SetGlobalAlpha(component->InheritedAlpha());
}

void NComponent::SetGlobalAlpha(float value) {
    globalAlpha = value;
    OnAlphaChanged.Dispatch();
    if (const Ref<UIWidget> widget = Widget())
        widget->SetAlpha(value);
}

bool NComponent::IsTransparent() const {
    return MathUtil::LessOrApproximatelyEqual(alpha, UIWidget::PseudoInvisibilityInTermsOfAlpha);
}

bool NComponent::IsGloballyTransparent() const {
    return MathUtil::LessOrApproximatelyEqual(globalAlpha, UIWidget::PseudoInvisibilityInTermsOfAlpha);
}

void NComponent::SetVisible(bool value) {
    if (value == visible)
        return;
    visible = value;
    SetGlobalVisible(InheritedVisible());
    UpdateGlobalVisibleBelow();
}

void NComponent::ForceVisible() {
    visible = true;
    SetGlobalVisible(true);
    UpdateGlobalVisibleBelow();
}

void NComponent::UpdateGlobalVisibleBelow() {
    for (NComponent* below : NTransform::StaticLevelOrderTraversal(&nTransform))
        below->SetGlobalVisible(below->InheritedVisible());
}

void NComponent::SetGlobalVisible(bool value) {
    globalVisible = value;
    if (const Ref<UIWidget> widget = Widget())
        widget->SetIsVisible(value);
}

void NComponent::SetEnabled(bool value) {
    if (value == isEnabled)
        return;
    isEnabled = value;
    const bool wasGlobal = globalIsEnabled;
    for (NComponent* component : NTransform::StaticLevelOrderTraversal(&nTransform, nullptr, false, true))
        component->SetGlobalIsEnabled(component->InheritedIsEnabled());
    if (wasGlobal == globalIsEnabled)
        OnGlobalEnabledChanged(); // for those who look at their own switch: something above is switched off
}

void NComponent::SetGlobalIsEnabled(bool value) {
    if (value == globalIsEnabled)
        return;
    globalIsEnabled = value;
    OnGlobalEnabledChanged();
}

void NComponent::SetVisibleAndEnabled(bool value) {
    SetVisible(value);
    SetEnabled(value);
}

void NComponent::SetVisibleAndIncludeInLayout(bool value) {
    SetVisible(value);
    SetIncludeInLayout(value);
}

void NComponent::SetEnableAndIncludeInLayout(bool value) {
    SetEnabled(value);
    SetIncludeInLayout(value);
}

void NComponent::SetVisibleEnabledAndIncludeInLayout(bool value) {
    SetVisible(value);
    SetIncludeInLayout(value);
    SetEnabled(value);
}

// --- The finger ---

void NComponent::UIStateChangedEventArgs::Dispatch(IEventDispatcher& target, UIState newState, UIState oldState) {
    target.Dispatch(UIStateChanged, UIStateChangedEventArgs(&target, newState, oldState));
}

void NComponent::SetCurrentUIState(UIState value) {
    if (value == currentState)
        return;
    UIStateChangedEventArgs::Dispatch(*this, value, std::exchange(currentState, value));
}

void NComponent::SetClickable(bool value) {
    if (value == clickable)
        return;
    clickable = value;
    if (value)
        SubscribeForHoverEvents();
    else
        UnsubscribeFromHoverEvents();
}

void NComponent::SubscribeForHoverEvents() {
    Subscribe(MouseEvents::OnPressHover, Bind<&NComponent::OnPressHover>(this));
}

void NComponent::UnsubscribeFromHoverEvents() {
    Unsubscribe(MouseEvents::OnPressHover, Bind<&NComponent::OnPressHover>(this));
}

void NComponent::OnPressHover(EventArgs& args) {
    const auto* hover = dynamic_cast<const Kavrin::Events::PressHoverArgs*>(&args);
    if (!globalIsEnabled || !hover || currentState == UIState::Dragged || currentState == UIState::DraggedOver)
        return;
    const UIState state = hover->IsOver ? UIState::Down : UIState::Normal;
    UIStateChangedEventArgs::Dispatch(*this, state, std::exchange(currentState, state));
}

// Measures how far the point lies along the component's two axes, which takes no inverse matrix.
bool NComponent::IsIntersectedByRay(const Ray& ray) const {
    const Matrix4x4& toWorld = GetTransform().LocalToWorld();
    const Vector3 right = toWorld.TransformDirection(Vector3::Right);
    const Vector3 up = toWorld.TransformDirection(Vector3::Up);
    const Vector3 normal = Cross(right, up);
    const float approach = Dot(ray.direction, normal);
    const Vector3 toOrigin = toWorld.Position() - ray.origin;
    const float way = Dot(toOrigin, normal) / approach;
    if (!(way > 0) || std::isinf(way))
        return false;

    const Vector3 point = ray.direction * way - toOrigin;
    const float scale = LayoutScale();
    // The axes of what stands turned in something stretched aren't square to one another.
    const float lean = Dot(right, up);
    const float rightLength = Dot(right, right);
    const float upLength = Dot(up, up);
    const float area = rightLength * upLength - lean * lean;
    const float alongRight = Dot(point, right);
    const float alongUp = Dot(point, up);
    const float x = (alongRight * upLength - alongUp * lean) * scale;
    const float y = (alongUp * rightLength - alongRight * lean) * scale;
    return x > 0 && y < 0 && x < Width() * area && y > -Height() * area;
}

Vector3 NComponent::PlaceToTouch() const {
    const float scale = LayoutScale();
    return GetTransform().TransformPoint(Vector3{Width(), -Height(), 0} / (2 * scale));
}

Ref<NComponent> NComponent::Raycast(const Ray& ray, int layerMask) {
    for (const Ref<NGroup>& root : GuiSettings::Instance().RaycastingOrder())
        if (root && (unsigned(layerMask) >> (root->Layer() % 32) & 1))
            if (NComponent* hit = FindHit(root->nTransform, ray))
                return hit;
    return nullptr;
}

Ref<NComponent> NComponent::DepthFirstTraversal(NComponent& root, const Ray& ray) {
    return FindHit(root.nTransform, ray);
}

// What is below a component comes before it, and earlier siblings before later ones.
NComponent* NComponent::FindHit(const NTransform& node, const Ray& ray) {
    node.SortIfNeeded();
    for (const NTransform* child : node.children)
        if (NComponent* hit = FindHit(*child, ray))
            return hit;
    NComponent& component = node.nComponent;
    if (!component.clickable || !component.globalIsEnabled || !component.IsIntersectedByRay(ray) ||
        !component.GetSceneObject().IsActiveInHierarchy())
        return nullptr;
    const Ref<PanelAddon> panel = component.PanelThatDrawsMe();
    return !panel || panel->RayIsInsideClipRange(ray) ? &component : nullptr;
}

std::optional<std::string> NComponent::TooltipText() const {
    if (tooltipText)
        return tooltipText;
    const Ref<UILabel> label = Label();
    if (label && label->LastTextDidNotFit() && !label->Password())
        return label->OriginalText();
    return std::nullopt;
}

void NComponent::SetTooltipText(const std::string& title, const std::string& text, const Color& titleColor,
                                const Color& textColor) {
    SetTooltipText(GuiUtil::ColorLabelText(ToColor32(titleColor), title) + "\n" + GuiUtil::ColorLabelText(ToColor32(textColor), text));
}

bool NComponent::HasTooltip() const {
    const std::optional<std::string> text = TooltipText();
    return text && !Kavrin::Util::BaseLib::StringExtensions::IsNullOrWhiteSpace(*text);
}
