#pragma once

#include "core/containers/NLazy.h"
#include "core/delegates/NDelegate.h"
#include "core/logger/NLog.h"
#include "platform/input/Touchable.h"
#include "platform/math/Bounds.h"
#include "platform/math/Color.h"
#include "platform/math/Ray.h"
#include "ui/components/NBaseComponent.h"
#include "ui/components/NTransform.h"
#include "ui/components/TooltipOptions.h"

#include <optional>
#include <span>
#include <string>

class Camera;
class CameraEventManager;
class NLayoutSettings;
class PanelAddon;
class SyncSizeAddon;
class UIImageWidget;
class UILabel;
class UISprite;
class UITexture;
class UIWidget;

// What the user interface is made of: a rectangle with a place in the tree of components, its own and inherited
// visibility, alpha and enabled state, and perhaps a widget that draws it. Its parent is the group on the scene object
// above. Places are pixels from the parent's upper left corner, y downwards.
class NComponent : public NBaseComponent, public Touchable {
public:
    enum class UIState { Normal = 0, Over = 1, Down = 2, Disabled = 3, Dragged = 4, DraggedOver = 5 };

    // Only for those who subscribed to the component itself.
    class UIStateChangedEventArgs : public Kavrin::Util::EventManagement::EventManager::EventArgs {
    public:
        UIStateChangedEventArgs(Ref<IEventDispatcher> target, UIState newState, UIState oldState)
            : EventArgs(std::move(target), false, false), NewState(newState), OldState(oldState) {}

        UIState NewState;
        UIState OldState;

        static void Dispatch(IEventDispatcher& target, UIState newState, UIState oldState);
    };
    inline static const EventType UIStateChanged =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("UIStateChanged");

    NComponent();

    // --- The tree ---

    NTransform& GetNTransform() const { return nTransform; }
    // None at the top.
    virtual Ref<NGroup> Parent() const;
    virtual void SetParent(const Ref<NGroup>& value);
    // After the scene object has got another parent by other means.
    void ForceParentChange(const Ref<NGroup>& value) { OnParentChange(nullptr, value); }
    int SiblingIndex() const { return GetTransform().SiblingIndex(); }
    void SetSiblingIndex(int value);
    void SetAsFirstSibling() { SetSiblingIndex(0); }
    void SetAsLastSibling();
    bool IsChildOf(const Ref<NComponent>& component) const;
    // By the names on the way down, whatever their case. None when one is missing.
    Ref<NComponent> FindChildByPath(std::span<const std::string> path);

    void SetName(std::string value) override;
    int Layer() const { return GetSceneObject().Layer(); }
    // With all components below.
    void SetLayer(int value);
    // Whether it has all that it consists of.
    bool IsContentCreated() const { return isContentCreated; }

    // --- What lies beside it on its scene object ---

    // What draws it. One that was added by other means is found after RefreshWidget.
    Ref<UIWidget> Widget() const;
    Ref<UISprite> Sprite() const;
    Ref<UITexture> GetTexture() const;
    Ref<UILabel> Label() const;
    Ref<UIImageWidget> GetImage() const;
    void RefreshWidget();
    // Hands it alpha, visibility, size and panel.
    void SyncWidget(const Ref<UIWidget>& widget);
    // In place of one of another kind.
    template <class T>
    Ref<T> SetWidget() {
        if (const Ref<T> current = Widget().template As<T>())
            return current;
        RemoveCurrentWidget();
        const Ref<T> added = GetSceneObject().template AddComponent<T>();
        TakeWidget(added);
        return added;
    }
    void RemoveCurrentWidget();

    // What it tells the layout of its parent.
    Ref<NLayoutSettings> LayoutSettings() const;
    // In place of those that it has.
    Ref<Component> AddSettings(const Type& type);
    template <class T>
    Ref<T> AddSettings() {
        return AddSettings(TypeOf<T>()).template As<T>();
    }
    void RemoveAllSettings();
    bool IncludeInLayout() const { return includeInLayout; }
    void SetIncludeInLayout(bool value) { includeInLayout = value; }

