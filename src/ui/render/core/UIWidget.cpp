/*
 * Holds the look, size and depth of one widget and produces its geometry. Setters that alter the
 * picture store the value and call MarkAsChanged, which tells the panel and notes that the
 * geometry has to be filled again. UpdateGeometry later does that work through the subclass's
 * OnFill and brings the result into the space it is given. SetPanel and SetDrawCall tell both the
 * old and the new owner, so that neither panel nor draw call is left holding a widget that has
 * moved elsewhere.
 */
#include "ui/render/core/UIWidget.h"

#include "core/logger/NLog.h"
#include "core/math/MathUtil.h"
#include "platform/render/Material.h"
#include "ui/components/NComponent.h"
#include "ui/render/core/GuiMath.h"
#include "ui/render/core/UIDrawCall.h"
#include "ui/render/core/UIPanel.h"

#include <array>

DESCRIBE(UIWidget) {
    type.Base<Addon<NComponent>>()
        .PrivateField("color", &UIWidget::mColor)
        .PrivateField("pivot", &UIWidget::mPivot)
        .PrivateField("width", &UIWidget::mWidth)
        .PrivateField("height", &UIWidget::mHeight)
        .PrivateField("depth", &UIWidget::mDepth)
        .PrivateField("colorOver", &UIWidget::colorOver)
        .PrivateField("grayOut", &UIWidget::grayOutFactor);
}

namespace {

// One buffer serves all widgets: LocalCorners fills it and WorldCorners then transforms it in
// place.
std::array<Vector3, 4> sharedCorners;

Bounds BoundsOf(UIWidget::Corners corners) {
    // Starts as a point on the first corner; starting at the origin would draw that into bounds
    // that don't contain it.
    Bounds bounds{corners[0], Vector3::Zero};
    for (const Vector3& corner : corners.subspan<1>())
        bounds.Encapsulate(corner);
    return bounds;
}

} // namespace

UIWidget::UIWidget() : Geometry(UIGeometry::Fetch()) {}

UIWidget::~UIWidget() { UIGeometry::Release(std::move(Geometry)); }

void UIWidget::HandleWake() {
    try {
        OnAwake();
    } catch (...) {
        NLog::CurrentFatalError("Exception during UIWidget.OnAwake()", {}, this);
    }
}

void UIWidget::HandleDestroy() {
    Addon::HandleDestroy();
    RemoveFromPanel();
}

void UIWidget::SetPanel(const Ref<UIBasePanel>& value) {
    if (panel == value)
        return;
    if (panel)
        panel->RemoveWidget(this);
    // The draw call belongs to the old panel, so the widget leaves it before it joins the new one.
    SetDrawCall(nullptr);
    panel = value;
    if (panel) {
        panel->AddWidget(this);
        MarkAsChanged(true);
    }
}

void UIWidget::SetDrawCall(const Ref<UIDrawCall>& value) {
    if (drawCall == value)
        return;
    if (drawCall)
        drawCall->RemoveWidget(*this);
    drawCall = value;
    if (drawCall)
        drawCall->AddWidget(this);
    OnDrawCallAssigned(drawCall);
}

// For use while the panel makes its draw calls anew, when their widget lists are replaced as a
// whole and needn't be changed one by one.
void UIWidget::TakeDrawCall(const Ref<UIDrawCall>& value) {
    if (drawCall == value)
        return;
    drawCall = value;
    OnDrawCallAssigned(drawCall);
}

void UIWidget::RemoveFromPanel() {
    if (panel)
        SetPanel(nullptr);
}

void UIWidget::SetLength(float& length, float value) {
    if (Kavrin::Util::BaseLib::MathUtil::Approximately(length, value) && !NBaseComponent::IgnoreApproximatelyChecks())
        return;
    length = value;
    MarkAsChanged(true);
}
void UIWidget::SetWidth(float value) { SetLength(mWidth, value); }
void UIWidget::SetHeight(float value) { SetLength(mHeight, value); }

void UIWidget::SetIsVisible(bool value) {
    if (isVisible == value)
        return;
    isVisible = value;
    MarkAsChanged(true);
}

void UIWidget::SetDepth(int value) {
    if (mDepth == value)
        return;
    mDepth = value;
    if (!panel)
        return;
    // Depth doesn't change the geometry, so that isn't marked; only the order in the panel has to
    // be worked out again.
    if (isVisible && VisibleByAlpha())
        panel->SetDirty();
    else
        panel->MarkUnsorted(); // It may be shown again.
}

void UIWidget::SetPivot(Pivot value) {
    if (mPivot == value)
        return;
    mPivot = value;
    MarkAsChanged(true);
}

void UIWidget::SetColor(const Color& value) {
    if (mColor.r == value.r && mColor.g == value.g && mColor.b == value.b)
        return;
    mColor = {value.r, value.g, value.b, mColor.a};
    MarkAsChanged(true);
}

void UIWidget::SetAlpha(float value) {
    // The shader multiplies it with the panel's.
    if (panel) {
        const float panelAlpha = panel->Alpha();
        // A wanted 0.3 in a panel at 0.5 is stored as 0.6, which the shader's product turns back
        // into 0.3; a panel at 0 would mean dividing by 0.
        value = panelAlpha != 0 ? value / panelAlpha : 0;
    }
    // While a panel fades, the division doesn't always come to the same.
    if (std::abs(value - mColor.a) < 0.00001f)
        return;
    mColor.a = value;
    MarkAsChanged(true);
}

