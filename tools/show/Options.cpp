/*
 * Turns the words of the command line into one Options value, going through them once from left to
 * right. A word without leading dashes says what to show, and there may be only one; --window and
 * --devices stand alone, while the other options take the word after them. Small readers turn that
 * word into numbers, vectors, a colour or touch lines, and numbers or colours that don't fit throw
 * FormatException. The range of the size and the default and order of the frames are settled after
 * the last word.
 */
#include "Options.h"

#include "platform/base/Exception.h"
#include "platform/base/Parse.h"

#include <filesystem>
#include <fstream>
#include <iterator>

const char* const Options::Help = R"(show WHAT [options]      draws something that the game shows into a picture

WHAT is a scene by its name, or an asset by its path below assets/: a template, model, part of a model, texture,
material, font, or a data record that holds pictures.

  --to FILE           the picture, a PNG; show.png otherwise
  --size 800x1422
  --at 0.5,1,2        seconds after the start; several make a film strip
  --frames 0,30       the same in frames of 1/60 s
  --touch "0.2 tap 0.5 0.3; 1 swipe 0.5 0.2 to 0.6 0.7 in 0.2 curve 0.1"
                      or a file with such lines; more in src/platform/input/TouchScript.h
  --play STATE        what animators play; for a model, one of its clips
  --turn 30,15        for what has no camera of its own: seen from 30 degrees to the left, 15 above
  --eye 0,2,-25       or from this place ...
  --look 0,1,0        ... towards that one
  --background "#405060"
  --devices           on four devices side by side; what they cover is red
  --device notch      on one of them: phone, notch, long, tablet
  --language de_DE,ru_RU
                      in these languages, one below the other
  --window            in a window, where the mouse is the finger; drawn again whenever an asset is saved
)";

namespace {

// Commas and x separate alike, so "800x1422" and "0.5,1,2" are read the same way. With a count of
// 0 any number of values will do, otherwise it must be met exactly.
std::vector<float> Numbers(const std::string& option, const std::string& text, std::size_t count = 0) {
    std::vector<float> numbers;
    // The loop still runs when start equals the size, so an empty text, or one that ends in a
    // comma, hands an empty piece to TryParse instead of being passed over. After the last piece
    // start is one beyond the size, which ends it.
    for (std::size_t start = 0; start <= text.size();) {
        const std::size_t end = std::min(text.find_first_of(",x", start), text.size());
        const std::optional<float> number = TryParse<float>(std::string_view(text).substr(start, end - start));
        if (!number)
            throw FormatException(option + ": \"" + text + "\" should be numbers with commas between");
        numbers.push_back(*number);
        start = end + 1;
    }
    if (count && numbers.size() != count)
        throw FormatException(option + " takes " + std::to_string(count) + " numbers, not \"" + text + "\"");
    return numbers;
}

Vector2 ReadVector2(const std::string& option, const std::string& text) {
    const std::vector<float> numbers = Numbers(option, text, 2);
    return {numbers[0], numbers[1]};
}

Vector3 ReadVector3(const std::string& option, const std::string& text) {
    const std::vector<float> numbers = Numbers(option, text, 3);
    return {numbers[0], numbers[1], numbers[2]};
}

Color ReadColor(const std::string& text) {
    unsigned value = 0;
    // The length is checked as well because %6x is content with fewer digits.
    if (text.size() != 7 || std::sscanf(text.c_str(), "#%6x", &value) != 1)
        throw FormatException("--background: \"" + text + "\" should be a colour like #405060");
    // The casts keep the lowest eight bits: for #405060 the shifts give 0x40, 0x4050 and 0x405060,
    // of which 0x40, 0x50 and 0x60 remain.
    return ToColor({std::uint8_t(value >> 16), std::uint8_t(value >> 8), std::uint8_t(value), 255});
}

// A text that names no regular file is taken for the script itself. Nothing is parsed here; that
// happens when a TouchScript is made of it.
std::string ReadTouches(const std::string& text) {
    if (!std::filesystem::is_regular_file(text))
        return text;
    std::ifstream file(text);
    return {std::istreambuf_iterator<char>(file), {}};
}

} // namespace

Options Options::Read(int count, char** arguments) {
    Options options;
    for (int i = 1; i < count; ++i) {
        const std::string option = arguments[i];
        if (!option.starts_with("--")) {
            if (!options.what.empty())
                throw FormatException("\"" + option + "\" is one word too many");
            options.what = option;
            continue;
        }
        if (option == "--window") {
            options.isInWindow = true;
            continue;
        }
        if (option == "--devices") {
            options.isOnAllDevices = true;
            continue;
        }
        // Every option from here on takes a value, so an unknown one in last place ends here too;
        // hence the two causes in the message.
        if (i + 1 == count)
            throw FormatException(option + " needs a value, or isn't known; without arguments there is help");
        const std::string value = arguments[++i];
        if (option == "--to")
            options.file = value;
        else if (option == "--size")
            options.size = ReadVector2(option, value);
        else if (option == "--at")
            for (const float seconds : Numbers(option, value))
                options.frames.push_back(RoundToInt(seconds * 60));
        else if (option == "--frames")
            for (const float frame : Numbers(option, value))
                options.frames.push_back(RoundToInt(frame));
        else if (option == "--touch")
            options.touches = ReadTouches(value);
        else if (option == "--device")
            options.device = value;
        else if (option == "--language")
            for (std::size_t start = 0; start <= value.size();) {
                const std::size_t end = std::min(value.find(',', start), value.size());
                options.languages.push_back(value.substr(start, end - start));
                start = end + 1;
            }
        else if (option == "--play")
            options.state = value;
        else if (option == "--eye")
            options.eye = ReadVector3(option, value);
        else if (option == "--look")
            options.target = ReadVector3(option, value);
        else if (option == "--turn")
            options.turn = ReadVector2(option, value);
        else if (option == "--background")
            options.background = ReadColor(value);
        else
            throw FormatException("There is no option " + option + "; without arguments there is help");
    }
    if (options.size && (options.size->x < 1 || options.size->y < 1 || options.size->x > 8192 || options.size->y > 8192))
        throw FormatException("--size: from 1x1 to 8192x8192");
    // Both --at and --frames add to this list, in frames: --at 0.5 becomes 30.
    if (options.frames.empty())
        options.frames.push_back(2);
    // TakePictures only steps forwards, so the frames have to rise. Equal ones stay and give a
    // picture each.
    std::sort(options.frames.begin(), options.frames.end());
    return options;
}