    const Ref<SyncSizeAddon>& GetSyncSizeAddon() const { return syncSizeAddon; }
    void SetSyncSizeAddon(const Ref<SyncSizeAddon>& value) { syncSizeAddon = value; }
    // Of the camera that shows it.
    const Ref<CameraEventManager>& GetCameraEventManager() const;
    // Its own or that of a group above.
    virtual Ref<PanelAddon> PanelThatDrawsMe() const;
    void SetPanelThatDrawsMeToMeAndMyChildren(const Ref<PanelAddon>& panel);
    static bool NComponentHasPanel(const NComponent& component) { return component.OwnsPanel(); }
    // None unless it is a group with a panel of its own.
    static Ref<PanelAddon> GetPanelAddon(const NComponent& component);

    // A length that layouts take for endless.
    static float PseudoInfinityInTermsOfSize();

    // --- Its place ---

    float X() const { return GetTransform().LocalPosition().x; }
    void SetX(float value);
    float Y() const { return -GetTransform().LocalPosition().y; }
    void SetY(float value);
    float Z() const { return GetTransform().LocalPosition().z; }
    void SetZ(float value);
    Vector2 Position() const { return {X(), Y()}; }
    void SetPosition(const Vector2& value) { MoveTo(value.x, value.y); }
    void MoveTo(float x, float y);
    void MoveTo(const Vector2& position) { MoveTo(position.x, position.y); }
    void MoveTo(float x, float y, float z);
    void MoveTo(const Vector3& position) { MoveTo(position.x, position.y, position.z); }
    void MoveBy(float x, float y, float z = 0);
    void MoveBy(const Vector2& offset) { MoveBy(offset.x, offset.y); }
    void MoveBy(const Vector3& offset) { MoveBy(offset.x, offset.y, offset.z); }
    void MoveToWorldPosition(const Vector3& position);

    void RotateTo(const Quaternion& rotation);
    void RotateTo(float degrees);

    // Points of the rectangle are fractions of its size, from the upper left corner.
    Vector3 PivotPosition(float x, float y, float zOffset = 0) const;      // in the world
    Vector3 LocalPivotPosition(float x, float y, float zOffset = 0) const; // in the space of the object above
    void SetPivotPosition(const Vector3& worldPoint, float x, float y);
    void SetLocalPivotPosition(const Vector3& point, float x, float y);
    // The point stays where it is.
    void ScaleFromCenter(const Vector3& scale, float x = 0.5f, float y = 0.5f);
    void ScaleFromCenter(float scale, float x = 0.5f, float y = 0.5f) { ScaleFromCenter(Vector3::One * scale, x, y); }
    void Scale(float scale, Pivot pivot);
    void RotateFromCenter(const Quaternion& worldRotation);
    void RotateFromCenter(float degrees);

    // On the screen, y downwards.
    Vector3 GetScreenCoordinates() const;
    Vector3 GetScreenCoordinatesCenter() const;
    // Over a point that another camera shows.
    void ProjectToWorldPosition(const Camera& camera, const Vector3& worldPosition, Pivot pivot);
    // Where the finger last was, from the upper left corner.
    Vector2 LocalTouchPosition() const;
    // In its camera's view, whose sides are 1. Throws without a camera.
    virtual Bounds CalculateBoundsWorldSpace() const;

    // Runs after every move.
    virtual void OnMove();
    Kavrin::Util::BaseLib::NDelegate<> OnMoved;
    void InvalidatePosition() { OnMove(); }
    void InvalidateChildrenWidgets();
    void MarkPanelAddonsAsMoved();

    // --- What is seen and what can be used: its own value, and together with all groups above ---

    float Alpha() const { return alpha; }
    void SetAlpha(float value);
    void UpdateGlobalAlphas();
    virtual float GlobalAlpha() const { return globalAlpha; }
    virtual void SetGlobalAlpha(float value);
    Kavrin::Util::BaseLib::NDelegate<> OnAlphaChanged;
    bool IsTransparent() const;
    bool IsGloballyTransparent() const;

    bool Visible() const { return visible; }
    void SetVisible(bool value);
    // Whatever the groups above show.
    void ForceVisible();
    virtual bool GlobalVisible() const { return globalVisible; }
    virtual void SetGlobalVisible(bool value);
    bool IsVisibleAndNotTransparent() const { return visible && !IsTransparent(); }
    bool IsGloballyVisibleAndNotTransparent() const { return GlobalVisible() && !IsGloballyTransparent(); }

