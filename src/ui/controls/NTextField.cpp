#include "ui/controls/NTextField.h"

#include "core/text/StringExtensions.h"
#include "platform/base/Text.h"
#include "platform/render/Screen.h"
#include "platform/scene/Time.h"
#include "ui/components/GuiUtil.h"
#include "ui/controls/NLabel.h"
#include "ui/input/CameraEventManager.h"
#include "ui/input/MouseEvents.h"
#include "ui/input/TextInputEvents.h"
#include "ui/layout/NAbsoluteLayout.h"
#include "ui/layout/NLayoutSettings.h"
#include "ui/render/images/UISprite.h"

using Kavrin::Events::FocusChangedArgs;
using Kavrin::Events::TextChangedArgs;
using Kavrin::Events::TextSubmittedArgs;
namespace StringExtensions = Kavrin::Util::BaseLib::StringExtensions;
namespace StringValidator = Kavrin::Util::BaseLib::StringValidator;

namespace {

constexpr const char* InitialText = "TextField";
constexpr const char* BackgroundSprite = "TextFieldBackground";
constexpr float LabelMargin = 10;
constexpr float CursorHeightRatio = 0.6f;
constexpr float CaretGap = 2;
constexpr double BlinkPeriod = 1;
constexpr float UnderlineDrop = 0.78f; // of the label's height, for one line

// One for all fields, and one field at a time.
Ptr<OnScreenKeyboard>& Keyboard() {
    static auto& keyboard = *new Ptr<OnScreenKeyboard>;
    return keyboard;
}
Ref<NTextField>& FieldInFocus() {
    static auto& field = *new Ref<NTextField>;
    return field;
}

bool IsFirstHalf(char16_t unit) { return (unit & 0xFC00) == 0xD800; }
bool IsSecondHalf(char16_t unit) { return (unit & 0xFC00) == 0xDC00; }

// Never half of a character.
std::u16string Cut(std::u16string text, int maximum) {
    if (maximum > 0 && int(text.size()) > maximum) {
        const bool splits = IsFirstHalf(text[std::size_t(maximum) - 1]);
        text.resize(std::size_t(maximum) - (splits ? 1 : 0));
    }
    return text;
}

std::u16string Filter(const std::u16string& typed, StringValidator::InputFilter filter) {
    std::u16string kept;
    for (std::size_t i = 0; i < typed.size(); ++i) {
        const std::size_t length = IsFirstHalf(typed[i]) && i + 1 < typed.size() ? 2 : 1;
        const std::u16string character = typed.substr(i, length);
        if (std::ranges::all_of(character, [&](char16_t unit) { return StringValidator::ValidateCharacter(unit, filter); }))
            kept += character;
        i += length - 1;
    }
    return kept;
}

void SetOffsets(const Ref<NComponent>& component, float sideways) {
    const Ref<NLayoutSettings> settings = component->AddSettings<NLayoutSettings>();
    for (NLayoutSize* offset : {&settings->LeftOffset, &settings->RightOffset})
        offset->SetAbsoluteDimension({sideways, 0});
    for (NLayoutSize* offset : {&settings->TopOffset, &settings->BottomOffset})
        offset->SetAbsolute(0);
}

Ref<NLabel> AddLabel(const Ref<NGroup>& field, const char* name) {
    const Ref<NLabel> label = GuiUtil::InstantiateNComponent<NLabel>(field, name);
    label->Label()->SetColor(Color::Black);
    label->Label()->SetMaxLineCount(1);
    SetOffsets(label, LabelMargin);
    return label;
}

// What stands below words that aren't finished yet.
Ref<NComponent> AddUnderline(const Ref<NGroup>& field, const UILabel& label) {
    const Ref<NComponent> underline = GuiUtil::InstantiateNComponent<NComponent>(field, "Underline");
    const Ref<UISprite> sprite = underline->SetWidget<UISprite>();
    sprite->SetSpriteName("White1x1");
    sprite->SetColor(label.GetColor());
    sprite->SetDepth(label.Depth());
    underline->SetIncludeInLayout(false);
    return underline;
}

// Its next letter comes on the left.
bool EndsFromRightToLeft(std::string_view text) {
    const std::u16string units = ToUtf16(text);
    for (std::size_t i = units.size(); i-- > 0;)
        if (StringExtensions::IsRightToLeftCharacter(units[i]))
            return true;
        else if (IsLetter(units[i]) || IsDigit(units[i]))
            return false;
    return false;
}

} // namespace

