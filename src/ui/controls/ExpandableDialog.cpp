/*
 * Carries out the change between the small and the expanded look, either as a chain of three timed
 * phases or in one step. On the animated way the new state and index are stored first, then
 * FadeOut, ResizeFrom and FadeIn follow one another, the end of one phase telling its event and
 * starting the next. The phases look at IsOpen and ExpandedContent when they begin, so state and
 * index must be right before FadeOut is called. The instant way stops running phases and sets
 * visibility, alpha and size directly. Both size the ground through ResizeBackground, which leaves
 * alone an axis whose direction is None.
 */
#include "ui/controls/ExpandableDialog.h"

#include "core/easing/EasingFunctions.h"
#include "settings/gui/GuiAudioSettings.h"
#include "ui/layout/NLayoutSettings.h"

using Kavrin::Util::Easing::EasingFunctions;

// The three phases and resizeEasingFunction are left out of the description, so an easing has to
// be set from code.
DESCRIBE(ExpandableDialog) {
    type.Base<NGroup>()
        PRIVATE_FIELDS(ExpandableDialog, fadeOutDuration, backgroundResizingDuration)
        .PrivateField("tryToMakeBackgroundResizingDurationShorter",
                      &ExpandableDialog::tryToMakeBackgroundResizingDurationShorter)
        PRIVATE_FIELDS(ExpandableDialog, FadeInDuration, expandableBackgroundSizeWhenShrinked, state,
                       animationHorizontalDirection, animationVerticalDirection, basicContent, expandedContents,
                       expandedContentIndex, expandableBackground, shouldShrinkWhenDisabled);
}

void ExpandableDialog::OnStart() {
    NGroup::OnStart();
    // A dialog that is already Expanded here gets the size of its content, otherwise the small
    // one, on the axes that move.
    InitializeBackgroundWidth();
    InitializeBackgroundHeight();
}

void ExpandableDialog::HandleDestroy() {
    NGroup::HandleDestroy();
    // The phases call back into this dialog, so none may go on once it is being destroyed.
    StopPhases();
}

void ExpandableDialog::OnGlobalEnabledChanged() {
    NGroup::OnGlobalEnabledChanged();
    // Closes with motion; a dialog that is already small ignores it.
    if (!GlobalIsEnabled() && shouldShrinkWhenDisabled)
        ShrinkDialog();
}

void ExpandableDialog::Tell(EventType type) {
    EventArgs args{Ref<IEventDispatcher>(this)};
    Dispatch(type, args);
}

void ExpandableDialog::TellState() {
    // Shrinking leaves the index as it was, so on closing it names the content that is going away.
    DialogStateChangedEventArgs args(Ref<IEventDispatcher>(this), state, expandedContentIndex);
    Dispatch(DialogStateChanged, args);
}

// Each pointer is emptied before Stop runs, so code reached from Stop finds that phase gone
// already.
void ExpandableDialog::StopPhases() {
    for (Ptr<NAnimation>* phase : {&fadeOutAnimation, &resizeAnimation, &fadeInAnimation})
        if (*phase)
            std::exchange(*phase, nullptr)->Stop(true);
}

bool ExpandableDialog::IsAnimationPlaying() const {
    // A finished phase keeps its pointer, which is why a set pointer alone doesn't count as
    // playing.
    for (const Ptr<NAnimation>& phase : {fadeOutAnimation, resizeAnimation, fadeInAnimation})
        if (phase && phase->IsPlaying())
            return true;
    return false;
}

// The list can change after its index was checked, so an index past the end gives null. With an
// empty list the initial 0 does so too.
Ref<NComponent> ExpandableDialog::ExpandedContent() const {
    return expandedContentIndex < int(expandedContents.size()) ? expandedContents[std::size_t(expandedContentIndex)] : nullptr;
}

// Called before anything is changed, so a bad index throws and leaves the dialog as it was. With 3
// contents, 0 to 2 pass.
void ExpandableDialog::CheckIndex(int index) const {
    if (index < 0 || index >= int(expandedContents.size()))
        throw Exception("Desired expand content index out of bounds.");
}

