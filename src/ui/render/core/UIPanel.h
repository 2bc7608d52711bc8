#pragma once

#include "platform/math/Vector4.h"
#include "ui/render/core/UIBasePanel.h"
#include "ui/render/core/UIDrawCall.h"

// Draws the widgets below a group: sorted by depth, each run of them with one material in a draw call of its own. Clips
// them, if wanted, to a rectangle with soft edges. Panels with a higher depth cover lower ones.
class UIPanel : public UIBasePanel {
public:
    using Clipping = UIDrawCall::Clipping;

    static constexpr int MaxDrawCallsInPanel = 150;
    static constexpr int MaxDepth = 198;

    inline static const EventType DepthChanged =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("Panel depth changed");

    int Depth() const { return mDepth; }
    void SetDepth(int value);
    int BaseSoritingOrder() const { return mDepth * MaxDrawCallsInPanel; }
    int MaxRenderQueue() const { return BaseSoritingOrder() + MaxDrawCallsInPanel - 1; }
    bool DepthCanOverflow() const { return mDepth > MaxDepth; }

    // What is in force.
    virtual Clipping ActualClippingType() const { return mActualClipping; }
    virtual void SetActualClippingType(Clipping value);
    // Rectangles are (centre x, centre y, width, height) in the space of the panel's object, y upwards. A length of 0 is
    // the screen's.
    virtual Vector4 ActualClippingSize() const { return mClipRange; }
    virtual void SetActualClippingSize(const Vector4& value);
    virtual Vector4 ClippingSize() const { return mClipRange; }
    virtual void SetClippingSize(const Vector4& value) { SetActualClippingSize(value); }
    // How wide the edges fade.
    const Vector2& ClippingSoftness() const { return mClipSoftness; }
    void SetClippingSoftness(const Vector2& value);
    // With half the width and height; all 0 without clipping.
    Vector4 DrawCallClipping() const;
    bool IsVisible(const Vector3& worldPosition) const;

    // In the order of drawing.
    const std::vector<Ref<UIDrawCall>>& GeneratedDrawCalls() const { return generatedDrawCalls; }
    int DrawCallCount() const { return int(generatedDrawCalls.size()); }
    void ReleaseDrawCalls();
    void UpdateDrawCallLayer(int layer);

    void UpdateGeometry() override;
    void UpdateDrawCalls() override;

protected:
    void UpdateAlpha(float alpha) override;
    void HandleDisable() override;

private:
    // They get their meshes in the update that follows.
    void RecreateAllDrawCalls();
    // One of the former ones, when it drew with the same material.
    void AddDrawCall(Material& material, std::vector<Ref<UIDrawCall>>& former);
    // False when it has nothing left to draw.
    bool RebuildDrawCall(UIDrawCall& drawCall);
    template <class Function>
    void ForEachDrawCall(const Function& function);
    // The clip rectangle's, or the screen's where it has none.
    Vector2 ClippedSize() const;

    std::vector<Ref<UIDrawCall>> generatedDrawCalls;
    std::vector<Ref<UIWidget>> run; // of widgets with one material, while draw calls are made
    Clipping mActualClipping = Clipping::None;
    Vector4 mClipRange;
    Vector2 mClipSoftness;
    int mDepth = 0;
    // Of the panel's transform, when its draw calls were put there; none while there are new ones.
    std::optional<unsigned> placedVersion;

    REFLECTED(UIPanel);
};
