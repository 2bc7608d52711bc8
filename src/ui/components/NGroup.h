#pragma once

#include "ui/components/NComponent.h"

#include <string_view>

class NLabel;
class NLayout;

// A component that holds others. Its layout gives them their places and sizes; that happens when the group's own size
// changes and on ForceResize, not when a child changes. What is clipped, faded or drawn as a whole has a panel.
class NGroup : public NComponent {
public:
    // Never none: a group without a layout shares one that does nothing.
    Ref<NLayout> Layout() const;
    // In place of one of another type.
    template <class T>
    Ref<T> SetLayout() {
        return SetLayout(TypeOf<T>()).template As<T>();
    }
    Ref<NLayout> SetLayout(const Type& type);
    void RemoveCurrentLayout();

    // Places the children and the background.
    void Resize();
    using NComponent::Resize;

    // Makes its object as large as the layout's scale says, and places everything in it anew.
    virtual void OnLayoutScaleChanged();

    // Covers the whole group, behind its content.
    const Ref<NComponent>& Background() const { return background; }
    void SetBackground(const Ref<NComponent>& value);
    // A button's words, for instance.
    const Ref<NLabel>& MainLabel() const { return mainLabel; }
    void SetMainLabel(const Ref<NLabel>& value) { mainLabel = value; }
    const Ref<NLabel>& MainLabelAsLocalizedLabel() const { return mainLabel; }
    void SetMainLabelAsLocalizedLabel(const Ref<NLabel>& value) { mainLabel = value; }

    // Between its edges and its content, in pixels.
    float ContentPaddingLeft() const { return contentPaddingLeft; }
    void SetContentPaddingLeft(float value) { SetPadding(contentPaddingLeft, value); }
    float ContentPaddingRight() const { return contentPaddingRight; }
    void SetContentPaddingRight(float value) { SetPadding(contentPaddingRight, value); }
    float ContentPaddingTop() const { return contentPaddingTop; }
    void SetContentPaddingTop(float value) { SetPadding(contentPaddingTop, value); }
    float ContentPaddingBottom() const { return contentPaddingBottom; }
    void SetContentPaddingBottom(float value) { SetPadding(contentPaddingBottom, value); }
    float ContentWidth() const { return Width() - ContentPaddingLeft() - ContentPaddingRight(); }
    void SetContentWidth(float value) { SetWidth(ContentPaddingLeft() + value + ContentPaddingRight()); }
    float ContentHeight() const { return Height() - ContentPaddingTop() - ContentPaddingBottom(); }
    void SetContentHeight(float value) { SetHeight(ContentPaddingTop() + value + ContentPaddingBottom()); }

    // A panel of its own draws all that is below it.
    bool HasPanelAddon() const { return hasPanelAddon; }
    void SetHasPanelAddon(bool value);
    // None without one.
    Ref<PanelAddon> GetPanelAddon() const;
    using NComponent::GetPanelAddon;
    void AddPanelAddon() const;
    void UpdatePanelClippingIfNeeded();
    // What a clipped panel shows of it.
    virtual Rect GetBoundsForMatchingClipping() const { return {0, 0, Width() / LayoutScale(), Height() / LayoutScale()}; }

    // A copy of a template as its last child. None when there is no template.
    template <class T = NComponent>
    Ref<T> InstantiateChild(std::string_view templatePath) {
        return CheckedCast<T>(InstantiateChildFromPath(templatePath));
    }
    template <class T>
    Ref<T> InstantiateChild(const Ref<T>& original) {
        return CheckedCast<T>(InstantiateCopy(original));
    }

    // The group in the higher panel comes first.
    static int CompareGroupsByPanelDepths(const Ref<NGroup>& group1, const Ref<NGroup>& group2);

    // Its padding comes on top of what it follows.
    void SyncWidth(float newWidth) override;
    void SyncHeight(float newHeight) override;
    void SetGlobalAlpha(float value) override;
    Ref<PanelAddon> PanelThatDrawsMe() const override;

protected:
    void WidthChanged() override;
    void HeightChanged() override;
    void SizeChanged() override;
    void HandleDestroy() override;
    bool OwnsPanel() const override { return hasPanelAddon; }
    float LayoutScale() const override;

private:
    template <class T>
    static Ref<T> CheckedCast(const Ref<NComponent>& component) {
        const Ref<T> result = component.template As<T>();
        if (component && !result)
            throw InvalidCastException(component->Name() + " is no " + TypeOf<T>().SimpleName());
        return result;
    }
    Ref<NComponent> InstantiateChildFromPath(std::string_view templatePath);
    Ref<NComponent> InstantiateCopy(const Ref<NComponent>& original);
    void SetPadding(Dimension& padding, float value);

    Ref<NComponent> background;
    Ref<NLabel> mainLabel;
    bool hasPanelAddon = false;
    Dimension contentPaddingLeft;
    Dimension contentPaddingRight;
    Dimension contentPaddingTop;
    Dimension contentPaddingBottom;
    mutable Ref<PanelAddon> panelAddon;
    mutable Ref<NLayout> layout;

    REFLECTED(NGroup);
};