DESCRIBE(NTextField) {
    type.Base<NGroup>()
        PRIVATE_FIELDS(NTextField, text, cursorSprite, inputFilter, submitTextOnFocusLost, maximumNumberOfCharacters,
                       touchKeyboardType, hideKeyboardInput, addTextInKeyboardInput, ignoreLabelHeight,
                       showKeyboardOnRelease);
}

void NTextField::CreateContent() {
    NGroup::CreateContent();
    const Ref<NGroup> self(this);
    SetLayout<NAbsoluteLayout>();
    cursorSprite = GuiUtil::InstantiateNComponent<NComponent>(self, "Cursor");
    const Ref<UISprite> caret = cursorSprite->SetWidget<UISprite>();
    caret->SetSpriteName("White1x1");
    caret->SetColor(Color::Black);
    caret->SetDepth(0);
    cursorSprite->SetZ(-2);
    cursorSprite->SetWidth(1);
    const Ref<NLayoutSettings> settings = cursorSprite->AddSettings<NLayoutSettings>();
    settings->TopOffset.SetRelative((1 - CursorHeightRatio) / 2);
    settings->BottomOffset.SetRelative((1 - CursorHeightRatio) / 2);

    SetMainLabel(AddLabel(self, "Label"));
    NBaseComponent::Resize(200, 50);
    const Ref<NComponent> ground = GuiUtil::InstantiateNComponent<NComponent>(self, "Background");
    const Ref<UISprite> sprite = ground->SetWidget<UISprite>();
    sprite->SetSpriteName(BackgroundSprite);
    sprite->SetSpriteType(UIImageWidget::Type::Sliced);
    sprite->SetDepth(sprite->Depth() - 1);
    ground->SetClickable(true);
    SetOffsets(ground, 0);
    SetBackground(ground);
    SetText(InitialText);
}

void NTextField::OnStart() {
    NGroup::OnStart();
    if (cursorSprite)
        cursorSprite->SetVisible(false);
    if (const Ref<UILabel> label = MainLabelWidget()) {
        label->SetSupportEncoding(false); // players write brackets, too
        label->SetClipWithThreeDots(false);
    }
    SafeSubscribe(this, MouseEvents::OnFocusChange, Bind<&NTextField::OnFocus>(this));
    if (showKeyboardOnRelease)
        SafeSubscribe(this, MouseEvents::OnClick, Bind<&NTextField::OnClick>(this));
    UpdateShownText();
}

Ref<UILabel> NTextField::MainLabelWidget() const { return MainLabel() ? MainLabel()->Label() : nullptr; }

int NTextField::MaxHeight() const {
    return ignoreLabelHeight || !MainLabel() ? std::numeric_limits<int>::max() : int(MainLabel()->Height());
}

void NTextField::SetText(const std::string& value) {
    text = ToUtf8(Cut(ToUtf16(value), maximumNumberOfCharacters));
    if (inFocus && Keyboard())
        Keyboard()->SetText(text); // the player goes on with it
    UpdateShownText();
    TextChangedArgs args(Ref<IEventDispatcher>(this), text);
    Dispatch(TextInputEvents::OnTextChanged, args);
}

// --- The focus ---

void NTextField::OnFocus(EventArgs& args) {
    const bool isGiven = dynamic_cast<FocusChangedArgs&>(args).InFocus;
    if (!isGiven || (!showKeyboardOnRelease && GlobalIsEnabled()))
        SetInFocus(isGiven);
}

void NTextField::OnClick() {
    if (GlobalIsEnabled())
        SetInFocus(true);
}

