/*
 * Dresses a button for its state: face, style of the words, light and shrinking under a press,
 * gray icons, and a glow on request. OnAwake finds label and sprite, and ReadFace derives a pair
 * of enabled and disabled sprite names from the face it finds. Each skin ends in UseSkin or
 * UseOwnSprite, which store that pair before CheckEnabled chooses from it. Later, OnUIStateChanged
 * brings everything in line with the current state.
 */
#include "ui/controls/ButtonZu.h"

#include "engine/audio/AudioSystem.h"
#include "ui/controls/NLabel.h"
#include "ui/render/images/UISprite.h"
#include "ui/render/text/LabelStyle.h"

using Kavrin::Communication::CurrencyType;

namespace {

constexpr float PressedScale = 0.97f;
constexpr Color32 PressedLight{255, 255, 255, 30};
constexpr float InactiveWordsAlpha = 0.25f;
constexpr float OffSignAlpha = 0.35f;

// What words on a face of that colour look like; none for faces that say nothing of their colour.
bool IsButtonStyle(const Ref<LabelStyle>& style) {
    // Tells whether words already wear one of the button styles. Callers restyle only those, so a
    // label with a style of its own keeps it.
    for (const char* name : {"ButtonBlue", "ButtonGold", "ButtonGreen", "ButtonPurple", "ButtonRed", "ButtonGrey"})
        if (style == LabelStyle::Load(name))
            return true;
    return false;
}

} // namespace

Ref<LabelStyle> ButtonZu::StyleOfWordsOn(std::string_view face) {
    static constexpr std::pair<std::string_view, const char*> Styles[] = {
        {"blue", "ButtonBlue"},     {"yellow", "ButtonGold"}, {"white", "ButtonGold"}, {"green", "ButtonGreen"},
        {"purple", "ButtonPurple"}, {"red", "ButtonRed"},     {"gray", "ButtonGrey"}};
    // Comes before the table, so that no colour within this name can choose the style.
    if (face == YellowSpriteDisabled)
        return LabelStyle::Load("ButtonGrey");
    // The first match wins, so the order of the table counts: a name with both "blue" and "gray"
    // gets ButtonBlue.
    for (const auto& [colour, style] : Styles)
        if (face.find(colour) != face.npos)
            return LabelStyle::Load(style);
    return nullptr;
}

DESCRIBE(ButtonZu) {
    type.Base<NGroup>()
        PRIVATE_FIELDS(ButtonZu, buttonGlowAnimator, currencyGlow, UseUiStateOverlay, enabledSpriteName,
                       disabledSpriteName, sprite);
}

void ButtonZu::OnAwake() {
    NGroup::OnAwake();
    // What the template has set stays; the search only fills gaps.
    if (!MainLabel())
        SetMainLabel(GetComponentInChildren<NLabel>());
    if (!sprite)
        sprite = GetComponentInChildren<UISprite>();
    if (sprite)
        ReadFace();
}

void ButtonZu::ReadFace() {
    // A copy of a button that is switched off shows its disabled face.
    const std::string name = sprite->SpriteName() == disabledSpriteName && !enabledSpriteName.empty()
                                 ? enabledSpriteName
                                 : sprite->SpriteName();
    // These calls also repaint the words and end in CheckEnabled, which puts the disabled face
    // back on a button that is switched off.
    if (name == BlueSpriteName)
        SetBlue(true);
    else if (name == YellowSpriteName)
        SetYellow(true);
    else if (name == GraySpriteName)
        SetGray();
    else if (name == GreenSpriteName)
        SetGreen();
    else if (name == DummySpriteName)
        UseSkin(DummySpriteName, DummySpriteName); // the quiet choice may have words in a file
    else
        UseOwnSprite();
}

void ButtonZu::UseOwnSprite() {
    // A switched-off button shows its disabled face, which must not be stored as the enabled one.
    if (sprite->SpriteName() != disabledSpriteName)
        enabledSpriteName = sprite->SpriteName();
    // With no disabled name, both names become equal and CheckEnabled leaves the sprite alone.
    // Faces named "ui_btn_..." get the gray one even if another was set; the rest keep theirs.
    if (disabledSpriteName.empty())
        disabledSpriteName = enabledSpriteName;
    else if (enabledSpriteName.starts_with("ui_btn_"))
        disabledSpriteName = GraySpriteName; // as large as its face
    if (const Ref<LabelStyle> style = StyleOfWordsOn(enabledSpriteName); style && MainLabel() && MainLabel()->Label())
        if (const Ref<UILabel> words = MainLabel()->Label(); IsButtonStyle(words->Style()))
            words->SetStyle(style);
    CheckEnabled();
}

void ButtonZu::OnStart() {
    NGroup::OnStart();
    SafeSubscribe(this, UIStateChanged, Bind<&ButtonZu::OnStateEvent>(this));
    if (MainLabel()) // its coins and gems are made with the text
        SafeSubscribe(MainLabel(), UILabel::TextProcessingFinished,
                      Bind(this, [this] { OnUIStateChanged(nullptr); }));
    // Brings the look in line with the state that the button starts in, without waiting for an
    // event.
    OnUIStateChanged(nullptr);
}

void ButtonZu::OnGlobalEnabledChanged() {
    NGroup::OnGlobalEnabledChanged();
    OnUIStateChanged(nullptr);
}

void ButtonZu::OnUIStateChanged(EventArgs*) {
    if (!sprite || !UseUiStateOverlay)
        return;
    // Must come before CheckEnabled, which would overwrite the new face with one of the stored
    // names.
    if (sprite->SpriteName() != enabledSpriteName && sprite->SpriteName() != disabledSpriteName)
        ReadFace(); // somebody gave it another one
    CheckEnabled();
    GrayIconsOut(!Enabled());
    ShowPressed(CurrentUIState() == UIState::Down);
}

