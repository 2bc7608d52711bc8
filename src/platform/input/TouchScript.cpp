/*
 * Parses a script into timed commands and plays them into the input feed. The constructor reads
 * everything at once, so mistakes in the writing show before anything is played. Feed is then
 * called with the time since the start: it runs whatever is due and not yet over, and each command
 * remembers whether it has begun and ended, so one TouchScript plays once. Objects are looked up
 * only when their command runs, and may therefore appear after the script was read.
 */
#include "platform/input/TouchScript.h"

#include "platform/base/Exception.h"
#include "platform/base/Parse.h"
#include "platform/input/InputFeed.h"
#include "platform/input/KeyCode.h"
#include "platform/input/Touchable.h"
#include "platform/render/Camera.h"
#include "platform/render/Screen.h"
#include "platform/scene/SceneObject.h"

#include <cmath>

// Reads one line after the other.
class TouchScriptReader {
public:
    explicit TouchScriptReader(std::string_view text) : text(text) {}

    std::vector<TouchScript::Command> Read() {
        std::vector<TouchScript::Command> commands;
        // SplitLine stops at a line break, a ";" or the end of the text, and NextLine steps over
        // it, counting only line breaks. Commands with ";" between them thus share a line number.
        for (; position < text.size(); NextLine()) {
            SplitLine();
            if (!words.empty())
                commands.push_back(ReadCommand());
        }
        // Lines may be written in any order. The sort is stable so that commands with the same
        // time, such as typing a text and pressing Return, run as written.
        std::stable_sort(commands.begin(), commands.end(), [](const auto& a, const auto& b) { return a.time < b.time; });
        return commands;
    }

private:
    using Action = TouchScript::Action;

    [[noreturn]] void Fail(const std::string& what) const {
        throw FormatException("Touch script, line " + std::to_string(line) + ": " + what);
    }

    void NextLine() {
        if (position < text.size() && text[position] == '\n')
            ++line;
        ++position;
    }

    void SplitLine() {
        words.clear();
        next = 0;
        // Past the end it reads a line break, which ends the loop and lets the look at the next
        // character go without a check of its own.
        const auto at = [this](std::size_t index) { return index < text.size() ? text[index] : '\n'; };
        while (at(position) != '\n' && at(position) != ';') {
            if (std::isspace(static_cast<unsigned char>(at(position)))) {
                ++position;
            } else if (at(position) == '/' && at(position + 1) == '/') {
                // Only at the start of a word, so a name with "//" inside stays whole. On the last
                // line find gives npos, which min turns into the end of the text.
                position = std::min(text.find('\n', position), text.size());
            } else if (at(position) == '"') {
                // Between quotes, spaces, ";" and "//" are plain text, and there is no way to
                // write a quote itself. Two quotes in a row give an empty word, which compose
                // needs.
                const std::size_t end = text.find('"', position + 1);
                if (end == text.npos)
                    Fail("a quote is open");
                words.emplace_back(text.substr(position + 1, end - position - 1));
                position = end + 1;
            } else {
                const std::size_t end = std::min(text.find_first_of(" \t\r\n;", position), text.size());
                words.emplace_back(text.substr(position, end - position));
                position = end;
            }
        }
    }

    // Only looks; the word stays to be read.
    bool IsNumber() const { return next < words.size() && TryParse<float>(words[next]); }

    std::string Word(const char* what) {
        if (next == words.size())
            Fail(std::string(what) + " is missing at the end");
        return words[next++];
    }

    float Number(const char* what) {
        const std::string word = Word(what);
        const std::optional<float> value = TryParse<float>(word);
        // Infinity and NaN are refused too: a NaN time would break the order the sort relies on.
        if (!value || !std::isfinite(*value))
            Fail(std::string(what) + " should be a number, not \"" + word + "\"");
        return *value;
    }

    TouchScript::Place Place() {
        // The first word decides: a number begins a pair of shares, anything else names an object.
        // An object called 5 would be read as an x.
        if (!IsNumber())
            return {.object = Word("the place")};
        const float x = Number("x");
        return {.share = {x, Number("y")}};
    }

    static int KeyNumber(const std::string& name) {
        static const std::map<std::string, int> names = {
            {"Escape", KeyCode::Escape}, {"Return", KeyCode::Return}, {"Backspace", KeyCode::Backspace},
            {"Tab", KeyCode::Tab},       {"Space", KeyCode::Space}};
        const auto found = names.find(name);
        // A single character stands for its own code, so "a" is 97. Longer unknown names give 0,
        // which the caller reports as an error.
        return found != names.end() ? found->second : name.size() == 1 ? name[0] : 0;
    }