void NTextField::SetInFocus(bool value) {
    if (value == inFocus)
        return;
    inFocus = value;
    OnFocusChanged();
}

void NTextField::OnFocusChanged() {
    if (inFocus) {
        if (const Ref<NTextField> other = std::exchange(FieldInFocus(), this); other && other != this)
            other->SetInFocus(false);
        ForceHideKeyboard();
        OnScreenKeyboard::SetInputHidden(hideKeyboardInput);
        Keyboard() = OnScreenKeyboard::Open(addTextInKeyboardInput ? text : "", GetSystemTouchType(touchKeyboardType), false);
        isSubmitted = false;
        EventArgs args{Ref<IEventDispatcher>(this)};
        Dispatch(TextInputEvents::OnFocus, args);
        UpdateShownText();
        return;
    }
    if (FieldInFocus() == this)
        FieldInFocus() = nullptr;
    const Ptr<OnScreenKeyboard> keyboard = Keyboard();
    ForceHideKeyboard();
    if (keyboard)
        TakeText(*keyboard); // also what wasn't finished: it is what the player sees
    UpdateShownText();
    if (submitTextOnFocusLost)
        Submit();
    const Ref<CameraEventManager> manager = GetCameraEventManager();
    if (manager && manager->FocusedObject() && manager->FocusedObject()->IsChildOf(Ref<NComponent>(this)))
        manager->SetFocusedObject(nullptr);
}

void NTextField::Submit() {
    if (std::exchange(isSubmitted, true))
        return;
    TextSubmittedArgs args(Ref<IEventDispatcher>(this), text, InputIsValid());
    Dispatch(TextInputEvents::OnTextSubmitted, args);
}

void NTextField::DispatchInputCancelledEvent() {
    EventArgs args{Ref<IEventDispatcher>(this)};
    Dispatch(TextInputEvents::OnTextInputCancelled, args);
}

void NTextField::ForceHideKeyboard() {
    if (const Ptr<OnScreenKeyboard> open = std::exchange(Keyboard(), nullptr))
        open->Close();
}

void NTextField::SetGlobalVisible(bool value) {
    NGroup::SetGlobalVisible(value);
    if (!value)
        SetInFocus(false);
}

void NTextField::OnGlobalEnabledChanged() {
    NGroup::OnGlobalEnabledChanged();
    if (!GlobalIsEnabled())
        SetInFocus(false);
}

void NTextField::HandleDisable() {
    NGroup::HandleDisable();
    SetInFocus(false);
}

void NTextField::HandleDestroy() {
    if (std::exchange(inFocus, false))
        ForceHideKeyboard();
    NGroup::HandleDestroy();
}

// --- Writing ---

std::string NTextField::Composition() const {
    return inFocus && Keyboard() ? Keyboard()->Composition() : std::string();
}

void NTextField::HandleUpdate() {
    NGroup::HandleUpdate();
    const Ptr<OnScreenKeyboard> keyboard = Keyboard();
    if (!inFocus || !keyboard)
        return;
    if (keyboard->Text() != text)
        TakeText(*keyboard);
    else if (keyboard->Composition() != shownComposition)
        UpdateShownText();
    if (cursorSprite)
        cursorSprite->SetVisible(std::fmod(Time::UnscaledNow() - caretTime, BlinkPeriod) < BlinkPeriod / 2);
    if (keyboard->GetStatus() == OnScreenKeyboard::Status::Visible)
        return;
    const bool isDone = keyboard->IsDone();
    if (!isDone)
        DispatchInputCancelledEvent(); // the text stays
    SetInFocus(false);
    if (isDone)
        Submit();
}

void NTextField::TakeText(OnScreenKeyboard& keyboard) {
    const std::string kept = ToUtf8(Cut(Filter(ToUtf16(keyboard.Text()), inputFilter), maximumNumberOfCharacters));
    keyboard.SetText(kept);
    if (kept != text)
        SetText(kept);
}

// --- What is seen of it ---

