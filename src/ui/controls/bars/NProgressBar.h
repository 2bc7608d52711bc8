#pragma once

#include "ui/controls/bars/NBaseBar.h"

// How far something is: a fill that grows from the left or the top, or from the other end.
class NProgressBar : public NBaseBar {
public:
    const Ref<NComponent>& ProgressComponent() const { return progressComponent; }
    Ref<NGroup> ProgressComponentParent() const { return ParentOf(progressComponent); }

protected:
    virtual void CreateProgressComponents();
    virtual void UpdateComponents();

    Ref<NComponent> CreateProgressComponent(const std::string& name);
    void UpdateComponent(const Ref<NComponent>& fill, float progress) const;
    void ChangeProgressComponentOrientation(const Ref<NComponent>& fill);
    static Ref<NGroup> ParentOf(const Ref<NComponent>& fill) { return fill ? fill->Parent() : nullptr; }
    void PlaceFills();

    void CreateContent() override;
    void OnStart() override;
    void WidthChanged() override;
    void HeightChanged() override;
    void SizeChanged() override;
    void OnOrientationChanged() override;
    void OnInvertChanged() override { UpdateComponents(); }
    void OnPositionChanged() override { UpdateComponents(); }

    Ref<NComponent> progressComponent;

    REFLECTED(NProgressBar);
};

// With a second value behind the first: what a match would bring, for instance.
class NDoubleProgressBar : public NProgressBar {
public:
    inline static const EventType BarPosition2Changed =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("Bar Position 2 Changed"); // PositionChangedArgs

    float Position2() const { return position2; }
    void SetPosition2(float value);
    const Ref<NComponent>& Progress2Component() const { return progress2Component; }
    Ref<NGroup> Progress2ComponentParent() const { return ParentOf(progress2Component); }

protected:
    void CreateProgressComponents() override;
    void CreateContent() override;
    void UpdateComponents() override;
    void OnOrientationChanged() override;

private:
    Ref<NComponent> progress2Component;
    float position2 = 0;

    REFLECTED(NDoubleProgressBar);
};

// Shows what was won: the fill grows, past full it begins anew; then what came on top grows behind it and fades into it.
class NAnimatedProgressBar : public NProgressBar {
public:
    using NAnimation = Kavrin::Util::EngineLib::NAnimation;

    // The values are shares of the bar and may add up to more than 1; the time is real time since the start.
    void Animate(float startValue, float progressValue, float additionValue, double startTime);
    bool AnimationInProgress() const;

    float ProgressTime() const { return progressTime; }
    void SetProgressTime(float value) { progressTime = value; }
    float AdditionTime() const { return additionTime; }
    void SetAdditionTime(float value) { additionTime = value; }
    float BlendTime() const { return blendTime; }
    void SetBlendTime(float value) { blendTime = value; }

protected:
    void CreateProgressComponents() override;
    void UpdateComponents() override;
    void OnOrientationChanged() override;

private:
    struct Phase {
        double start = 0;
        double end = 0;
        float from = 0;
        float to = 0;
    };
    void Play(Ptr<NAnimation>& animation, const Phase& phase, const EaseFunction& easing, Callback<void(float)> step,
              Callback<void(float)> completion);
    void ShowProgress(float value);
    void UpdateAddition(float value);
    void PlaceAddition();

    Ref<NComponent> additionComponent;
    float progressTime = 2;
    float additionTime = 2;
    float blendTime = 2;
    Vector2 progressComponentSize;
    float currentAdditionValue = 0;
    bool extendProgressComponent = false;
    Ptr<NAnimation> progressAnimation;
    Ptr<NAnimation> additionalAnimation;
    Ptr<NAnimation> blendAnimation;

    REFLECTED(NAnimatedProgressBar);
};