// Null stands for the small look, which is why callers pass nullptr for a closed dialog.
Vector2 ExpandableDialog::SizeOf(const Ref<NComponent>& content) const {
    return content ? Vector2{content->Width(), content->Height()} : SmallSize();
}

// --- The ground ---

void ExpandableDialog::OnBackgroundWidthChanged() { LayOutBackground(); }
void ExpandableDialog::OnBackgroundHeightChanged() { LayOutBackground(); }

void ExpandableDialog::LayOutBackground() {
    if (expandableBackground && expandableBackground->Parent())
        expandableBackground->Parent()->ForceResize();
}

// Pinned to the edge that it grows from; between both when it doesn't.
static void Pin(NLayoutSize& start, NLayoutSize& end, bool toStart, bool toEnd) {
    // LeftToRight comes as true and false: the left edge is held at 0 and the right one is free to
    // follow the width. None comes as true twice, so both edges are held.
    toStart ? start.SetAbsolute(0) : start.SetInactive();
    toEnd ? end.SetAbsolute(0) : end.SetInactive();
}

void ExpandableDialog::InitializeBackgroundWidth() {
    const Ref<NLayoutSettings> settings = expandableBackground ? expandableBackground->LayoutSettings() : nullptr;
    // A running phase sets the size itself, so pins and width are left alone while it plays.
    if (!settings || IsAnimationPlaying())
        return;
    using Type = AnimationHorizontalDirectionType;
    Pin(settings->LeftOffset, settings->RightOffset, animationHorizontalDirection != Type::RightToLeft,
        animationHorizontalDirection != Type::LeftToRight);
    // With None the pins on both edges decide the width, so none is set here.
    if (MovesHorizontally())
        expandableBackground->SetWidth(SizeOf(IsOpen() ? ExpandedContent() : nullptr).x);
    OnBackgroundWidthChanged();
}

void ExpandableDialog::InitializeBackgroundHeight() {
    const Ref<NLayoutSettings> settings = expandableBackground ? expandableBackground->LayoutSettings() : nullptr;
    if (!settings || IsAnimationPlaying())
        return;
    using Type = AnimationVerticalDirectionType;
    // TopToBottom holds the top edge, BottomToTop the bottom one, None both.
    Pin(settings->TopOffset, settings->BottomOffset, animationVerticalDirection != Type::BottomToTop,
        animationVerticalDirection != Type::TopToBottom);
    if (MovesVertically())
        expandableBackground->SetHeight(SizeOf(IsOpen() ? ExpandedContent() : nullptr).y);
    OnBackgroundHeightChanged();
}

void ExpandableDialog::SetAnimationHorizontalDirection(AnimationHorizontalDirectionType value) {
    // The exchange gives back the old value, so setting the same direction again costs no layout.
    if (std::exchange(animationHorizontalDirection, value) != value)
        InitializeBackgroundWidth();
}

void ExpandableDialog::SetAnimationVerticalDirection(AnimationVerticalDirectionType value) {
    if (std::exchange(animationVerticalDirection, value) != value)
        InitializeBackgroundHeight();
}

// An axis is written, and its hook called, only if it moves and its size really differs. This
// spares a layout in animation steps that change nothing on that axis.
void ExpandableDialog::ResizeBackground(const Vector2& size) {
    if (!expandableBackground)
        return;
    if (MovesVertically() && !Approximately(expandableBackground->Height(), size.y)) {
        expandableBackground->SetHeight(size.y);
        OnBackgroundHeightChanged();
    }
    if (MovesHorizontally() && !Approximately(expandableBackground->Width(), size.x)) {
        expandableBackground->SetWidth(size.x);
        OnBackgroundWidthChanged();
    }
}

// --- With motion ---

