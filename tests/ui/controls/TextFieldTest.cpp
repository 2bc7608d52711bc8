/*
 * Types into a text field by way of the on-screen keyboard and compares three things: the field's
 * text, what its label shows, and what it submits. A tap or SetInFocus opens the keyboard, typing
 * and composing change it, and Return, Escape or a loss of focus ends the entry. The fixture
 * records submitted texts in brackets and counts cancellations, so a missing or doubled event
 * shows up in the comparison.
 */
#include "ControlTest.h"

#include "platform/base/Text.h"
#include "ui/controls/NLabel.h"
#include "ui/controls/NTextField.h"
#include "ui/input/TextInputEvents.h"

using Kavrin::Events::TextSubmittedArgs;

class TextFields : public ControlTest {
protected:
    TextFields() {
        // The limit of 8 holds for each test here unless the test sets another.
        field->SetMaximumNumberOfCharacters(8);
        field->Subscribe(TextInputEvents::OnTextSubmitted, Bind(this, [this](EventArgs& args) {
                             submitted += "[" + dynamic_cast<TextSubmittedArgs&>(args).Text + "]";
                         }));
    }
    using EventArgs = NComponent::EventArgs;

    std::string submitted;
    Ref<NTextField> field = Place<NTextField>("ui/text_field", 100, 100);
    // Must stay below field, since members are initialised in the order of their declaration and
    // this one needs the field.
    std::shared_ptr<int> cancelled = Count(field, TextInputEvents::OnTextInputCancelled);
};

TEST_F(TextFields, TakeWhatIsTypedUpToTheirLimit) {
    Play("0 tap TextField(Clone)");
    ASSERT_TRUE(field->InFocus());
    // The limit counts UTF-16 units, neither bytes nor whole characters. The five Arabic letters
    // take ten bytes in UTF-8 and still fit. The emoji takes two units: after six digits it makes
    // exactly 8 and stays, after seven it would make 9 and is dropped whole.
    const struct {
        const char *typed, *kept;
    } cases[] = {{"Gr\u00FC\u00DFe", "Gr\u00FC\u00DFe"},
                 {"\u0645\u0631\u062D\u0628\u0627", "\u0645\u0631\u062D\u0628\u0627"},
                 {"123456\U0001F600", "123456\U0001F600"},
                 {"1234567\U0001F600", "1234567"}, // never half of it
                 {"123456789", "12345678"}};
    for (const auto& [typed, kept] : cases) {
        // The text is emptied at the keyboard, and a frame passes before the next typing, so that
        // each case starts from nothing.
        OnScreenKeyboard::Current()->SetText("");
        Step();
        Play("0 type \"" + std::string(typed) + "\"");
        EXPECT_EQ(field->Text(), kept);
        EXPECT_EQ(OnScreenKeyboard::Current()->Text(), kept);
    }
    field->SetInputFilter(NTextField::InputFilterType::OnlyDigits);
    OnScreenKeyboard::Current()->SetText("");
    Play("0 type a1b2");
    // The filter drops the letters one by one and keeps the digits between them.
    EXPECT_EQ(field->Text(), "12");
}

TEST_F(TextFields, ShowWhatAnInputMethodIsWorkingOn) {
    Play("0 tap TextField(Clone); 0.3 type A; 0.4 compose ni");
    // Text holds only what is committed, while the label also shows the composition after it.
    EXPECT_EQ(field->Text(), "A");
    EXPECT_EQ(field->MainLabelWidget()->Text(), "Ani");
    const float caret = field->Cursor()->X();
    // The Backspace arrives while "ni" is still being composed, so it must not take the committed
    // A, which the last check still finds at the front.
    Play("0 key Backspace; 0.1 compose \"\"");
    EXPECT_EQ(field->MainLabelWidget()->Text(), "A");
    EXPECT_LT(field->Cursor()->X(), caret);
    Play("0 compose ni; 0.1 type \u4F60; 0.1 compose \"\"");
    EXPECT_EQ(field->Text(), "A\u4F60");
}