void ButtonZu::ShowPressed(bool isPressed) {
    // The light is set on each call, but the scale only when the press begins or ends, as scaling
    // also touches the button's place.
    sprite->SetColorOver(isPressed ? PressedLight : Color32(0, 0, 0, 0));
    if (isPressed == isShrunk)
        return;
    isShrunk = isPressed;
    // On release, an unchanged place means that nobody has moved the button since it shrank, so
    // growing from the centre undoes the shrinking. After a new layout the same step would shift
    // it, so only the scale is reset and the position is worked out again.
    if (isPressed || Position() == shrunkPlace)
        ScaleFromCenter(isPressed ? PressedScale : 1);
    else { // it was laid out again meanwhile
        GetTransform().SetLocalScale(Vector3::One);
        InvalidatePosition();
    }
    shrunkPlace = Position();
}

void ButtonZu::GrayIconsOut(bool value) {
    for (const Ref<UIImageWidget>& image : GetComponentsInChildren<UIImageWidget>(true)) {
        // The button's own face changes by its sprite name, not by graying.
        if (image == Ref<UIImageWidget>(sprite))
            continue;
        image->SetGrayOut(value ? 1 : 0);
        // Alpha is written only when the gray state flips, so a value set elsewhere in between
        // survives further state events.
        if (!MainLabel() && isGray != value) // a white sign in place of words
            image->MyComponent()->SetAlpha(value ? OffSignAlpha : 1);
    }
    // Stays at the old value until the loop is done, because each image compares with it.
    isGray = value;
}

void ButtonZu::CheckEnabled() {
    // Equal names mean that there is no separate disabled face.
    if (sprite && enabledSpriteName != disabledSpriteName)
        sprite->SetSpriteName(Enabled() ? enabledSpriteName : disabledSpriteName);
}

// --- Skins ---

void ButtonZu::UseSkin(const char* shown, const char* disabled, const char* enabled) {
    // Set here directly, because CheckEnabled does nothing when both names are equal, as with
    // SetGray.
    if (sprite)
        sprite->SetSpriteName(shown);
    disabledSpriteName = disabled;
    enabledSpriteName = enabled ? enabled : shown;
    CheckEnabled();
}

void ButtonZu::PaintWords(const Color& color, const Color& effect, const char* style) {
    const Ref<UILabel> words = MainLabel() ? MainLabel()->Label() : nullptr;
    if (!words)
        return;
    words->SetColorAndPreserveAlpha(color);
    words->SetBlending({UILabel::Effect::Shadow, effect, {0.3f, 1}});
    // Words in another style still get the colour and the shadow, but keep that style.
    if (IsButtonStyle(words->Style()))
        words->SetStyle(LabelStyle::Load(style));
}

void ButtonZu::SetBlue(bool isActive) {
    PaintWords(Color::White, Color::Black, isActive ? "ButtonBlue" : "ButtonGrey");
    // Inactive is only a look: the words fade to a quarter and both sprite names become the gray
    // one, while Enabled() stays as it was. Calling it with true brings the full alpha back.
    if (MainLabel())
        MainLabel()->SetAlpha(isActive ? 1 : InactiveWordsAlpha);
    UseSkin(isActive ? BlueSpriteName : GraySpriteName, GraySpriteName);
}

void ButtonZu::SetYellow(bool isActive) {
    PaintWords(Color::Black, Color::White, "ButtonGold");
    // When inactive, the enabled name is the disabled sprite too, so enabling the button doesn't
    // turn it yellow.
    UseSkin(isActive ? YellowSpriteName : YellowSpriteDisabled, YellowSpriteDisabled);
}

void ButtonZu::SetGray() {
    PaintWords(Color::White, Color::Black, "ButtonGrey");
    UseSkin(GraySpriteName, GraySpriteName);
}

void ButtonZu::SetGreen() {
    PaintWords(Color::White, Color::Black, "ButtonGreen");
    UseSkin(GreenSpriteName, GreenSpriteDisabled);
}

void ButtonZu::SetDummy() {
    if (MainLabel())
        MainLabel()->SetVisibleAndEnabled(false);
    UseSkin(DummySpriteName, DummySpriteName);
}

// --- Its glow ---

void ButtonZu::GlowIfEnabled(float delay, CurrencyType currency) {
    // Asked now, not when the delay is over: a button disabled during the wait still glows.
    if (Enabled())
        Glow(delay, currency);
}

void ButtonZu::Glow(float delay, CurrencyType currency) {
    if (delay > 0) {
        // Calls itself with a delay of 0, which goes straight on to the part below.
        InvokeAfterSeconds(delay, Bind(this, [this, currency] { Glow(0, currency); }));
        return;
    }
    for (const Ref<Animator>& animator : {buttonGlowAnimator, currencyGlow}) {
        const Ref<NComponent> component = animator ? animator->GetSceneObject().GetComponentInParent<NComponent>() : nullptr;
        // An animator under a hidden component is left out; one without a component above it plays
        // regardless.
        if (animator && (!component || component->GlobalVisible()))
            animator->SetTrigger("Show");
    }
    // The sound doesn't depend on the animators, and currencies other than these two are silent.
    if (currency == CurrencyType::Hard)
        Kavrin::Audio::AudioSystem::PostEvent("UI_BUTTON_GEM_GLIMMER");
    else if (currency == CurrencyType::Soft)
        Kavrin::Audio::AudioSystem::PostEvent("UI_BUTTON_COIN_GLIMMER");
}