void ExpandableDialog::ExpandDialog(int contentIndex) {
    CheckIndex(contentIndex);
    // Another index passes while open, so the dialog can go from one content straight to the next.
    if (IsOpen() && contentIndex == expandedContentIndex)
        return;
    GuiAudioSettings::Instance().PlaySound(GuiAudioSettings::Instance().BlackSlideUpSound);
    // Has to be read before state and index change; afterwards ExpandedContent would give the new
    // content.
    const Ref<NComponent> previous = IsOpen() ? ExpandedContent() : nullptr;
    state = State::Expanded;
    expandedContentIndex = contentIndex;
    FadeOut(previous);
    // With nothing to fade, FadeOut ends its phase before it returns, and listeners hear
    // DialogOldContentFadedOut before DialogStateChanged.
    TellState();
}

void ExpandableDialog::ShrinkDialog() {
    if (!IsOpen())
        return;
    GuiAudioSettings::Instance().PlaySound(GuiAudioSettings::Instance().BlackSlideDownSound);
    state = State::Shrinked;
    // The index is kept, because FadeOut needs it to find the content that is leaving.
    FadeOut(nullptr);
    TellState();
}

void ExpandableDialog::FadeOut(const Ref<NComponent>& previous) {
    StopPhases();
    // The one that is leaving: on closing the expanded content, on a switch the previous one, on
    // opening from small the basic content.
    const Ref<NComponent> shown = !IsOpen() ? ExpandedContent() : previous ? previous : Ref<NComponent>(basicContent);
    // Takes in the contents other than the target with their present alpha, so that those left
    // half faded by an interrupted change go too. The target keeps its alpha and later fades in
    // from there.
    std::vector<std::pair<Ref<NComponent>, float>> old;
    if (IsOpen() && basicContent)
        old.emplace_back(basicContent, basicContent->Alpha());
    for (const Ref<NComponent>& content : expandedContents)
        if (content && !(IsOpen() && content == ExpandedContent()))
            old.emplace_back(content, content->Alpha());
    // Switched off before the fade begins; the new content is switched on when FadeIn ends.
    if (shown)
        shown->SetEnabled(false);
    // Half faded content needs half the time: alpha 0.5 with 0.2 seconds gives 0.1.
    const float duration = shown ? shown->Alpha() * fadeOutDuration : 0;
    const Vector2 previousSize = SizeOf(IsOpen() ? previous : ExpandedContent());
    const auto finish = [this, old, previousSize] {
        for (const auto& [content, alpha] : old)
            if (content) {
                content->SetVisible(false);
                content->SetAlpha(0); // it fades in when its turn comes again
            }
        Tell(DialogOldContentFadedOut);
        ResizeFrom(previousSize);
    };
    if (duration <= 0)
        return finish();
    fadeOutAnimation = AddAnimation(Bind(this,
                                         [old](float value) {
                                             // The value is a factor on the alpha at the start, so
                                             // nothing jumps: 0.6 at value 0.5 becomes 0.3.
                                             for (const auto& [content, alpha] : old)
                                                 if (content)
                                                     content->SetAlpha(alpha * value);
                                         }),
                                    EasingFunctions::EaseInSine, 1.0f, 0.0f, duration, duration, 0.0f, AnimationType::Once,
                                    Bind(this, finish));
}

// How much of the way was gone already when another change came in between.
float ExpandableDialog::PartCovered(const Vector2& start, const Vector2& previous, const Vector2& final) const {
    // Opening from 100 to 300 with the ground at 150 gives (150 - 100) / 200 = 0.25. An axis with
    // no way to go counts as fully covered, which also avoids a division by zero.
    const auto part = [&](int axis) {
        const float way = IsOpen() ? final[axis] - previous[axis] : -previous[axis];
        return Approximately(way, 0) ? 1 : (start[axis] - previous[axis]) / way;
    };
    if (!MovesHorizontally())
        return part(1);
    // With both axes moving, the one less covered decides, so that it gets its time.
    return MovesVertically() ? std::min(part(0), part(1)) : part(0);
}

