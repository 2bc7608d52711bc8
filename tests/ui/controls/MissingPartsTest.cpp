/*
 * Instantiates broken templates one by one and checks that each logs exactly one message, naming
 * the control and the part it lacks, even after a tap and a swipe. An intact toggle on the same
 * page must still work every time.
 */
#include "ControlTest.h"

#include "ui/controls/ToggleButton.h"

class MissingParts : public ControlTest {};

// A template that lacks what its control needs: one line says which and what, and the page goes on.
TEST_F(MissingParts, AreNamedOnce) {
    AddAssets("tests/ui/controls/files");
    const Ref<ToggleButton> toggle = Place<ToggleButton>("ui/toggle", 20, 20);
    const struct {
        const char *name, *part;
    } cases[] = {{"Holder", "contentGroup"}, {"List", "mainPanel"},         {"Picker", "pickerList"},
                 {"Stepper", "valueLabel"},  {"TimePicker", "hoursPicker"}, {"Toggle", "leftSeparator"}};
    for (const auto& [name, part] : cases) {
        SCOPED_TRACE(name);
        // Cleared before the instance is made, so that the count covers its creation as well as
        // the touches.
        log.Clear();
        const Ref<NComponent> broken = GuiUtil::InstantiateNComponent(page, std::string("broken/") + name);
        ASSERT_TRUE(broken);
        broken->MoveTo(20, 600);
        Play("0 tap 0.1 0.5; 0.2 swipe 0.1 0.5 to 0.1 0.6 in 0.2", 0.3);
        EXPECT_EQ(log.Count(LogLevel::Error) + log.Count(LogLevel::Exception), 1);
        EXPECT_TRUE(log.Contains("/" + broken->Name() + " lacks its part \"" + part + "\"."));
        // The toggle flips in each round, so its old state is read instead of assumed.
        const bool isOn = toggle->ButtonTurnOn();
        Play("0 tap /Root/Page/Toggle(Clone)/Track");
        EXPECT_NE(toggle->ButtonTurnOn(), isOn);
        Destroy(&broken->GetSceneObject());
        Step();
    }
    log.Clear();
    // An unknown path gives an empty reference and a log line, not an exception.
    EXPECT_FALSE(GuiUtil::InstantiateNComponent(page, "ui/nowhere"));
    EXPECT_TRUE(log.Contains("ui/nowhere"));
}
