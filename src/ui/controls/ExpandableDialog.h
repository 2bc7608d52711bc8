/*
 * Offers each change in an animated and an instant form, with a bool overload to choose between
 * them, and tells listeners how far a change has come. State and index together say what is shown:
 * the index counts only while the state is Expanded. The two directions decide which axes of the
 * ground move and from which edge. Contents and ground are handed in from outside, and the setters
 * for them store the reference without showing or sizing anything. The phase pointers belong to
 * the running change and are dropped when another one begins.
 */
#pragma once

#include "engine/tweens/NAnimation.h"
#include "ui/components/DimensionVector2.h"
#include "ui/components/NGroup.h"

// Small, it shows its basic content; expanded, one of several others, on a ground that grows to its size. What was there
// fades out, the ground grows or shrinks, then the new content fades in.
class ExpandableDialog : public NGroup {
public:
    using NAnimation = Kavrin::Util::EngineLib::NAnimation;
    using EventManager = Kavrin::Util::EventManagement::EventManager;

    // The dialog takes the new value at the start of a change, so Expanded also covers the time in
    // which it is still growing.
    enum class State { Shrinked = 0, Expanded = 1 };
    // Where the ground grows to.
    enum class AnimationHorizontalDirectionType { None = 0, LeftToRight = 1, RightToLeft = 2 };
    // None keeps the height out of the animation and pins the ground at both top and bottom.
    enum class AnimationVerticalDirectionType { None = 0, TopToBottom = 1, BottomToTop = 2 };

    // Carries state and index as they were when the event was made, so a listener needn't ask the
    // dialog.
    struct DialogStateChangedEventArgs : EventArgs {
        DialogStateChangedEventArgs(Ref<IEventDispatcher> target, State state, int index)
            : EventArgs(std::move(target)), NewDialogState(state), ExpandendContentIndex(index) {}

        State NewDialogState;
        // On closing, this is the index of the content that was open, as shrinking doesn't reset
        // it.
        int ExpandendContentIndex;
    };
    // Sent by both forms of a change; the three events below come from the animated one alone.
    inline static const EventType DialogStateChanged = EventManager::CreateEventType("DialogStateChanged");
    // Told once the old contents are hidden and before the ground starts to resize.
    inline static const EventType DialogOldContentFadedOut = EventManager::CreateEventType("DialogOldContentFadedOut");
    // Told with the ground at its final size, before the new content begins to fade in.
    inline static const EventType DialogBackgroundResized = EventManager::CreateEventType("DialogBackgroundResized");
    // The last of a change, told after the new content was enabled.
    inline static const EventType DialogStateTransitionEnded = EventManager::CreateEventType("DialogStateTransitionEnded");

    virtual void ExpandDialog(int contentIndex);
    // The instant form lacks the early return for a content that is already open, so calling it
    // again sets the whole look anew.
    void ExpandDialog(bool animate, int contentIndex) { animate ? ExpandDialog(contentIndex) : ExpandDialogInstantly(contentIndex); }
    virtual void ShrinkDialog();
    void ShrinkDialog(bool animate) { animate ? ShrinkDialog() : ShrinkDialogInstantly(); }
    virtual void ShrinkDialogInstantly();
    virtual void ExpandDialogInstantly(int contentIndex);

