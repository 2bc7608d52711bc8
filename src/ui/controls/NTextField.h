#pragma once

#include "core/text/StringValidator.h"
#include "platform/input/OnScreenKeyboard.h"
#include "ui/components/NGroup.h"

#include <functional>

class UILabel;

// A text that the player writes, on the device's keyboard: it opens when the field gets the focus and closes with it. What
// an input method hasn't finished yet stands underlined after the text, and becomes part of it when the field loses the focus.
class NTextField : public NGroup {
public:
    enum class TouchKeyboardTypes {
        Default = 0,
        ASCIICapable = 1,
        NumbersAndPunctuation = 2,
        URL = 3,
        NumberPad = 4,
        PhonePad = 5,
        NamePhonePad = 6,
        EmailAddress = 7
    };
    using InputFilterType = Kavrin::Util::BaseLib::StringValidator::InputFilter;

    const std::string& Text() const { return text; }
    void SetText(const std::string& value);
    bool InFocus() const { return inFocus; }
    void SetInFocus(bool value);
    // In UTF-16 units; 0 is no limit.
    int MaximumNumberOfCharacters() const { return maximumNumberOfCharacters; }
    void SetMaximumNumberOfCharacters(int value) { maximumNumberOfCharacters = value; }
    InputFilterType InputFilter() const { return inputFilter; }
    void SetInputFilter(InputFilterType value) { inputFilter = value; }
    // Without one every text is valid.
    const std::function<bool(const std::string&)>& ValidationMethod() const { return validationMethod; }
    void SetValidationMethod(std::function<bool(const std::string&)> value) { validationMethod = std::move(value); }
    bool InputIsValid() const { return !validationMethod || validationMethod(text); }
    bool SubmitTextOnFocusLost() const { return submitTextOnFocusLost; }
    void SetSubmitTextOnFocusLost(bool value) { submitTextOnFocusLost = value; }
    TouchKeyboardTypes TouchKeyboardType() const { return touchKeyboardType; }
    void SetTouchKeyboardType(TouchKeyboardTypes value) { touchKeyboardType = value; }
    bool HideKeyboardInput() const { return hideKeyboardInput; }
    void SetHideKeyboardInput(bool value) { hideKeyboardInput = value; }
    // Whether the keyboard begins with the field's text.
    bool AddTextInKeyboardInput() const { return addTextInKeyboardInput; }
    void SetAddTextInKeyboardInput(bool value) { addTextInKeyboardInput = value; }
    bool ShowKeyboardOnRelease() const { return showKeyboardOnRelease; }
    void SetShowKeyboardOnRelease(bool value) { showKeyboardOnRelease = value; }
    const Ref<NComponent>& Cursor() const { return cursorSprite; }
    Ref<UILabel> MainLabelWidget() const;
    int MaxHeight() const;

    static void ForceHideKeyboard();
    static KeyboardKind GetSystemTouchType(TouchKeyboardTypes type) { return KeyboardKind(int(type)); }
    void DispatchInputCancelledEvent();

    void SetGlobalVisible(bool value) override;

protected:
    void CreateContent() override;
    void OnStart() override;
    void HandleUpdate() override;
    void HandleDisable() override;
    void HandleDestroy() override;
    void SizeChanged() override;
    void OnGlobalEnabledChanged() override;

    virtual void OnFocus(EventArgs& args);
    virtual void OnFocusChanged();
    // What the player sees has changed.
    virtual void OnShownTextChanged() {}

    std::string Composition() const;

private:
    void OnClick();
    void TakeText(OnScreenKeyboard& keyboard);
    void Submit();
    void UpdateShownText();
    std::string PartThatFits(const std::string& all) const;
    void PlaceCaret(const std::string& shown, const std::string& composition);
    float MeasureText(const std::string& value) const;

    std::string text;
    Ref<NComponent> cursorSprite;
    Ref<NComponent> underline;
    InputFilterType inputFilter = InputFilterType::All;
    bool submitTextOnFocusLost = true;
    std::function<bool(const std::string&)> validationMethod;
    bool inFocus = false;
    int maximumNumberOfCharacters = 40;
    TouchKeyboardTypes touchKeyboardType = TouchKeyboardTypes::Default;
    bool hideKeyboardInput = false;
    bool addTextInKeyboardInput = true;
    bool ignoreLabelHeight = false;
    bool showKeyboardOnRelease = false;

    bool isSubmitted = true; // nothing was typed since
    std::string shownComposition;
    double caretTime = 0; // it is seen for half a second after each change

    REFLECT_NESTED_ENUM(TouchKeyboardTypes, Default, ASCIICapable, NumbersAndPunctuation, URL, NumberPad, PhonePad,
                        NamePhonePad, EmailAddress);
    REFLECTED(NTextField);
};

// Says what belongs into it while it is empty, and looks different while somebody writes.
class NTextFieldWithHint : public NTextField {
public:
    const Ref<NLabel>& HintLabel() const { return hintLabel; }
    void SetHintLabel(const Ref<NLabel>& value) { hintLabel = value; }
    const std::string& ActiveBackgroundSpriteName() const { return activeBackgroundSpriteName; }
    void SetActiveBackgroundSpriteName(const std::string& value);
    const std::string& InactiveBackgroundSpriteName() const { return inactiveBackgroundSpriteName; }
    void SetInactiveBackgroundSpriteName(const std::string& value);
    void ToggleHintVisibility(bool isVisible);

protected:
    void CreateContent() override;
    void OnStart() override;
    void OnFocusChanged() override;
    void OnShownTextChanged() override;

private:
    void UpdateLook();

    Ref<NLabel> hintLabel;
    std::string activeBackgroundSpriteName = "TextFieldBackground";
    std::string inactiveBackgroundSpriteName = "TextFieldBackground";
    std::string invalidBackgroundSpriteName; // none: it looks like any other

    REFLECTED(NTextFieldWithHint);
};

// Beside a text field: a grey default text that goes when the player writes and comes back when nothing was written.
class TextFieldWithDefaultValue final : public Kavrin::Util::EngineLib::BehaviourProxy {
public:
    const Ref<NTextField>& TextField() const { return textField; }
    bool IsSet() const;
    std::string Trimmed() const;
    void ResetToDefault();

protected:
    void HandleStart() override;

private:
    void OnFocus();
    void OnSubmit();

    std::string defaultValue;
    Ref<NTextField> textField;

    REFLECTED(TextFieldWithDefaultValue);
};