    TouchScript::Command ReadCommand() {
        TouchScript::Command command;
        command.time = Number("the time in seconds");
        const std::string what = Word("what to do");
        if (what == "press" || what == "move") {
            command.action = what == "press" ? Action::Press : Action::Move;
            command.from = Place();
        } else if (what == "release") {
            command.action = Action::Release;
        } else if (what == "tap") {
            // A tap is a swipe that ends where it began, so it holds the finger down for its
            // duration through the same code.
            command.action = Action::Swipe;
            command.duration = 0.05;
            command.from = command.to = Place();
        } else if (what == "swipe") {
            command.action = Action::Swipe;
            command.duration = 0.2;
            command.from = Place();
            if (Word("\"to\"") != "to")
                Fail("a swipe is written: swipe 0.5 0.2 to 0.5 0.6");
            command.to = Place();
        } else if (what == "key") {
            command.action = Action::Key;
            command.keyCode = KeyNumber(Word("the key"));
            if (!command.keyCode)
                Fail("there is no key \"" + words.back() + "\"");
        } else if (what == "type" || what == "compose") {
            command.action = what == "type" ? Action::Type : Action::Compose;
            command.text = Word("the text");
        } else if (what == "wheel") {
            command.action = Action::Wheel;
            command.notches = Number("the number of notches");
        } else
            Fail("\"" + what + "\" should be tap, swipe, press, move, release, key, type, compose or wheel");
        ReadOptions(command);
        return command;
    }

    // Options may come in any order, and a repeated one replaces the one before. A duration and a
    // curve fit only swipes, and so taps.
    void ReadOptions(TouchScript::Command& command) {
        while (next < words.size()) {
            const std::string option = Word("");
            if (option == "finger")
                command.finger = static_cast<long long>(Number("the finger"));
            else if (option == "in" && command.action == Action::Swipe)
                command.duration = std::max(Number("the duration"), 0.0f);
            else if (option == "curve" && command.action == Action::Swipe)
                command.curve = Number("the curve");
            else
                Fail("\"" + option + "\" makes no sense here");
        }
    }

    // Not a copy. The reader is gone again before the constructor of TouchScript ends, so the
    // caller's text needn't live longer than that.
    std::string_view text;
    std::size_t position = 0;
    int line = 1;
    std::vector<std::string> words;
    std::size_t next = 0;
};

TouchScript::TouchScript(std::string_view text) : commands(TouchScriptReader(text).Read()) {}

// The last command to begin need not be the last to end: a swipe at 0 in 5 seconds outlasts a tap
// at 1, so the result is 5. An empty script gives 0.
double TouchScript::Duration() const {
    double end = 0;
    for (const Command& command : commands)
        end = std::max(end, command.time + command.duration);
    return end;
}

// After a long gap between calls several commands run in one call, in order of their times.
void TouchScript::Feed(double seconds) {
    for (Command& command : commands)
        if (!command.isOver && command.time <= seconds)
            Continue(command, seconds - command.time);
}

void TouchScript::Continue(Command& command, double seconds) {
    const bool begins = !std::exchange(command.hasBegun, true);
    // Everything but a swipe has a duration of 0 and is therefore over in its first call.
    command.isOver = seconds >= command.duration;
    switch (command.action) {
    case Action::Press: InputFeed::PressFinger(command.finger, command.from.OnScreen()); break;
    case Action::Move: InputFeed::MoveFinger(command.finger, command.from.OnScreen()); break;
    case Action::Release: InputFeed::LiftFinger(command.finger); break;
    case Action::Key:
        InputFeed::PressKey(command.keyCode);
        InputFeed::ReleaseKey(command.keyCode);
        break;
    case Action::Type: InputFeed::TypeText(command.text); break;
    case Action::Compose: InputFeed::ComposeText(command.text); break;
    case Action::Wheel: InputFeed::TurnWheel({0, command.notches}); break;
    case Action::Swipe: {
        if (begins) {
            // Both ends are worked out once, so an object that moves meanwhile doesn't bend the
            // swipe.
            command.start = command.from.OnScreen();
            command.end = command.to.OnScreen();
            InputFeed::PressFinger(command.finger, command.start);
        }
        const Vector2 way = command.end - command.start;
        // The share of the way that is done, at most 1 when the call comes late; without a
        // duration it is 1 at once, which also avoids dividing by zero.
        const float t = command.duration > 0 ? float(std::min(seconds / command.duration, 1.0)) : 1;
        // An arc that is as far off the straight line in its middle as the curve says.
        const Vector2 aside = Vector2{way.y, -way.x} * (command.curve * 4 * t * (1 - t));
        // The first call only presses, unless it is also the last: then the finger still has to
        // get to the end before it is lifted.
        if (!begins || command.isOver)
            InputFeed::MoveFinger(command.finger, command.start + way * t + aside);
        if (command.isOver)
            InputFeed::LiftFinger(command.finger);
        break;
    }
    }
}

Vector2 TouchScript::Place::OnScreen() const {
    // Share 1 is the last pixel, not one beyond it: on a screen 800 wide it gives x 799.
    if (object.empty())
        return {share.x * float(Screen::Width() - 1), share.y * float(Screen::Height() - 1)};
    const Ref<SceneObject> target = SceneObject::Find(object);
    if (!target)
        throw KeyNotFoundException("There is no object " + object + " to touch");
    const Ref<Touchable> touchable = target->GetComponent<Touchable>();
    const Vector3 touched = touchable ? touchable->PlaceToTouch() : target->GetTransform().Position();
    // The last camera to draw it shows it on top.
    Vector3 place;
    for (const Ref<Camera>& camera : Camera::All())
        if (!camera->TargetTexture() && camera->CullingMask() >> target->Layer() & 1)
            place = camera->WorldToScreenPoint(touched);
    return {place.x, place.y};
}
