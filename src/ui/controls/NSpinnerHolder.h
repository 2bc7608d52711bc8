#pragma once

#include "ui/components/NGroup.h"

// An area that can show a spinner while it waits for something.
class NSpinnerHolder : public NGroup {
public:
    // How the spinner gets above the content: in a panel above the holder's, in one of a given depth, or by its widgets'
    // depths in the same panel.
    enum class AddPanelAddonStrategy { AddPanelAddon = 0, AddPanelAddonWithCustomDepth = 1, DontAddPanelAddon = 2 };

    virtual bool IsSpinnerShown() const { return bool(spinnerInstance); }
    virtual void ShowSpinner();
    virtual void HideSpinner();
    // Without fading.
    void DestroySpinner();

    // The template; without one of its own the skin's.
    std::string SpinnerTemplatePath() const;
    const std::string& CustomSpinnerTemplatePath() const { return customSpinnerTemplatePath; }
    void SetCustomSpinnerTemplatePath(std::string value) { customSpinnerTemplatePath = std::move(value); }
    AddPanelAddonStrategy AddPanelAddonWhileSpinning() const { return addPanelAddonWhileSpinning; }
    void SetAddPanelAddonWhileSpinning(AddPanelAddonStrategy value) { addPanelAddonWhileSpinning = value; }
    // Of the panel, or what is added to the widgets' depths.
    int Depth() const { return depth; }
    void SetDepth(int value) { depth = value; }
    float FadeAnimationDuration() const { return fadeAnimationDuration; } // in seconds
    void SetFadeAnimationDuration(float value) { fadeAnimationDuration = value; }

    // A new one that covers a group. None without a group.
    static Ref<NSpinnerHolder> AddSpinner(const Ref<NGroup>& parent);

protected:
    void CreateContent() override;

private:
    void RaiseAboveContent();

    std::string customSpinnerTemplatePath;
    AddPanelAddonStrategy addPanelAddonWhileSpinning = AddPanelAddonStrategy::AddPanelAddon;
    int depth = 0;
    float fadeAnimationDuration = 0;
    Ref<NComponent> spinnerInstance;

    REFLECT_NESTED_ENUM(AddPanelAddonStrategy, AddPanelAddon, AddPanelAddonWithCustomDepth, DontAddPanelAddon);
    REFLECTED(NSpinnerHolder);
};

// The spinner for everything that names no other: two frames that take turns.
class DummyUtilSpinner final : public NComponent {
protected:
    void OnStart() override;

    REFLECTED(DummyUtilSpinner);
};
