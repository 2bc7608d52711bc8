#pragma once

#include "platform/math/Vector2.h"

#include <string>
#include <string_view>
#include <vector>

// What a player does, as a short text; one thing a line, or with ";" between:
//
//     0.5 tap 0.5 0.2                      // seconds, what, where: shares of the screen from the lower left corner
//     1   tap /Canvas/PlayButton           // or an object: by name, or by its path from the root; in its middle
//     2   swipe 0.5 0.2 to 0.55 0.6 in 0.2 curve 0.15    // bends to the right by that share of its length; or -0.15
//     3   press 0.2 0.2 finger 1
//     3.5 move 0.4 0.2 finger 1
//     4   release finger 1
//     5   key Escape                       // a letter, Return, Backspace, Tab, Space
//     6   type "Some text"
//     6.5 compose "ni"                     // what an input method hasn't finished; "" gives it up, type commits
//     7   wheel -1                         // notches, towards the player
//
// "in" tells how many seconds a tap or a swipe takes; without it 0.05 and 0.2.
class TouchScript {
public:
    // Throws FormatException, which names the line.
    explicit TouchScript(std::string_view text);

    // Does what is due so many seconds after the start of the script; to be called before each frame. Throws
    // KeyNotFoundException when there is no such object.
    void Feed(double seconds);
    // When the last thing is over.
    double Duration() const;

private:
    friend class TouchScriptReader;

    struct Place {
        std::string object; // empty: the share counts
        Vector2 share;

        Vector2 OnScreen() const;
    };
    enum class Action { Press, Move, Release, Swipe, Key, Type, Compose, Wheel };
    struct Command {
        Action action = Action::Press;
        double time = 0;
        double duration = 0;
        long long finger = 0;
        Place from;
        Place to;
        float curve = 0;
        float notches = 0;
        int keyCode = 0;
        std::string text;

        bool hasBegun = false;
        bool isOver = false;
        Vector2 start;
        Vector2 end;
    };

    static void Continue(Command& command, double seconds);

    std::vector<Command> commands;
};