Color32 UIWidget::ColorOver() const {
    // The cast cuts off the fraction, so 0.5 becomes 127; clamping first keeps the value within a
    // byte.
    const auto byte = [](float channel) { return std::uint8_t(Clamp01(channel) * 255); };
    return {byte(colorOver.r), byte(colorOver.g), byte(colorOver.b), byte(colorOver.a)};
}

void UIWidget::SetColorOver(const Color32& value) {
    const Color color = ToColor(value);
    if (colorOver.r == color.r && colorOver.g == color.g && colorOver.b == color.b && colorOver.a == color.a)
        return;
    colorOver = color;
    MarkAsChanged(true);
}

void UIWidget::SetGrayOut(float value) {
    if (grayOutFactor == value)
        return;
    grayOutFactor = value;
    MarkAsChanged(true);
}

UIWidget::Corners UIWidget::LocalCorners() const {
    // For 100 by 40 with a pivot offset of (0.5, 0.5), x runs from -50 to 50 and y from -20 to 20;
    // with (0, 0) the lower left corner is the origin.
    const Vector2 pivot = PivotOffset();
    const float left = -pivot.x * mWidth;
    const float bottom = -pivot.y * mHeight;
    const float right = mWidth - pivot.x * mWidth;
    const float top = mHeight - pivot.y * mHeight;
    sharedCorners = {{{left, bottom, 0}, {left, top, 0}, {right, top, 0}, {right, bottom, 0}}};
    return sharedCorners;
}

UIWidget::Corners UIWidget::WorldCorners() const {
    // Named with its class to skip overrides, as the loop relies on this version having filled
    // sharedCorners.
    UIWidget::LocalCorners();
    for (Vector3& corner : sharedCorners)
        corner = GetTransform().TransformPoint(corner);
    return sharedCorners;
}

Vector2 UIWidget::LocalSize() const {
    const Corners corners = LocalCorners();
    return {corners[2].x - corners[0].x, corners[2].y - corners[0].y};
}

Vector2 UIWidget::PivotOffset() const { return GuiMath::GetPivotOffset(mPivot); }

Bounds UIWidget::CalculateBounds() const { return BoundsOf(LocalCorners()); }

Bounds UIWidget::CalculateBounds(const Transform& relativeParent) const {
    const Matrix4x4 toParent = relativeParent.WorldToLocal();
    std::array<Vector3, 4> corners;
    std::ranges::transform(WorldCorners(), corners.begin(),
                           [&toParent](const Vector3& corner) { return toParent.TransformPoint(corner); });
    return BoundsOf(corners);
}

void UIWidget::SetMaterial(const Ref<Material>&) {
    throw NotImplementedException(RuntimeTypeOf(*this).SimpleName() + " has no material setter");
}

Ref<Texture> UIWidget::MainTexture() const {
    const Ref<Material> material = GetMaterial();
    return material ? material->MainTexture() : nullptr;
}

void UIWidget::SetMainTexture(const Ref<Texture>&) {
    throw NotImplementedException(RuntimeTypeOf(*this).SimpleName() + " has no mainTexture setter");
}

void UIWidget::MarkAsChanged(bool geometryChanged) {
    if (panel)
        panel->WidgetChanged(*this);
    // A mere move doesn't take back an earlier request to fill.
    geometryDirty = geometryDirty || geometryChanged;
}

void UIWidget::SetDirty() {
    // Without a draw call the panel has to find one, but only for a widget that has something to
    // show.
    if (drawCall)
        drawCall->SetDirty();
    else if (IsVisible() && VisibleByAlpha() && Geometry->HasVertices() && panel)
        panel->SetDirty();
}

bool UIWidget::UpdateGeometry(const Matrix4x4& worldToLocal, bool generateNormals) {
    UIGeometry& geometry = *Geometry;
    if (!IsVisible() || !VisibleByAlpha()) {
        // The empty geometry makes IsDrawable false; SetIsVisible and SetAlpha ask for a new fill
        // when the widget comes back.
        geometry.Clear();
        return true;
    }
    const bool isFilledAnew = geometryDirty;
    if (geometryDirty) {
        geometry.Clear();
        OnFill(geometry.verts, geometry.uvs, geometry.cols, geometry.uvs2, geometry.uvs3);
        geometryDirty = false;
    }
    if (geometry.HasVertices())
        geometry.ApplyTransform(worldToLocal, generateNormals, GetTransform());
    return isFilledAnew || generateNormals;
}

void UIWidget::AddUVCoordinates(BetterList<Vector2>& uvs, const Vector2& topLeftUV, const Vector2& bottomRightUV,
                                bool flipHorizontal, bool flipVertical) {
    Vector2 first = topLeftUV;
    Vector2 last = bottomRightUV;
    if (flipHorizontal)
        std::swap(first.x, last.x);
    if (flipVertical)
        std::swap(first.y, last.y);
    // From (0, 1) and (1, 0) this gives (0, 1), (0, 0), (1, 0), (1, 1); a horizontal flip swaps
    // the x values and gives (1, 1), (1, 0), (0, 0), (0, 1).
    uvs.Add(first);
    uvs.Add({first.x, last.y});
    uvs.Add(last);
    uvs.Add({last.x, first.y});
}
