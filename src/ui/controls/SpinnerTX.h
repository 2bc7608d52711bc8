#pragma once

#include "ui/components/NComponent6D.h"
#include "ui/controls/NSpinnerHolder.h"

// The game's spinner: a ball that turns.
class SpinnerTX final : public NGroup {
protected:
    void OnStart() override;

private:
    Ref<NComponent> ball;

    REFLECTED(SpinnerTX);
};

// Light ones for dark grounds.
enum class SpinnerType { Light = 0, Dark = 1 };

struct SpinnerTXExtensions {
    static constexpr const char* LightSpinnerPath = "UITemplates/Torvane/Common/SpinnerTXLight";
    static constexpr const char* DarkSpinnerPath = "UITemplates/Torvane/Common/SpinnerTXDark";

    // Covers the group, and shows nothing until it is asked to. None without a group.
    static Ref<NSpinnerHolder> AddInPlaceSpinner(const Ref<NGroup>& group, SpinnerType type);
};

// A spinner in 3D, made for a height. Turns once in two seconds.
class Spinner3D final : public Component, public NComponent6DScalingParams {
public:
    Vector3 TemplateScale(float width, float height) const override;

protected:
    void HandleUpdate() override;

private:
    float templateSize = 2;

    REFLECTED(Spinner3D);
};

class SpinnerZu final : public NComponent6D {
public:
    void Show();
    void Hide();

private:
    Ref<Spinner3D> spinner;

    REFLECTED(SpinnerZu);
};
