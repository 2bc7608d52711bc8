#pragma once

#include "engine/components/BehaviourProxy.h"
#include "platform/math/Rect.h"
#include "ui/components/Dimension.h"

#include <functional>
#include <vector>

// A component with a size, which tells others when that changes.
class NBaseComponent : public Kavrin::Util::EngineLib::BehaviourProxyEventDispatcher {
public:
    using FloatAction = Callback<void(float)>;

    // In pixels of the screen. Setting the size that it has already does nothing.
    float Width() const { return width.ActualValue(); }
    void SetWidth(float value);
    float Height() const { return height.ActualValue(); }
    void SetHeight(float value);
    void Resize(float newWidth, float newHeight);
    // As if it had another size.
    void ResizeThatIgnoresApproximatelyChecks(float newWidth, float newHeight);
    // After something else than its size has changed: a group places its children again.
    void ForceResize() { SizeChanged(); }

    // Called after a resize with the new length. One that is added twice is called twice.
    void AddResizeWidthAction(FloatAction action) { resizeWidthActions.push_back(std::move(action)); }
    void RemoveResizeWidthAction(const FloatAction& action);
    void AddResizeHeightAction(FloatAction action) { resizeHeightActions.push_back(std::move(action)); }
    void RemoveResizeHeightAction(const FloatAction& action);
    void AddResizeAction(Action action) { resizeActions.push_back(std::move(action)); }

    // On the screen, in its pixels from the upper left corner, whatever scales there are above it.
    Rect ScreenRectangle() const;
    static Vector3 WorldToScreen(const Vector3& point);
    static Vector3 ScreenToWorld(const Vector3& point);
    bool Overlaps(const NBaseComponent& other) const;

    // A length that another component has, for those that follow it.
    virtual void SyncWidth(float newWidth) = 0;
    virtual void SyncHeight(float newHeight) = 0;

    // While one of these stands, every component takes also the size that it has already.
    static bool IgnoreApproximatelyChecks() { return ignoreApproximatelyChecks; }
    class IgnoringApproximatelyChecks {
    public:
        IgnoringApproximatelyChecks() : before(std::exchange(ignoreApproximatelyChecks, true)) {}
        IgnoringApproximatelyChecks(const IgnoringApproximatelyChecks&) = delete;
        ~IgnoringApproximatelyChecks() { ignoreApproximatelyChecks = before; }

    private:
        bool before;
    };

    // Makes the event dispatchers of all components, when it is set.
    inline static std::function<Ptr<Kavrin::Util::EventManagement::EventDispatcher>(NBaseComponent&)>
        EventDispatcherInstatiator;

protected:
    Ptr<Kavrin::Util::EventManagement::EventDispatcher> CreateEventDispatcher() override;

    virtual void WidthChanged() {}
    virtual void HeightChanged() {}
    virtual void SizeChanged() {}

private:
    inline static bool ignoreApproximatelyChecks = false;

    std::vector<FloatAction> resizeWidthActions;
    std::vector<FloatAction> resizeHeightActions;
    std::vector<Action> resizeActions;
    Dimension width;
    Dimension height;

    REFLECTED(NBaseComponent);
};