    // Whether the player can use it. The engine's own switch of every component is Component::SetEnabled.
    bool Enabled() const { return isEnabled; }
    void SetEnabled(bool value);
    bool GlobalIsEnabled() const { return globalIsEnabled; }
    void SetGlobalIsEnabled(bool value);

    // The global values.
    bool VisibleAndEnabled() const { return globalIsEnabled && globalVisible; }
    void SetVisibleAndEnabled(bool value);
    void SetVisibleAndIncludeInLayout(bool value);
    void SetEnableAndIncludeInLayout(bool value);
    void SetVisibleEnabledAndIncludeInLayout(bool value);

    // --- The finger ---

    UIState CurrentUIState() const { return currentState; }
    void SetCurrentUIState(UIState value);
    // Whether touches find it.
    bool Clickable() const { return clickable; }
    void SetClickable(bool value);
    // Its edges don't count.
    bool IsIntersectedByRay(const Ray& ray) const;
    // Its middle.
    Vector3 PlaceToTouch() const override;
    // What a finger meets first among the trees of these layers. Hidden components count.
    static Ref<NComponent> Raycast(const Ray& ray, int layerMask);
    // The same in one tree.
    static Ref<NComponent> DepthFirstTraversal(NComponent& root, const Ray& ray);

    // None without a text. A label that had to cut its text offers the whole of it.
    virtual std::optional<std::string> TooltipText() const;
    virtual void SetTooltipText(std::optional<std::string> value) { tooltipText = std::move(value); }
    void SetTooltipText(const std::string& title, const std::string& text, const Color& titleColor,
                        const Color& textColor);
    virtual bool HasTooltip() const;
    ::TooltipOptions TooltipOptions;

    void SyncWidth(float newWidth) override;
    void SyncHeight(float newHeight) override;

    Ref<IEventDispatcher> ParentEventDispatcher() const override;

protected:
    // Runs once, when code made the component, before OnAwake. What files and copies bring is complete without it.
    virtual void CreateContent();
    virtual void OnAwake() {}
    virtual void OnStart() {}
    virtual void OnParentChange(const Ref<NGroup>& oldGroup, const Ref<NGroup>& newGroup);
    virtual void OnGlobalEnabledChanged() { InitializeUIState(); }

    void WidthChanged() override;
    void HeightChanged() override;
    void SizeChanged() override;

    void HandleWake() final;
    void HandleStart() final;
    void HandleDestroy() override;

    // Whether it has a panel of its own, and how much larger its layout makes what lies in it: groups know.
    virtual bool OwnsPanel() const { return false; }
    virtual float LayoutScale() const { return 1; }
    // Roots need no group above them.
    virtual bool IsTop() const { return false; }

    static const NLogger Logger;

private:
    void TakeWidget(const Ref<UIWidget>& widget);
    void InheritFromParent();
    float InheritedAlpha() const;
    bool InheritedVisible() const;
    bool InheritedIsEnabled() const;
    void UpdateGlobalVisibleBelow();
    void ReportMissingGroup() const;
    void SubscribeForHoverEvents();
    void UnsubscribeFromHoverEvents();
    void OnPressHover(EventArgs& args);
    void InitializeUIState() { SetCurrentUIState(globalIsEnabled ? UIState::Normal : UIState::Disabled); }
    void Place(const Vector3& localPosition);
    static NComponent* FindHit(const NTransform& node, const Ray& ray);

    bool isContentCreated = false;
    bool includeInLayout = true;
    bool clickable = false;
    bool visible = true;
    bool globalVisible = true;
    bool isEnabled = true;
    bool globalIsEnabled = true;
    UIState currentState = UIState::Normal;
    float alpha = 1;
    float globalAlpha = 1;
    std::optional<std::string> tooltipText;

    mutable NTransform nTransform;
    mutable Kavrin::Util::BaseLib::NLazy<Ref<UIWidget>> lazyWidget;
    mutable Kavrin::Util::BaseLib::NLazy<Ref<NLayoutSettings>> layoutSettings;
    mutable Ref<PanelAddon> panelThatDrawsMe;
    mutable Ref<CameraEventManager> cameraEventManager;
    Ref<SyncSizeAddon> syncSizeAddon;
    Ref<NGroup> oldParent;

    REFLECT_NESTED_ENUM(UIState, Normal, Over, Down, Disabled, Dragged, DraggedOver);
    REFLECTED(NComponent);
};