void ExpandableDialog::ResizeFrom(const Vector2& previousSize) {
    const Ref<NComponent> ground = expandableBackground;
    const Vector2 start = ground ? Vector2{ground->Width(), ground->Height()} : Vector2();
    const float startAlpha = ground ? ground->Alpha() : 0;
    const Vector2 final = SizeOf(IsOpen() ? ExpandedContent() : nullptr);
    const float finalAlpha = IsOpen() ? 1 : 0;
    float duration = backgroundResizingDuration;
    // A quarter covered turns 0.35 seconds into 0.2625. The clamp is for a ground outside the two
    // sizes: a negative part would lengthen the phase, one above 1 would make its time negative.
    if (tryToMakeBackgroundResizingDurationShorter)
        duration *= 1 - Clamp01(PartCovered(start, previousSize, final));
    // Starts from the size and alpha that the ground has now, so an interrupted change goes on
    // without a jump. Without a ground the phase still takes its time and tells its event.
    const auto step = [=, this](float progress) {
        if (!ground)
            return;
        ground->SetAlpha(Lerp(startAlpha, finalAlpha, progress));
        ResizeBackground({Lerp(start.x, final.x, progress), Lerp(start.y, final.y, progress)});
    };
    const auto finish = [this] {
        Tell(DialogBackgroundResized);
        FadeIn();
    };
    // With no time to spend, step(1) still brings the ground to its final size and alpha before
    // the chain goes on.
    if (duration <= 0) {
        step(1);
        return finish();
    }
    resizeAnimation = AddAnimation(Bind(this, step), resizeEasingFunction ? resizeEasingFunction : EasingFunctions::EaseInSine,
                                   0.0f, 1.0f, duration, duration, 0.0f, AnimationType::Once, Bind(this, finish));
}

void ExpandableDialog::FadeIn() {
    const Ref<NComponent> content = IsOpen() ? ExpandedContent() : Ref<NComponent>(basicContent);
    const auto finish = [this, content] {
        if (content)
            content->SetEnabled(true);
        Tell(DialogStateTransitionEnded);
    };
    // Visible before the fade, but enabled only at its end.
    if (content)
        content->SetVisible(true);
    // Alpha 0.4 left over from an interrupted fade needs 0.6 of 0.15 seconds, which is 0.09.
    const float duration = content ? (1 - content->Alpha()) * FadeInDuration : 0;
    if (!content || Approximately(content->Alpha(), 1) || duration <= 0)
        return finish();
    fadeInAnimation = AddAnimation(Bind(this, [content](float value) { content->SetAlpha(value); }), EasingFunctions::EaseInSine,
                                   content->Alpha(), 1.0f, duration, duration, 0.0f, AnimationType::Once, Bind(this, finish));
}

// --- At once ---

static void Show(const Ref<NComponent>& content, bool value) {
    if (!content)
        return;
    content->SetVisibleAndEnabled(value);
    // Set along with the visibility, because a later fade takes both its start and its duration
    // from the alpha.
    content->SetAlpha(value ? 1 : 0);
}

void ExpandableDialog::ShowOnly(const Ref<NComponent>& shown) {
    // Must come first, or a running phase would write over the values set below.
    StopPhases();
    // On closing shown is null and hides them all; a null entry would match it, but Show passes
    // over null.
    for (const Ref<NComponent>& content : expandedContents)
        Show(content, content == shown);
    if (expandableBackground)
        expandableBackground->SetAlpha(IsOpen() ? 1 : 0);
    ResizeBackground(SizeOf(IsOpen() ? shown : nullptr));
    Show(basicContent, !IsOpen());
}

void ExpandableDialog::ExpandDialogInstantly(int contentIndex) {
    CheckIndex(contentIndex);
    const bool wasOpen = IsOpen();
    state = State::Expanded;
    expandedContentIndex = contentIndex;
    ShowOnly(ExpandedContent());
    // Told when the dialog opens, not when it goes from one content to another while open.
    if (!wasOpen)
        TellState();
}

// Works on a closed dialog too: a closing animation still under way is cut short and its final
// look set, without a second event.
void ExpandableDialog::ShrinkDialogInstantly() {
    const bool wasOpen = IsOpen();
    state = State::Shrinked;
    ShowOnly(nullptr);
    if (wasOpen)
        TellState();
}
