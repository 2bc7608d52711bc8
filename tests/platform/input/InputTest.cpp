#include "platform/app/EngineHost.h"
#include "platform/base/Exception.h"
#include "platform/input/Clipboard.h"
#include "platform/input/Input.h"
#include "platform/input/InputFeed.h"
#include "platform/input/KeyCode.h"
#include "platform/input/OnScreenKeyboard.h"
#include "platform/input/TouchScript.h"
#include "platform/render/Camera.h"
#include "platform/scene/SceneObject.h"

#include <SDL2/SDL.h>
#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

class InputTest : public testing::Test {
protected:
    static constexpr int Width = 100;
    static constexpr int Height = 200;

    InputTest() : host({.screen = Screen::Options{.width = Width, .height = Height, .headless = true}}) {
        Input::GuiEvents().Add(Bind<&Write>());
    }

    static std::string Number(float value) { return std::to_string(int(std::lround(value))); }

    static void Write(const GuiEvent& event) {
        static const char* const names[] = {"down", "up", "move", "drag", "key", "key up", "wheel"};
        std::string text = names[int(event.type)];
        if (event.keyCode)
            text += " " + std::to_string(event.keyCode);
        else if (event.type == GuiEventType::ScrollWheel)
            text += " " + Number(event.delta.y);
        else
            text += std::to_string(event.button) + " " + Number(event.mousePosition.x) + "," + Number(event.mousePosition.y);
        guiEvents.push_back(text);
    }

    // The touches of the next frame: "0 began 10,20".
    std::vector<std::string> NextTouches() {
        static const char* const phases[] = {"began", "moved", "stationary", "ended", "canceled"};
        host.Step();
        std::vector<std::string> texts;
        for (const Touch& touch : Input::Touches())
            texts.push_back(std::to_string(touch.fingerId) + " " + phases[int(touch.phase)] + " " +
                            Number(touch.position.x) + "," + Number(touch.position.y));
        return texts;
    }

    static std::vector<std::string> TakeGuiEvents() { return std::exchange(guiEvents, {}); }

    EngineHost host;
    inline static std::vector<std::string> guiEvents;
};

TEST_F(InputTest, AnythingWithinOneFrameIsSeenInTheRightOrder) {
    InputFeed::PressFinger(7, {10, 20});
    InputFeed::MoveFinger(7, {10, 30});
    InputFeed::MoveFinger(7, {10, 50});
    InputFeed::LiftFinger(7);
    InputFeed::PressFinger(7, {60, 60});
    InputFeed::LiftFinger(7);

    EXPECT_THAT(NextTouches(), ElementsAre("0 began 10,20"));
    EXPECT_TRUE(Input::WentMouseButtonDown(0));
    EXPECT_THAT(NextTouches(), ElementsAre("0 ended 10,50"));
    EXPECT_TRUE(Input::WentMouseButtonUp(0));
    EXPECT_FALSE(Input::IsMouseButtonHeld(0));
    EXPECT_THAT(NextTouches(), ElementsAre("0 began 60,60"));
    EXPECT_THAT(NextTouches(), ElementsAre("0 ended 60,60"));
    EXPECT_THAT(NextTouches(), IsEmpty());
    EXPECT_THAT(TakeGuiEvents(), ElementsAre("down0 10,179", "drag0 10,149", "up0 10,149", "down0 60,139", "up0 60,139"));
}

TEST_F(InputTest, TheNextFingerTakesThePointerOver) {
    InputFeed::PressFinger(3, {10, 20});
    InputFeed::PressFinger(4, {50, 20});
    EXPECT_THAT(NextTouches(), ElementsAre("0 began 10,20", "1 began 50,20"));
    InputFeed::MoveFinger(4, {55, 20});
    InputFeed::LiftFinger(3);
    EXPECT_THAT(NextTouches(), ElementsAre("0 ended 10,20", "1 moved 55,20"));
    EXPECT_THAT(TakeGuiEvents(), ElementsAre("down0 10,179", "up0 10,179"));
    InputFeed::PressFinger(3, {90, 20});
    EXPECT_THAT(NextTouches(), ElementsAre("1 stationary 55,20", "2 began 90,20"));
    InputFeed::CancelFingers();
    NextTouches(); // The new finger is shown first.
    EXPECT_THAT(TakeGuiEvents(), ElementsAre("down0 55,179", "up0 55,179"));
    EXPECT_THAT(NextTouches(), IsEmpty());
}

