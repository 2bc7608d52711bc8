/*
 * Opens, switches and closes an expandable dialog, and watches a flip book frame by frame. The
 * fixture gives the dialog a basic content, two expanded ones and a background that must take the
 * height of the chosen one. The tests allow 60 steps for an animation to end before they measure.
 */
#include "ControlTest.h"

#include "ui/controls/ExpandableDialog.h"
#include "ui/effects/TextureSlidesAnimationAddon.h"
#include "ui/layout/NAbsoluteLayout.h"
#include "ui/layout/NLayoutSettings.h"
#include "ui/render/images/UISprite.h"

class Dialogs : public ControlTest {
protected:
    // dialog already exists here, since member initializers run before this body; basic and ground
    // are filled in only now.
    Dialogs() {
        dialog->SetLayout<NAbsoluteLayout>();
        basic = Add<NGroup>(dialog, "Basic");
        dialog->SetBasicContent(basic);
        for (const float height : {200.0f, 400.0f}) {
            dialog->ExpandedContents().push_back(Add<NGroup>(dialog, "Content", 0, 0, 300, height));
            // Expanded contents begin hidden and transparent; expanding has to turn both around.
            dialog->ExpandedContents().back()->SetVisibleAndEnabled(false);
            dialog->ExpandedContents().back()->SetAlpha(0);
        }
        ground = Add<NGroup>(dialog, "Ground");
        ground->AddSettings<NLayoutSettings>();
        dialog->SetExpandableBackground(ground);
        Step();
    }

    Ref<ExpandableDialog> dialog = Add<ExpandableDialog>(page, "Dialog", 100, 100, 300, 500);
    Ref<NGroup> basic;
    Ref<NComponent> ground;
};

TEST_F(Dialogs, GrowToTheirContentAndBack) {
    const auto states = Count(dialog, ExpandableDialog::DialogStateChanged);
    const auto ends = Count(dialog, ExpandableDialog::DialogStateTransitionEnded);
    // Only indexes 0 and 1 exist. The refused call raises no event, as the later count of 1 shows.
    EXPECT_ANY_THROW(dialog->ExpandDialog(2));
    dialog->ExpandDialog(1);
    EXPECT_TRUE(dialog->IsOpen());
    Step(60);
    EXPECT_FALSE(dialog->IsAnimationPlaying());
    EXPECT_NEAR(ground->Height(), 400, 0.5f);
    EXPECT_FALSE(basic->Visible());
    EXPECT_TRUE(dialog->ExpandedContent()->VisibleAndEnabled());
    EXPECT_FLOAT_EQ(dialog->ExpandedContent()->Alpha(), 1);
    dialog->ExpandDialog(1); // it is there already
    EXPECT_EQ(*states, 1);
    EXPECT_EQ(*ends, 1);

    // Another content, and then what covers it takes it away.
    dialog->ExpandDialog(0);
    Step(60);
    EXPECT_NEAR(ground->Height(), 200, 0.5f);
    page->SetEnabled(false);
    EXPECT_FALSE(dialog->IsOpen());
    Step(60);
    EXPECT_NEAR(ground->Height(), 0, 0.5f);
    EXPECT_TRUE(basic->Visible());
    EXPECT_FLOAT_EQ(basic->Alpha(), 1);
    dialog->ExpandDialogInstantly(1);
    EXPECT_NEAR(ground->Height(), 400, 0.5f);
    // The four changes: content 1 opened, content 0 instead, closed by the page, content 1 opened
    // at once.
    EXPECT_EQ(*states, 4);
}

TEST_F(Dialogs, FlipBooksShowEachPictureForItsTime) {
    AddAssets("tests/ui/controls/files");
    const Ref<NComponent> book = Place<NComponent>("FlipBook", 300, 300);
    std::string seen;
    for (int frame = 0; frame < 60 && book->Visible(); ++frame) {
        const std::string name = book->Sprite()->SpriteName();
        // A name is added only when it differs from the last one, so a picture shown for many
        // frames counts once, while a second round would show up as repeats.
        if (!seen.ends_with(name))
            seen += " " + name;
        Step();
    }
    EXPECT_EQ(seen, " medal_1 medal_2 medal_3");
    EXPECT_FALSE(book->Visible());
}