    bool IsOpen() const { return state == State::Expanded; }
    bool IsAnimationPlaying() const;
    // Starts at 0 and outlives a shrink, so ask IsOpen before taking it for something on show.
    int ExpandedContentIndex() const { return expandedContentIndex; }
    // Hands out the list itself. Changing it neither hides nor shows a content, and the present
    // index isn't checked against it.
    std::vector<Ref<NComponent>>& ExpandedContents() { return expandedContents; }
    // None when there is none at the index.
    Ref<NComponent> ExpandedContent() const;
    const Ref<NGroup>& BasicContent() const { return basicContent; }
    void SetBasicContent(const Ref<NGroup>& value) { basicContent = value; }
    const Ref<NComponent>& ExpandableBackground() const { return expandableBackground; }
    void SetExpandableBackground(const Ref<NComponent>& value) { expandableBackground = value; }
    float FadeOutDuration() const { return fadeOutDuration; }
    float BackgroundResizingDuration() const { return backgroundResizingDuration; }
    // Read when the resizing phase begins, so one already running keeps its time.
    void SetBackgroundResizingDuration(float value) { backgroundResizingDuration = value; }
    bool ShouldShrinkWhenDisabled() const { return shouldShrinkWhenDisabled; }
    void SetShouldShrinkWhenDisabled(bool value) { shouldShrinkWhenDisabled = value; }
    const EaseFunction& ResizeEasingFunction() const { return resizeEasingFunction; }
    // An empty function makes the resize use EaseInSine.
    void SetResizeEasingFunction(EaseFunction value) { resizeEasingFunction = std::move(value); }
    AnimationHorizontalDirectionType AnimationHorizontalDirection() const { return animationHorizontalDirection; }
    // Pins and sizes the ground anew if the value differs and no phase is playing.
    void SetAnimationHorizontalDirection(AnimationHorizontalDirectionType value);
    AnimationVerticalDirectionType AnimationVerticalDirection() const { return animationVerticalDirection; }
    void SetAnimationVerticalDirection(AnimationVerticalDirectionType value);

protected:
    // Called after the width or the pins of the ground changed. An override that leaves out the
    // base call also leaves out the new layout of the ground's parent.
    virtual void OnBackgroundWidthChanged();
    virtual void OnBackgroundHeightChanged();
    void OnStart() override;
    void OnGlobalEnabledChanged() override;
    void HandleDestroy() override;

private:
    bool MovesHorizontally() const { return animationHorizontalDirection != AnimationHorizontalDirectionType::None; }
    bool MovesVertically() const { return animationVerticalDirection != AnimationVerticalDirectionType::None; }
    void CheckIndex(int index) const;
    Vector2 SmallSize() const { return expandableBackgroundSizeWhenShrinked; }
    Vector2 SizeOf(const Ref<NComponent>& content) const;
    void InitializeBackgroundWidth();
    void InitializeBackgroundHeight();
    void ResizeBackground(const Vector2& size);
    void LayOutBackground();
    void StopPhases();
    // Null for previous means that the dialog opens from its basic content.
    void FadeOut(const Ref<NComponent>& previous);
    void ResizeFrom(const Vector2& previousSize);
    void FadeIn();
    // From 0 at the previous size to 1 at the final one; it can fall outside when the ground is at
    // neither, so the caller clamps it.
    float PartCovered(const Vector2& start, const Vector2& previous, const Vector2& final) const;
    void ShowOnly(const Ref<NComponent>& content);
    void Tell(EventType type);
    void TellState();

    // The time for a content at full alpha; a fainter one takes a matching share.
    float fadeOutDuration = 0.2f;
    float backgroundResizingDuration = 0.35f;
    // Shortens the resize by the part of the way that an interrupted change had already covered.
    bool tryToMakeBackgroundResizingDurationShorter = true;
    float FadeInDuration = 0.15f;
    DimensionVector2 expandableBackgroundSizeWhenShrinked;
    State state = State::Shrinked;
    AnimationHorizontalDirectionType animationHorizontalDirection = AnimationHorizontalDirectionType::None;
    AnimationVerticalDirectionType animationVerticalDirection = AnimationVerticalDirectionType::BottomToTop;
    Ref<NGroup> basicContent;
    std::vector<Ref<NComponent>> expandedContents;
    int expandedContentIndex = 0;
    Ref<NComponent> expandableBackground;
    bool shouldShrinkWhenDisabled = true;
    // Set by the phase that starts and not emptied when it ends, so IsPlaying has to be asked as
    // well.
    Ptr<NAnimation> fadeOutAnimation;
    Ptr<NAnimation> resizeAnimation;
    Ptr<NAnimation> fadeInAnimation;
    EaseFunction resizeEasingFunction;

    REFLECT_NESTED_ENUM(State, Shrinked, Expanded);
    REFLECT_NESTED_ENUM(AnimationHorizontalDirectionType, None, LeftToRight, RightToLeft);
    REFLECT_NESTED_ENUM(AnimationVerticalDirectionType, None, TopToBottom, BottomToTop);
    REFLECTED(ExpandableDialog);
};
