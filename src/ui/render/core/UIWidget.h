#pragma once

#include "platform/math/Bounds.h"
#include "platform/math/Color.h"
#include "ui/components/Addon.h"
#include "ui/render/core/Pivot.h"
#include "ui/render/core/UIGeometry.h"

#include <span>

class Material;
class NComponent;
class Texture;
class UIBasePanel;
class UIDrawCall;

// What a component shows: a label, a picture. The component tells it size, visibility, alpha and panel; the panel draws it,
// together with others. Setters only note the change, which the panel works off once per frame.
class UIWidget : public Addon<NComponent> {
public:
    template <class T>
    using BetterList = Kavrin::Util::BaseLib::BetterList<T>;

    // What covers no more than this isn't drawn.
    static constexpr float AlphaThreshold = 0.001f;
    // A component counts as transparent up to here.
    static constexpr float PseudoInvisibilityInTermsOfAlpha = 0.002f;

    UIWidget();
    ~UIWidget() override;

    const Ref<UIBasePanel>& Panel() const { return panel; }
    virtual void SetPanel(const Ref<UIBasePanel>& value);
    const Ref<UIDrawCall>& DrawCall() const { return drawCall; }
    void SetDrawCall(const Ref<UIDrawCall>& value);

    // In pixels of the screen.
    float Width() const { return mWidth; }
    void SetWidth(float value);
    float Height() const { return mHeight; }
    void SetHeight(float value);
    virtual bool IsVisible() const { return isVisible; }
    virtual void SetIsVisible(bool value);
    // Higher ones cover lower ones of the same panel; at the same depth the order of the tree counts.
    int Depth() const { return mDepth; }
    void SetDepth(int value);
    Pivot GetPivot() const { return mPivot; }
    void SetPivot(Pivot value);

    // The alpha of the colour is the widget's own; setting a colour leaves it.
    const Color& GetColor() const { return mColor; }
    void SetColor(const Color& value);
    void SetColorAndPreserveAlpha(const Color& newColor) { SetColor(newColor); }
    float Alpha() const { return mColor.a; } // within the panel
    void SetAlpha(float value);              // together with the panel
    // Painted over the picture, as much as its alpha says.
    Color32 ColorOver() const;
    void SetColorOver(const Color32& value);
    // How much of its colours is gone, 0 to 1.
    float GrayOut() const { return grayOutFactor; }
    void SetGrayOut(float value);

    bool VisibleByAlpha() const { return mColor.a > AlphaThreshold; }
    bool IsDrawable() const { return Geometry->HasVertices() && isVisible && VisibleByAlpha() && IsEnabledAndActive(); }

    // From the lower left one clockwise, y upwards. Valid until the next call for any widget.
    using Corners = std::span<const Vector3, 4>;
    virtual Corners LocalCorners() const;
    virtual Corners WorldCorners() const;
    virtual Vector2 LocalSize() const;
    virtual Vector2 PivotOffset() const;
    Bounds CalculateBounds() const;
    Bounds CalculateBounds(const Transform& relativeParent) const;

    // Widgets next to one another with the same material are drawn together. Most kinds can't be given one.
    virtual Ref<Material> GetMaterial() const { return nullptr; }
    virtual void SetMaterial(const Ref<Material>& value);
    virtual Ref<Texture> MainTexture() const;
    virtual void SetMainTexture(const Ref<Texture>& value);

    // With false it only has moved.
    virtual void MarkAsChanged(bool geometryChanged);
    // Has it drawn again without being filled anew.
    void SetDirty();
    void RemoveFromPanel();

    // For panels and draw calls.
    // False when it only has moved.
    bool UpdateGeometry(const Matrix4x4& worldToLocal, bool generateNormals);
    void TakeDrawCall(const Ref<UIDrawCall>& value); // neither is told, old nor new
    int DrawingPlace() const { return drawingPlace; }
    std::unique_ptr<UIGeometry> Geometry;

protected:
    // It belongs to another draw call now, or to none.
    virtual void OnDrawCallAssigned([[maybe_unused]] const Ref<UIDrawCall>& drawCall) {}
    virtual void OnAwake() {}
    virtual void OnStart() {}
    // Appends four corners for each quad, with what belongs to them.
    virtual void OnFill(BetterList<Vector3>& verts, BetterList<Vector2>& uvs, BetterList<Color32>& cols,
                        BetterList<Vector2>& uvs2, BetterList<Vector2>& uvs3) = 0;
    static void AddUVCoordinates(BetterList<Vector2>& uvs, const Vector2& topLeftUV, const Vector2& bottomRightUV,
                                 bool flipHorizontal = false, bool flipVertical = false);

    void HandleWake() override;
    void HandleStart() override { OnStart(); }
    void HandleEnable() override { MarkAsChanged(true); }
    void HandleDisable() override { MarkAsChanged(true); }
    void HandleFieldsAnimated() override { MarkAsChanged(true); }
    void HandleDestroy() override;

    Color mColor = Color::White;
    Pivot mPivot = Pivot::Center;
    float mWidth = 0;
    float mHeight = 0;
    int mDepth = 0;
    bool isVisible = false;
    bool geometryDirty = true;

private:
    friend class UIBasePanel;

    void SetLength(float& length, float value);

    Color colorOver = Color::Clear;
    float grayOutFactor = 0;
    Ref<UIBasePanel> panel;
    Ref<UIDrawCall> drawCall;

    // Kept by the panel.
    int drawingPlace = 0;                   // in its sorted list, counted when it was sorted
    const UIBasePanel* queuedIn = nullptr;  // the one that will work off the widget's change

    REFLECTED(UIWidget);
};