void NTextField::SizeChanged() {
    NGroup::SizeChanged();
    if (IsContentCreated())
        UpdateShownText();
}

float NTextField::MeasureText(const std::string& value) const {
    const Ref<UILabel> label = MainLabelWidget();
    if (!label->GetFont())
        return 0;
    const int size = label->FontSizeInActualPixles();
    const std::u16string letters = ToUtf16(StringExtensions::FixRightToLeftCharactersOrder(value));
    return label->GetFont()
        ->CalculatePrintedSize(letters, size, label->GetFontStyle(), false, nullptr,
                               UILabel::CalculateHorizontalSpacingInActualPixels(label->LetterSpacing(), size, letters))
        .x;
}

// While somebody writes the end counts, afterwards the beginning.
std::string NTextField::PartThatFits(const std::string& all) const {
    const float room = MainLabel()->Width() - 2 * CaretGap;
    if (MainLabelWidget()->MultiLine() || room <= 0 || MeasureText(all) <= room)
        return all;
    const std::u16string units = ToUtf16(all);
    const auto part = [&](std::size_t length) {
        if (inFocus) {
            const std::size_t start = units.size() - length;
            return units.substr(start < units.size() && IsSecondHalf(units[start]) ? start + 1 : start);
        }
        return Cut(units, int(length));
    };
    std::size_t fits = 0;
    for (std::size_t tooLong = units.size(); tooLong - fits > 1;) {
        const std::size_t middle = (fits + tooLong) / 2;
        (MeasureText(ToUtf8(part(middle))) <= room ? fits : tooLong) = middle;
    }
    return fits > 0 ? ToUtf8(part(fits)) : std::string();
}

void NTextField::UpdateShownText() {
    const Ref<UILabel> label = MainLabelWidget();
    if (!label)
        return;
    shownComposition = Composition();
    const std::string shown = PartThatFits(text + shownComposition);
    label->SetText(shown);
    caretTime = Time::UnscaledNow();
    PlaceCaret(shown, shownComposition);
    OnShownTextChanged();
}

void NTextField::PlaceCaret(const std::string& shown, const std::string& composition) {
    if (cursorSprite && !inFocus)
        cursorSprite->SetVisible(false);
    if (underline)
        underline->SetVisible(false);
    if (!inFocus || !cursorSprite)
        return;
    const Ref<UILabel> label = MainLabelWidget();
    std::string line = shown;
    float top = 0;
    float height = MainLabel()->Height();
    if (label->MultiLine()) {
        const std::string lines = label->ProcessedText();
        line = lines.substr(lines.rfind('\n') + 1);
        const float lineHeight = float(label->FontSizeInActualPixles()) * label->LineSpacing();
        top = float(std::count(lines.begin(), lines.end(), '\n')) * lineHeight;
        height = lineHeight;
    }
    const bool isRightToLeft = EndsFromRightToLeft(line);
    const float end = isRightToLeft ? -CaretGap - cursorSprite->Width() : MeasureText(line) + CaretGap;
    const Vector2 corner = MainLabel()->Position();
    cursorSprite->SetIncludeInLayout(false);
    cursorSprite->SetHeight(height * (label->MultiLine() ? 1 : CursorHeightRatio));
    cursorSprite->MoveTo(corner.x + end, corner.y + top + (height - cursorSprite->Height()) / 2);
    cursorSprite->SetVisible(true);
    const Rect place = cursorSprite->ScreenRectangle();
    OnScreenKeyboard::SetPlaceOfText({place.x, float(Screen::Height()) - place.y - place.height, place.width, place.height});

    if (composition.empty())
        return;
    if (!underline)
        underline = AddUnderline(Ref<NGroup>(this), *label);
    const float width = std::min(MeasureText(composition), MeasureText(line));
    underline->NBaseComponent::Resize(width, std::max(cursorSprite->Width() * 0.75f, 1.0f));
    underline->MoveTo(corner.x + (isRightToLeft ? 0 : end - CaretGap - width), corner.y + top + height * UnderlineDrop);
    underline->SetVisible(true);
}

// --- With a hint ---