// What one sees in the field is what is saved, also when the next field takes the keyboard.
TEST_F(TextFields, KeepWhatIsSeenInThemWhenTheyLoseTheFocus) {
    const Ref<NTextField> other = Place<NTextField>("ui/text_field", 100, 300);
    other->SetText("");
    // The third way has to stay last: it leaves the focus with the other field, which is where the
    // B typed after the loop must go.
    const std::function<void()> ways[] = {[&] { Play("0 tap 0.5 0.1"); }, [&] { field->SetInFocus(false); },
                                          [&] { other->SetInFocus(true); }};
    for (const auto& leave : ways) {
        field->SetText("");
        Play("0 tap TextField(Clone); 0.2 type \uC548; 0.3 compose \uB155");
        EXPECT_EQ(field->Text(), "\uC548");
        leave();
        EXPECT_FALSE(field->InFocus());
        // The syllable still being composed is committed on leaving, and the one submit already
        // contains it.
        EXPECT_EQ(field->Text(), "\uC548\uB155");
        EXPECT_EQ(std::exchange(submitted, {}), "[\uC548\uB155]");
    }
    Play("0 type B");
    EXPECT_EQ(other->Text(), "B");
    EXPECT_EQ(field->Text(), "\uC548\uB155");
}

TEST_F(TextFields, GoOnWithATextThatIsSetMeanwhile) {
    field->SetText("");
    field->SetInFocus(true);
    Play("0 type no");
    // The keyboard must take over the new text. If it went on with its own "no", the w would give
    // "now" and lose the "Oh ".
    field->SetText("Oh " + field->Text());
    Play("0 type w");
    EXPECT_EQ(field->Text(), "Oh now");
}

// One submit for each end, whatever brings it about.
TEST_F(TextFields, EndOnce) {
    // The text grows from one entry to the next, Jo, Joa, Joan, because a tap puts the focus back
    // without clearing the field.
    Play("0 tap TextField(Clone); 0.2 type Jo; 0.3 key Return");
    EXPECT_EQ(std::exchange(submitted, {}), "[Jo]");
    EXPECT_FALSE(field->InFocus());
    Play("0 tap TextField(Clone); 0.2 type a; 0.3 tap 0.5 0.1");
    EXPECT_EQ(std::exchange(submitted, {}), "[Joa]");
    EXPECT_EQ(*cancelled, 0);
    Play("0 tap TextField(Clone); 0.2 type n; 0.3 key Escape");
    // Escape submits like the other ends and is counted as a cancellation besides.
    EXPECT_EQ(std::exchange(submitted, {}), "[Joan]");
    EXPECT_EQ(*cancelled, 1);

    // With this off only the loss of focus stops submitting; Return still does it.
    field->SetSubmitTextOnFocusLost(false);
    Play("0 tap TextField(Clone); 0.2 key Return");
    EXPECT_EQ(std::exchange(submitted, {}), "[Joan]");
    Play("0 tap TextField(Clone); 0.3 tap 0.5 0.1");
    EXPECT_EQ(submitted, "");
}

TEST_F(TextFields, CloseTheirKeyboardWhenTheyGo) {
    // Destroying the field comes last, since no later round could focus it.
    const std::function<void()> ways[] = {[&] { field->SetVisible(false); }, [&] { page->SetEnabled(false); },
                                          [&] { page->GetSceneObject().SetActive(false); },
                                          [&] { Destroy(&field->GetSceneObject()); }};
    for (const auto& leave : ways) {
        field->SetInFocus(true);
        ASSERT_TRUE(OnScreenKeyboard::Current());
        leave();
        Step();
        EXPECT_FALSE(OnScreenKeyboard::Current());
        // Undoes whichever way was just tried, so that the next round can focus the field again.
        // After the destruction the reference tests false and the field is left alone.
        page->GetSceneObject().SetActive(true);
        page->SetEnabled(true);
        if (field)
            field->SetVisible(true);
    }
}

TEST_F(TextFields, ShowTheEndOfALongTextWhileSomebodyWrites) {
    // Zero lifts the fixture's limit of 8, which would otherwise cut this text.
    field->SetMaximumNumberOfCharacters(0);
    field->SetText("The beginning of a text that is far too long for its field, and the end");
    EXPECT_TRUE(field->MainLabelWidget()->Text().starts_with("The beginning"));
    field->SetInFocus(true);
    // With the focus the label shows the end, where the cursor stands, and the cursor has to stay
    // within the field's width. Without it the beginning is shown again.
    EXPECT_TRUE(field->MainLabelWidget()->Text().ends_with("and the end"));
    EXPECT_LE(field->Cursor()->X(), field->Width());
    field->SetInFocus(false);
    EXPECT_TRUE(field->MainLabelWidget()->Text().starts_with("The beginning"));
}
