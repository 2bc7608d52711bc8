/*
 * Plays finger, mouse and wheel input against buttons on an 800 by 1422 page and compares what the
 * buttons are told, in order, with a line of text. WriteDown gives a button handlers that append
 * words to told, and Told hands that text out and empties it, so an expectation covers just what
 * came since the last call. Play feeds a script frame by frame and leaves unreleased fingers down,
 * so a test can press, change the scene and release in a second call. Heights in scripts and
 * InputFeed count from the bottom of the screen, those of components and simulated clicks from the
 * top.
 */
#include "TouchTest.h"

#include "platform/base/Format.h"
#include "platform/input/InputFeed.h"
#include "platform/input/TouchScript.h"
#include "settings/gui/GuiSettings.h"
#include "ui/input/CameraEventManager.h"
#include "ui/input/EventConsumerAddon.h"
#include "ui/input/InputEventManager.h"
#include "ui/input/MultiTouchEventManager.h"

using namespace Kavrin::Events;

// root is declared before page in the class, so MakeRoot has run by the time the page is added to
// it.
TouchTest::TouchTest() : root(MakeRoot()), page(Add<NGroup>(root, "Page", 0, 0, 800, 1422)) {
    Step(2);
}

// The class of the arguments decides first, because one event type covers both halves of a pair:
// OnPress gives "press" or "lift" by its flag, OnPressHover "on" or "off". Drags and holds are
// told apart by type alone. What is left becomes "scroll", which fits since OnScroll is the last
// of the types that WriteDown subscribes to.
static std::string Describe(MouseEvents::EventManager::EventType type, const EventArgs& args) {
    if (const auto* press = dynamic_cast<const PressArgs*>(&args))
        return press->IsDown ? "press" : "lift";
    if (const auto* hover = dynamic_cast<const PressHoverArgs*>(&args))
        return hover->IsOver ? "on" : "off";
    if (const auto* click = dynamic_cast<const ClickArgs*>(&args))
        return click->LongClick ? "longclick" : "click";
    if (const auto* focus = dynamic_cast<const FocusChangedArgs*>(&args))
        return focus->InFocus ? "focus" : "blur";
    if (type == MouseEvents::OnDragStart)
        return "dragstart";
    if (type == MouseEvents::OnDrag)
        return "drag";
    if (type == MouseEvents::OnDragEnd)
        return "dragend";
    return type == MouseEvents::OnHold ? "hold" : "scroll";
}

// The name is copied into the handlers here, so a later change of the component's name does not
// show in the diary.
void TouchTest::WriteDown(const Ref<NComponent>& component) {
    for (const auto type : {MouseEvents::OnPress, MouseEvents::OnPressHover, MouseEvents::OnClick, MouseEvents::OnDrag,
                            MouseEvents::OnDragStart, MouseEvents::OnDragEnd, MouseEvents::OnScroll, MouseEvents::OnHold,
                            MouseEvents::OnFocusChange})
        component->Subscribe(type, Bind(this, [this, type, name = component->Name()](EventArgs& args) {
                                 // Only a repetition of the very last entry is dropped: two drags
                                 // in a row give one "A:drag", while "A:drag A:on A:drag" keeps
                                 // both. Once Told has emptied the text, the same entry is written
                                 // again.
                                 const std::string entry = name + ":" + Describe(type, args);
                                 // Drags and holds repeat.
                                 if (!told.ends_with(entry))
                                     told += (told.empty() ? "" : " ") + entry;
                             }));
}

Ref<NComponent> TouchTest::AddButton(const Ref<NGroup>& parent, const std::string& name, float x, float y, float width,
                                     float height) {
    // The button is an NGroup underneath, so tests can turn the result back with As<NGroup> and
    // put children into it.
    const Ref<NComponent> button = Add<NGroup>(parent, name, x, y, width, height);
    button->SetClickable(true);
    WriteDown(button);
    return button;
}

void TouchTest::Play(std::string_view touches, double secondsAfterwards) {
    TouchScript script(touches);
    const int frames = int((script.Duration() + secondsAfterwards) * 60) + 1;
    for (int frame = 0; frame < frames; ++frame) {
        script.Feed(frame / 60.0);
        Step();
    }
}