DESCRIBE(NTextFieldWithHint) {
    type.Base<NTextField>()
        PRIVATE_FIELDS(NTextFieldWithHint, hintLabel, activeBackgroundSpriteName, inactiveBackgroundSpriteName,
                       invalidBackgroundSpriteName);
}

void NTextFieldWithHint::CreateContent() {
    NTextField::CreateContent();
    hintLabel = AddLabel(Ref<NGroup>(this), "HintLabel");
    NBaseComponent::Resize(200, 50);
    UpdateLook();
}

void NTextFieldWithHint::OnStart() {
    NTextField::OnStart();
    ToggleHintVisibility(Text().empty() && !InFocus());
}

static const std::string& Named(const std::string& value, const char* name) {
    if (value.empty())
        throw ArgumentNullException(name);
    return value;
}

void NTextFieldWithHint::SetActiveBackgroundSpriteName(const std::string& value) {
    activeBackgroundSpriteName = Named(value, "ActiveBackgroundSpriteName");
    UpdateLook();
}

void NTextFieldWithHint::SetInactiveBackgroundSpriteName(const std::string& value) {
    inactiveBackgroundSpriteName = Named(value, "InactiveBackgroundSpriteName");
    UpdateLook();
}

void NTextFieldWithHint::ToggleHintVisibility(bool isVisible) {
    if (hintLabel)
        hintLabel->SetVisible(isVisible);
    if (MainLabel())
        MainLabel()->SetVisible(!isVisible);
}

void NTextFieldWithHint::OnFocusChanged() {
    NTextField::OnFocusChanged();
    UpdateLook();
    ToggleHintVisibility(!InFocus() && Text().empty());
}

void NTextFieldWithHint::OnShownTextChanged() {
    UpdateLook();
    ToggleHintVisibility(!InFocus() && Text().empty());
}

void NTextFieldWithHint::UpdateLook() {
    const Ref<UISprite> ground = Background() ? Background()->Sprite() : nullptr;
    if (!ground)
        return;
    const bool isWrong = !invalidBackgroundSpriteName.empty() && !Text().empty() && !InputIsValid();
    ground->SetSpriteName(isWrong     ? invalidBackgroundSpriteName
                          : InFocus() ? activeBackgroundSpriteName
                                      : inactiveBackgroundSpriteName);
}

// --- With a default text ---

DESCRIBE(TextFieldWithDefaultValue) {
    type.Base<BehaviourProxy>().PrivateField("defaultValue", &TextFieldWithDefaultValue::defaultValue);
}

void TextFieldWithDefaultValue::HandleStart() {
    textField = GetComponent<NTextField>();
    if (!textField)
        throw Exception("TextFieldWithDefaultValue expects to be attached to a NTextField");
    ResetToDefault();
    SafeSubscribe(textField, TextInputEvents::OnFocus, Bind<&TextFieldWithDefaultValue::OnFocus>(this));
    SafeSubscribe(textField, TextInputEvents::OnTextSubmitted,
                  Bind<&TextFieldWithDefaultValue::OnSubmit>(this));
}

void TextFieldWithDefaultValue::ResetToDefault() {
    textField->SetText(defaultValue);
    textField->SetAddTextInKeyboardInput(false);
}

void TextFieldWithDefaultValue::OnFocus() {
    if (textField->Text() == defaultValue)
        textField->SetText("");
}

void TextFieldWithDefaultValue::OnSubmit() {
    if (!defaultValue.empty() && textField->Text().find(defaultValue) != std::string::npos) {
        textField->SetText("");
        textField->SetAddTextInKeyboardInput(false);
    } else if (Trimmed().empty()) {
        ResetToDefault();
    } else {
        textField->SetAddTextInKeyboardInput(true); // the player goes on with what he wrote
    }
}

std::string TextFieldWithDefaultValue::Trimmed() const { return std::string(Trim(textField->Text())); }
bool TextFieldWithDefaultValue::IsSet() const { return !Trimmed().empty() && Trimmed() != defaultValue; }