TEST_F(InputTest, TheWindowsMouseIsAFinger) {
    const auto push = [](SDL_Event event) { SDL_PushEvent(&event); };
    const auto button = [&push](int type, int number, int x, int y) {
        SDL_Event event{};
        event.button = {.type = Uint32(type), .button = Uint8(number), .x = x, .y = y};
        push(event);
    };
    const auto move = [&push](int x, int y) {
        SDL_Event event{};
        event.motion = {.type = SDL_MOUSEMOTION, .x = x, .y = y};
        push(event);
    };
    const auto key = [&push](int type, int sym) {
        SDL_Event event{};
        event.key = {.type = Uint32(type), .keysym = {.sym = sym}};
        push(event);
    };
    NextTouches();
    TakeGuiEvents();

    move(30, 0);
    EXPECT_THAT(NextTouches(), IsEmpty());
    EXPECT_EQ(Input::MousePosition(), (Vector2{30, 199}));
    button(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_LEFT, 30, 0);
    EXPECT_THAT(NextTouches(), ElementsAre("0 began 30,199"));
    move(31, 4);
    button(SDL_MOUSEBUTTONUP, SDL_BUTTON_LEFT, 32, 5);
    EXPECT_THAT(NextTouches(), ElementsAre("0 ended 32,194"));
    EXPECT_THAT(TakeGuiEvents(), ElementsAre("move0 30,0", "down0 30,0", "drag0 32,5", "up0 32,5"));

    button(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_RIGHT, 9, 9);
    key(SDL_KEYDOWN, SDLK_ESCAPE);
    key(SDL_KEYUP, SDLK_ESCAPE);
    SDL_Event wheel{};
    wheel.wheel = {.type = SDL_MOUSEWHEEL, .y = -2, .preciseY = -2};
    push(wheel);
    EXPECT_THAT(NextTouches(), IsEmpty());
    EXPECT_TRUE(Input::IsMouseButtonHeld(1));
    EXPECT_THAT(TakeGuiEvents(), ElementsAre("down1 9,9", "key 27", "key up 27", "wheel 6"));
}

TEST_F(InputTest, KeysWriteIntoTheOpenKeyboard) {
    const Ptr<OnScreenKeyboard> first = OnScreenKeyboard::Open("Jo", KeyboardKind::NamePhonePad);
    const Ptr<OnScreenKeyboard> keyboard = OnScreenKeyboard::Open("Zo");
    EXPECT_FALSE(first->IsActive());
    EXPECT_FALSE(first->IsDone());

    InputFeed::TypeText("é🦊");
    InputFeed::PressKey(KeyCode::Backspace);
    host.Step();
    EXPECT_EQ(keyboard->Text(), "Zoé");
    keyboard->SetText("Z");
    InputFeed::TypeText("1");
    InputFeed::PressKey(KeyCode::Return);
    host.Step();
    EXPECT_EQ(keyboard->Text(), "Z1");
    EXPECT_TRUE(keyboard->IsDone());
    EXPECT_FALSE(keyboard->IsActive());
    EXPECT_THAT(TakeGuiEvents(), IsEmpty());

    // As on a phone, the back key only takes the keyboard away.
    const Ptr<OnScreenKeyboard> other = OnScreenKeyboard::Open("");
    InputFeed::PressKey(KeyCode::Escape);
    InputFeed::PressKey(KeyCode::Escape);
    host.Step();
    EXPECT_EQ(other->GetStatus(), OnScreenKeyboard::Status::Canceled);
    EXPECT_THAT(TakeGuiEvents(), ElementsAre("key 27"));
}

TEST_F(InputTest, ScriptsTouch) {
    const Ref<SceneObject> eye = SceneObject::Create("Camera");
    eye->AddComponent<Camera>()->SetOrthographic(true);
    SceneObject::Create("Button")->GetTransform().SetPosition({0, 2.5f, 10});
    TouchScript script(R"(
        0   swipe 0.5 0 to 0.5 1 in 0.1 curve 0.1   // bends to the right
        0.3 tap Button; 0.5 key Escape
        0.6 tap Buton)");
    EXPECT_FLOAT_EQ(float(script.Duration()), 0.65f);

    std::vector<std::string> touches;
    for (int frame = 0; frame < 12; ++frame) {
        script.Feed(frame * 0.05 + 0.001);
        for (const std::string& touch : NextTouches())
            touches.push_back(touch);
    }
    EXPECT_THAT(touches, ElementsAre("0 began 50,0", "0 moved 69,101", "0 ended 50,199", "0 began 50,150", "0 ended 50,150"));
    EXPECT_THAT(TakeGuiEvents(), testing::Contains("key 27"));
    EXPECT_THROW(script.Feed(1), KeyNotFoundException);
}

TEST_F(InputTest, ScriptErrorsNameTheLine) {
    const std::pair<const char*, const char*> cases[] = {
        {"1 tap 0.5 0.5\n\n2 swpe 0 0", "line 3: \"swpe\" should be"},
        {"tap 0.5 0.5", "the time in seconds should be a number, not \"tap\""},
        {"1 tap 0.5", "line 1: y is missing at the end"},
        {"1 swipe 0 0 to 1 1 for 2", "\"for\" makes no sense here"},
        {"1 type \"abc", "a quote is open"},
        {"1 key Bakspace", "there is no key \"Bakspace\""},
    };
    for (const auto& [text, message] : cases) {
        try {
            TouchScript script(text);
            ADD_FAILURE() << text;
        } catch (const FormatException& exception) {
            EXPECT_THAT(exception.Message(), testing::HasSubstr(message));
        }
    }
}

TEST(Clipboard, WorksWithoutAWindow) {
    Clipboard::SetText("FK1234");
    EXPECT_EQ(Clipboard::Text(), "FK1234");
}
