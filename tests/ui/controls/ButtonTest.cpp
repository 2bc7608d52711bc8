/*
 * Checks how buttons and toggles look while disabled, resized or pressed. The button tests get
 * theirs from Make, which places a template instance, gives it a face and runs a frame, and then
 * read the sprite that Face returns. The toggle test measures its parts on screen instead.
 */
#include "ControlTest.h"

#include "engine/audio/AudioSystem.h"
#include "ui/controls/ButtonZu.h"
#include "ui/controls/NLabel.h"
#include "ui/controls/ToggleButton.h"
#include "ui/layout/NAbsoluteLayout.h"
#include "ui/render/images/UISprite.h"

class Buttons : public ControlTest {
protected:
    Ref<ButtonZu> Make(const char* face, float y = 200) {
        const Ref<ButtonZu> button = GuiUtil::InstantiateNComponent(page, "ui/button").As<ButtonZu>();
        button->MoveTo(100, y);
        Face(button)->SetSpriteName(face);
        Step();
        return button;
    }
    static Ref<UISprite> Face(const Ref<ButtonZu>& button) { return button->Background()->Sprite(); }
};

TEST_F(Buttons, FacesFollowTheirOwnSwitch) {
    // The disabled face depends on the enabled one: blue and purple share a gray one, yellow and
    // green a yellow one, and ui_btn_dummy keeps its own.
    const struct {
        const char *face, *off;
    } cases[] = {{"ui_btn_blue_regular", "ui_btn_gray_reg"},
                 {"ui_btn_yellow_regular", "ui_btn_yellow_disabled"},
                 {"ui_btn_green_reg", "ui_btn_yellow_disabled"},
                 {"ui_btn_dummy", "ui_btn_dummy"},
                 {"ui_btn_purple_regular", "ui_btn_gray_reg"},
                 {"green_button_mid", "gray_button_small"}};
    for (const auto& [face, off] : cases) {
        SCOPED_TRACE(face);
        const Ref<ButtonZu> button = Make(face);
        button->SetEnabled(false);
        EXPECT_EQ(Face(button)->SpriteName(), off);
        button->SetEnabled(true);
        EXPECT_EQ(Face(button)->SpriteName(), face);

        // What covers the page greys nothing out; what is switched off meanwhile shows it.
        page->SetEnabled(false);
        EXPECT_EQ(Face(button)->SpriteName(), face);
        button->SetEnabled(false);
        EXPECT_EQ(Face(button)->SpriteName(), off);
        // Enabling the page must not bring the face back, since the button's own switch is still
        // off. It also leaves the page enabled for the next face.
        page->SetEnabled(true);
        EXPECT_EQ(Face(button)->SpriteName(), off);
    }
}

// A window of another size has other pixels.
TEST_F(Buttons, SwitchesKeepTheirWordOnTheTrack) {
    root->SetLayout<NAbsoluteLayout>();
    page->SetLayout<NAbsoluteLayout>();
    const Ref<ToggleButton> toggle = Place<ToggleButton>("ui/toggle", 100, 100);
    // The part's middle as a fraction of the track's width, 0 at the left edge and 1 at the right,
    // so that it can be compared across resolutions.
    const auto share = [&](const char* name) {
        const Rect track = toggle->ScreenRectangle();
        const Rect part = SceneObject::Find(name)->GetComponent<NComponent>()->ScreenRectangle();
        return (part.Center().x - track.x) / track.width;
    };
    for (const bool isOn : {true, false}) {
        toggle->SetButtonTurnOn(isOn);
        const float word = share("Word");
        const float knob = share("Knob");
        // Negative only if the two lie on opposite sides of the middle, as with 0.3 and 0.7: -0.2
        // * 0.2 = -0.04.
        EXPECT_LT((word - 0.5f) * (knob - 0.5f), 0) << "one at each end";
        for (const int height : {711, 1422}) {
            Screen::SetResolution(height * 800 / 1422, height, false);
            Step(3);
            EXPECT_NEAR(share("Word"), word, 0.02f) << height;
            EXPECT_NEAR(share("Knob"), knob, 0.02f) << height;
        }
    }
}

TEST_F(Buttons, ComeBackFromAPressAlsoWhenTheirLayoutMovesThem) {
    const Ref<ButtonZu> button = Make("ui_btn_blue_regular");
    const Vector2 place = button->Position();
    // The pass with the move comes last, because it leaves the button 10 further right than place.
    for (const bool moves : {false, true}) {
        button->SetCurrentUIState(NComponent::UIState::Down);
        EXPECT_FLOAT_EQ(button->GetTransform().LocalScale().x, 0.97f);
        EXPECT_GT(Face(button)->ColorOver().a, 0);
        if (moves)
            button->MoveTo(place + Vector2{10, 0});
        // Release must undo only the press: putting back a position remembered from Down would
        // lose the 10 that the move added.
        button->SetCurrentUIState(NComponent::UIState::Normal);
        EXPECT_EQ(button->GetTransform().LocalScale(), Vector3::One);
        EXPECT_EQ(Face(button)->ColorOver().a, 0);
        EXPECT_NEAR(button->X(), place.x + (moves ? 10 : 0), 0.01f);
        EXPECT_NEAR(button->Y(), place.y, 0.01f);
    }
}