// Belongs at the end of a test, since it empties the diary and leaves another button on the page.
void TouchTest::ExpectThatAllIsWell() {
    for (const Ref<NComponent>& component : FindAll<NComponent>())
        EXPECT_NE(component->CurrentUIState(), NComponent::UIState::Down) << component->Name();
    for (const LogCollector::Line& line : log.Lines())
        EXPECT_LT(line.level, LogLevel::Error) << line.text;
    Told();
    // Of siblings in the same place, the first one is hit, so Fresh gets the tap even if something
    // else still lies there.
    AddButton(page, "Fresh", 700, 1300)->SetAsFirstSibling();
    Play("0 tap Fresh");
    // Just the ending is compared, because a button that had the focus before may put its "blur"
    // in front.
    EXPECT_THAT(Told(), testing::EndsWith("Fresh:dragend Fresh:lift Fresh:off Fresh:click"));
}

namespace {

// The journeys share one scene and the focus carries over from one to the next, so their order
// matters. The first tap focuses A, hence no "A:focus" in the next three; the tap beside it takes
// the focus away, and the pinch starts with "B:blur" because B was pressed last.
TEST_F(TouchTest, TellsWhatTheFingerDoes) {
    AddButton(page, "A", 100, 100);
    AddButton(page, "B", 500, 100);
    // A hold comes long before a click turns into a long one: the thumb that lifts after 0.2
    // seconds gives "hold" and "click", the press of 0.8 seconds "hold" and "longclick". With two
    // thumbs, B hears nothing until A has had its click, although its finger comes down earlier.
    // After a pinch there is no click at all.
    const struct {
        const char* what;
        const char* touches;
        const char* told;
    } cases[] = {
        {"a tap", "0 tap A", "A:press A:on A:focus A:dragend A:lift A:off A:click"},
        {"a press that leaves the button, comes back and lifts",
         "0 press A; 0.1 move 0.5 0.5; 0.2 move A; 0.3 release",
         "A:press A:on A:off A:dragstart A:drag A:on A:drag A:dragend A:lift A:off A:click"},
        {"a press that lifts outside", "0 press A; 0.1 move 0.5 0.5; 0.15 move 0.5 0.4; 0.2 release",
         "A:press A:on A:off A:dragstart A:drag A:dragend A:lift"},
        {"a long press", "0 press A; 0.8 release", "A:press A:on A:hold A:dragend A:lift A:off A:longclick"},
        {"a tap beside it", "0 tap 0.5 0.5", "A:blur"},
        {"two thumbs on two buttons", "0 press A; 0.1 press B finger 1; 0.2 release; 0.4 release finger 1",
         "A:press A:on A:focus A:hold A:dragend A:lift A:off A:click "
         "B:press B:on A:blur B:focus B:hold B:dragend B:lift B:off B:click"},
        {"a pinch over a button",
         "0 press A; 0.1 press 0.6 0.6 finger 1; 0.2 move 0.7 0.7 finger 1; 0.3 release; 0.5 release finger 1",
         "A:press A:on B:blur A:focus A:hold A:dragend A:lift A:off A:blur"},
    };
    for (const auto& journey : cases) {
        SCOPED_TRACE(journey.what);
        Play(journey.touches);
        EXPECT_EQ(Told(), journey.told);
    }
    ExpectThatAllIsWell();
}

TEST_F(TouchTest, DragsAfterTenPixelsAndAddsUpTheWay) {
    const Ref<NComponent> button = AddButton(page, "A", 100, 100, 400, 400);
    std::vector<DragArgs> drags;
    // The arguments are copied so that they can be read after the handler has returned.
    button->Subscribe(MouseEvents::OnDrag, Bind(this, [&](EventArgs& args) { drags.push_back(static_cast<DragArgs&>(args)); }));
    const auto move = [&](float x, float y) {
        // The test counts from the top and the feed from the bottom, with 1421 as the topmost of
        // 1422 pixel rows: 200 becomes 1221.
        InputFeed::MoveFinger(0, {x, 1421 - y});
        Step();
    };
    InputFeed::PressFinger(0, {200, 1421 - 200});
    Step();
    // Exactly ten pixels is not a drag yet; the eleventh begins it.
    move(210, 200);
    EXPECT_TRUE(drags.empty());
    move(211, 200);
    ASSERT_EQ(drags.size(), 1u);
    EXPECT_EQ(drags[0].Type, DragArgs::DragType::SwipeHorizontal);
    EXPECT_FLOAT_EQ(drags[0].Delta.x, 5.5f); // the mean of 10 and 1
    // The total is the first move of 10 plus the smoothed 5.5, so it is more than the 11 pixels
    // that the finger went.
    EXPECT_FLOAT_EQ(drags[0].TotalDelta.x, 15.5f);
    InputFeed::LiftFinger(0);
    // The lift has to be handled before the same finger presses again, or the two gestures would
    // run together.
    Step(2);

    InputFeed::PressFinger(0, {200, 1421 - 200});
    Step();
    // One move of 12 pixels passes the threshold at once. Its delta arrives in full, so nothing of
    // the first gesture goes into the mean, and downwards counts as positive.
    move(200, 212);
    ASSERT_EQ(drags.size(), 2u);
    EXPECT_EQ(drags[1].Type, DragArgs::DragType::SwipeVertical);
    EXPECT_EQ(drags[1].Delta, Vector2(0, 12));
}

TEST_F(TouchTest, TurnsTheWheelOverWhatLiesBelowThePointer) {
    AddButton(page, "A", 100, 100);
    float turned = 0;
    // The pointer is over A, so the page hears of the wheel only because the event goes on from
    // the button to its parent. The page has no diary of its own, which is why just "A:scroll" is
    // told.
    page->Subscribe(MouseEvents::OnScroll, Bind(this, [&](EventArgs& args) { turned += static_cast<ScrollArgs&>(args).Delta; }));
    InputFeed::MoveMouse({150, 1421 - 150});
    Step(2);
    // One notch down adds 0.1, so the sign is turned round and the step scaled on the way.
    InputFeed::TurnWheel({0, -1});
    Step();
    EXPECT_EQ(Told(), "A:scroll");
    EXPECT_NEAR(turned, 0.1f, 1e-5f);
    // Not while a finger presses.
    Play("0 press A; 0.1 wheel 1; 0.2 release");
    EXPECT_NEAR(turned, 0.1f, 1e-5f);
}

// Below and Later cover the same square from 100 to 400, and Child covers 200 to 300 within it.
// The earlier sibling wins over the later one, and a child wins over its parent. The page itself
// is not clickable, so a bare spot gives "none".
TEST_F(TouchTest, HitsWhatTheFingerMeetsFirst) {
    const Ref<NGroup> below = AddButton(page, "Below", 100, 100, 300, 300).As<NGroup>();
    AddButton(below, "Child", 100, 100);
    AddButton(page, "Later", 100, 100, 300, 300);
    const auto hit = [&](float x, float y) {
        InputFeed::MoveMouse({x, 1421 - y});
        Step(2);
        const Ref<NComponent> found = root->GetCameraEventManager()->LastHitNComponent();
        return found ? found->Name() : "none";
    };
    EXPECT_EQ(hit(250, 250), "Child");
    EXPECT_EQ(hit(150, 150), "Below");
    EXPECT_EQ(hit(99, 150), "none");
    EXPECT_EQ(hit(101, 150), "Below");
    // Switching the group off takes its child out as well, so the touch falls through to Later.
    below->SetEnabled(false);
    EXPECT_EQ(hit(250, 250), "Later");
    EXPECT_EQ(hit(600, 600), "none");
}

// An event is told to the child first and then to its parent, one kind of event after the other.
TEST_F(TouchTest, BubblesUpToTheGroupThatConsumes) {
    const Ref<NGroup> group = AddButton(page, "Group", 100, 100, 300, 300).As<NGroup>();
    AddButton(group, "Child", 100, 100);
    Play("0 tap Child");
    EXPECT_EQ(Told(), "Child:press Group:press Child:on Group:on Child:focus Group:focus Child:dragend Group:dragend "
                      "Child:lift Group:lift Child:off Group:off Child:click Group:click");
    const Ref<EventConsumerAddon> consumer = SceneObject::Find("Child")->AddComponent<EventConsumerAddon>();
    Step();
    consumer->SetConsumeClickEvents(true);
    Play("0 tap Child");
    // Kept in a variable because Told empties the diary and the failure message needs the text
    // too.
    const std::string consumed = Told();
    // Only the click stops at the child; the group is still told of everything before it, down to
    // "off".
    EXPECT_TRUE(consumed.ends_with("Group:off Child:click")) << consumed;
    consumer->SetConsumeClickEvents(false);
    Play("0 tap Child");
    EXPECT_TRUE(Told().ends_with("Child:click Group:click"));
}

// --- The awkward ones ---

class Awkward : public TouchTest {
protected:
    // The action is copied into the handler, but what the tests capture by reference has to live
    // until the last touch is played.
    void OnClick(const Ref<NComponent>& button, std::function<void()> action) {
        button->Subscribe(MouseEvents::OnClick, Callback<void()>(Bind(this, [action] { action(); })));
    }
    // Empties the diary through Told, so it can be asked once per stretch of play. The colon in
    // the pattern keeps "longclick" from being counted.
    int Clicks(const std::string& name) {
        const std::string text = Told();
        int count = 0;
        for (std::size_t at = 0; (at = text.find(name + ":click", at)) != text.npos; ++at)
            ++count;
        return count;
    }
};

// Three moments of destruction: Late and AtOnce go in their click by the two ways of destroying,
// AtLift already at the end of the drag, which comes before the click.
TEST_F(Awkward, AButtonDestroysItselfInItsClick) {
    const Ref<NComponent> late = AddButton(page, "Late", 100, 100);
    OnClick(late, [&] { Destroy(&late->GetSceneObject()); });
    const Ref<NComponent> atOnce = AddButton(page, "AtOnce", 300, 100);
    OnClick(atOnce, [&] { DestroyImmediate(&atOnce->GetSceneObject()); });
    const Ref<NComponent> atLift = AddButton(page, "AtLift", 500, 100);
    atLift->Subscribe(MouseEvents::OnDragEnd, Callback<void()>(Bind(this, [&] { DestroyImmediate(&atLift->GetSceneObject()); })));
    // The last tap, at 160 across and about 142 from the top, falls where Late stood, so it must
    // not reach what is gone.
    Play("0 tap Late; 0.2 tap AtOnce; 0.4 tap AtLift; 0.6 tap 0.2 0.9");
    // The references turn false with their objects, although the test still holds them.
    EXPECT_FALSE(late || atOnce || atLift);
    EXPECT_EQ(Clicks("AtLift"), 0);
    ExpectThatAllIsWell();
}

TEST_F(Awkward, AButtonDestroysItsPage) {
    const Ref<NGroup> closing = AddButton(page, "Closing", 0, 0, 800, 1000).As<NGroup>();
    const Ref<NComponent> close = AddButton(closing, "Close", 600, 100);
    // The click would go on from Close to Closing, but the handler has destroyed both before it
    // gets there.
    OnClick(close, [&] { DestroyImmediate(&closing->GetSceneObject()); });
    Play("0 tap Close; 0.3 tap 0.8 0.9");
    EXPECT_FALSE(closing || close);
    ExpectThatAllIsWell();
}

TEST_F(Awkward, AButtonDestroysItsNeighbourUnderTheSecondFinger) {
    const Ref<NComponent> first = AddButton(page, "First", 100, 100);
    const Ref<NComponent> second = AddButton(page, "Second", 500, 100);
    OnClick(first, [&] { Destroy(&second->GetSceneObject()); });
    // The first finger lifts at 0.2 seconds and its click removes Second while the other finger
    // rests on it until 0.4.
    Play("0 press First; 0.1 press Second finger 1; 0.2 release; 0.4 release finger 1");
    EXPECT_FALSE(second);
    EXPECT_EQ(Clicks("Second"), 0);
    ExpectThatAllIsWell();
}

TEST_F(Awkward, APressedButtonIsSwitchedOffOrMoved) {
    const Ref<NComponent> off = AddButton(page, "Off", 100, 100);
    Play("0 press Off");
    // The finger is still down here; its release must not count as a click on a button that has
    // been switched off.
    off->SetEnabled(false);
    Play("0 release");
    EXPECT_EQ(Clicks("Off"), 0);
    off->SetEnabled(true);
    Play("0 tap Off");
    EXPECT_EQ(Clicks("Off"), 1);

    // In the very event that tells of the release.
    off->Subscribe(MouseEvents::OnDragEnd, Callback<void()>(Bind(this, [&] { off->SetEnabled(false); })));
    Play("0 tap Off");
    EXPECT_EQ(Clicks("Off"), 1);

    const Ref<NComponent> moved = AddButton(page, "Moved", 300, 100);
    const Ref<NGroup> otherPage = Add<NGroup>(root, "OtherPage", 0, 700, 800, 700);
    Play("0 press Moved");
    moved->SetParent(otherPage);
    // On the other page this means 800 from the top, so the button is no longer under the finger
    // when it lifts.
    moved->MoveTo(300, 100);
    Play("0 release");
    ExpectThatAllIsWell();
}

TEST_F(Awkward, ABlockBeginsAndEndsDuringAPress) {
    AddButton(page, "A", 100, 100);
    Play("0 press A");
    {
        // Lives until the closing brace, so the block ends while the finger is still down.
        const MouseInputBlock block(true);
        Step(3);
        EXPECT_TRUE(InputEventManager::Instance().IsMouseInputBlocked());
    }
    Step(3);
    Play("0 release");
    // The block ends the press without a click, and the resting finger does not begin a new one
    // when the block is over.
    EXPECT_EQ(Told(), "A:press A:on A:focus A:hold A:dragend A:lift A:off");
    // And one that outlasts the press.
    Play("0 press A");
    MouseInputBlock block(true);
    Play("0 release; 0.1 tap A");
    // Ends the block before the end of the scope, since the closing check needs a tap that gets
    // through.
    block.Release();
    Step(2);
    EXPECT_EQ(Told(), "A:press A:on A:dragend A:lift A:off");
    ExpectThatAllIsWell();
}

TEST_F(Awkward, WhatOpensTakesNoTouchAtFirst) {
    AddButton(page, "A", 100, 100);
    InputEventManager::Instance().IgnoreNewPresses();
    // Both presses, at 0 and at 0.2 seconds, are ignored; by the next call of Play touches count
    // again.
    Play("0 tap A; 0.2 press A; 0.5 release");
    EXPECT_EQ(Told(), "");
    Play("0 tap A");
    EXPECT_THAT(Told(), testing::HasSubstr("A:click"));
    // A press that is under way goes on.
    Play("0 press A");
    InputEventManager::Instance().IgnoreNewPresses();
    Play("0 release");
    EXPECT_THAT(Told(), testing::HasSubstr("A:click"));
}

TEST_F(Awkward, BlocksAreCountedAndEndByThemselves) {
    InputEventManager& input = InputEventManager::Instance();
    // A limit of 20 frames lets the test see both sides of it: still blocked after 19, free after
    // 24.
    GuiSettings::Instance().InputBlockMaxFrameCount = 20;
    input.BlockMouseInput();
    input.BlockMouseInput();
    input.UnblockMouseInput();
    Step(2);
    // Two blocks and one release leave one block standing.
    EXPECT_TRUE(input.IsMouseInputBlocked());
    input.UnblockMouseInput();
    Step(2);
    EXPECT_FALSE(input.IsMouseInputBlocked());
    input.BlockMouseInput();
    Step(19);
    EXPECT_TRUE(input.IsMouseInputBlocked());
    Step(5);
    EXPECT_FALSE(input.IsMouseInputBlocked());
    input.BlockMouseInput(false);
    input.BlockMouseInput(true);
    // Three times the limit passes and the input stays blocked, so with both kinds of block set,
    // the frame limit does not free it.
    Step(60);
    EXPECT_TRUE(input.IsMouseInputBlocked());
}

TEST_F(Awkward, TheDeviceTakesTheFingerAway) {
    AddButton(page, "A", 100, 100);
    Play("0 press A");
    InputFeed::CancelFingers();
    // A whole second, so that a late click would still get into the diary.
    Step(60);
    EXPECT_EQ(Told(), "A:press A:on A:focus A:dragend A:lift A:off");
    ExpectThatAllIsWell();
}

TEST_F(Awkward, AHandlerThrows) {
    const Ref<NComponent> button = AddButton(page, "A", 100, 100);
    button->Subscribe(MouseEvents::OnPress, Callback<void()>(Bind(this, [] { throw Exception("Oops"); })));
    InputEventManager& input = InputEventManager::Instance();
    // Simulated places are shares of the screen from the top left: 0.19 * 800 = 152 and 0.1 * 1422
    // = 142, which is inside A.
    input.SimulateClick({0.19f, 0.1f});
    EXPECT_TRUE(input.SimulationInProgress());
    Play("0 tap 0.9 0.1", 1); // real fingers don't count now
    EXPECT_FALSE(input.SimulationInProgress());
    // The real tap on the bare page would have told "A:blur"; that it is missing shows that the
    // finger was ignored. The exception stops neither the diary nor the rest of the simulated
    // click.
    EXPECT_EQ(Told(), "A:press A:on A:focus A:dragend A:lift A:off A:click");
}

TEST_F(Awkward, AClickBeginsASimulatedOne) {
    const Ref<NComponent> first = AddButton(page, "First", 100, 100);
    AddButton(page, "Second", 500, 100);
    // The simulation is started while the real click is still being told. 0.69 * 800 = 552 lies
    // within Second.
    OnClick(first, [] { InputEventManager::Instance().SimulateClick({0.69f, 0.1f}); });
    Play("0 tap First", 1);
    // Copied first, because Clicks empties the diary and the message should show it.
    const std::string all = told;
    EXPECT_EQ(Clicks("Second"), 1) << all;
    ExpectThatAllIsWell();
}

TEST_F(TouchTest, MeasuresPinches) {
    MultiTouchEventManager& fingers = MultiTouchEventManager::Instance();
    std::string events;
    fingers.Subscribe(MultiTouchEventManager::PinchStarted, Callback<void()>(Bind(this, [&] { events += "start "; })));
    fingers.Subscribe(MultiTouchEventManager::PinchEnded, Callback<void()>(Bind(this, [&] { events += "end "; })));
    fingers.Subscribe(MultiTouchEventManager::Pinch, Bind(this, [&](EventArgs& args) {
                          const auto& pinch = static_cast<MultiTouchEventManager::PinchEventArgs&>(args);
                          events += Format("{0:0} at {1:0},{2:0} ", pinch.Delta, pinch.PinchCenter.x, pinch.PinchCenter.y);
                      }));
    InputFeed::PressFinger(0, {100, 100});
    InputFeed::PressFinger(1, {200, 100});
    Step(3);
    // Two resting fingers are not a pinch yet; it starts when their distance changes.
    EXPECT_EQ(events, "");
    InputFeed::MoveFinger(1, {300, 100});
    Step(3);
    InputFeed::MoveFinger(1, {250, 100});
    Step();
    EXPECT_TRUE(fingers.IsInMultitouchMode());
    InputFeed::LiftFinger(1);
    Step(2);
    // The distance goes from 100 to 200 and then to 150, hence 100 and -50. The centre lies
    // halfway, at (100 + 300) / 2 = 200 and then 175, and its height counts from the top: 1422 -
    // 100.
    EXPECT_EQ(events, "start 100 at 200,1322 -50 at 175,1322 end ");
    EXPECT_FALSE(fingers.IsInMultitouchMode());
}

} // namespace
