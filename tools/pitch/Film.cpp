#include "Film.h"

#include "PitchBoard.h"
#include "Range.h"
#include "Shooter.h"
#include "match/ball/BallController.h"
#include "platform/base/Format.h"
#include "platform/render/Camera.h"
#include "platform/scene/SceneObject.h"

#include <cstdio>
#include <filesystem>

namespace {

constexpr int Columns = 6;

// Pictures of the screen, from the upper left corner on.
class Strip {
public:
    explicit Strip(int count)
        : columns(std::min(count, Columns)), rows((count + Columns - 1) / Columns),
          image(Screen::Width() * columns, Screen::Height() * rows) {}

    void Add() {
        Camera::RenderFrame();
        const Image picture = Screen::Capture();
        const int left = taken % columns * picture.width;
        const int bottom = (rows - 1 - taken / columns) * picture.height; // images begin below
        for (int y = 0; y < picture.height; ++y)
            std::copy_n(&picture.At(0, y), picture.width, &image.At(left, bottom + y));
        ++taken;
    }

    void Save(const std::string& file) const { image.SavePng(file); }

private:
    int columns;
    int rows;
    Image image;
    int taken = 0;
};

struct FilmOptions {
    std::string file;
    PitchController::Situation situation;
    std::string touches;
    std::optional<Vector3> eye;
    std::optional<Vector3> look; // none: at the ball
    std::optional<float> view; // degrees from top to bottom
    std::optional<std::pair<int, int>> size; // as a photo, without the score
    std::vector<std::string> hidden;
    std::vector<double> moments;
};

Vector3 ReadVector(const std::string& text) {
    Vector3 result;
    std::sscanf(text.c_str(), "%f,%f,%f", &result.x, &result.y, &result.z);
    return result;
}

std::pair<int, int> ReadSize(const std::string& text) {
    int width = 0;
    int height = 0;
    if (std::sscanf(text.c_str(), "%dx%d", &width, &height) != 2 || width < 1 || height < 1)
        throw std::invalid_argument("A size is like 1116x486, not " + text);
    return {width, height};
}

ZoneType ReadZone(std::string_view name) {
    const EnumerationValue* const zone = TypeOf<ZoneType>().FindEnumerationValue(name);
    if (!zone)
        throw std::invalid_argument("There is no zone " + std::string(name));
    return ZoneType(zone->value);
}

FilmOptions ReadFilmOptions(const std::vector<std::string>& words) {
    FilmOptions options;
    std::vector<std::string> plain;
    for (std::size_t i = 0; i < words.size(); ++i) {
        const std::string& word = words[i];
        if (!word.starts_with("--") || i + 1 == words.size()) {
            plain.push_back(word);
            continue;
        }
        const std::string& value = words[++i];
        if (word == "--eye")
            options.eye = ReadVector(value);
        else if (word == "--look")
            options.look = ReadVector(value);
        else if (word == "--view")
            options.view = std::stof(value);
        else if (word == "--size")
            options.size = ReadSize(value);
        else if (word == "--hide")
            options.hidden.push_back(value);
        else if (word == "--zone")
            options.situation.zone = ReadZone(value);
        else if (word == "--number")
            options.situation.number = std::stoi(value);
        else if (word == "--goalkeeper")
            options.situation.goalkeeperStats = std::stof(value);
        else
            throw std::invalid_argument("pitch film doesn't know " + word);
    }
    if (plain.size() < 4)
        throw std::invalid_argument("pitch film FILE SEED TOUCHES MOMENT...");
    options.file = plain[0];
    options.situation.seed = std::stoi(plain[1]);
    options.touches = plain[2];
    for (std::size_t i = 3; i < plain.size(); ++i)
        options.moments.push_back(std::stod(plain[i]));
    return options;
}

std::vector<Ref<SceneObject>> FindObjects(const std::vector<std::string>& paths) {
    std::vector<Ref<SceneObject>> objects;
    for (const std::string& path : paths) {
        objects.push_back(SceneObject::Find(path));
        if (!objects.back())
            throw std::invalid_argument("There is no " + path + " on the pitch");
    }
    return objects;
}

EngineHost::Options ScreenOf(int width, int height) {
    return {.screen = Screen::Options{.width = width, .height = height, .headless = true}};
}

// The camera's way to the ball, and the moment after it.
Strip FilmIntro(Range& range, int seed) {
    constexpr int Pictures = 2 * Columns;
    constexpr int FramesOfWay = 18;
    constexpr int FramesAfterwards = 5;
    Strip strip(Pictures);
    int taken = 0;
    range.Watch = [&, frame = 0]() mutable {
        if (frame++ % FramesOfWay == 0 && taken < Pictures - 5) {
            strip.Add();
            ++taken;
        }
    };
    range.Restart(seed);
    for (; taken < Pictures; ++taken) {
        strip.Add();
        range.Wait(FramesAfterwards);
    }
    range.Watch = nullptr;
    return strip;
}

} // namespace

void Film(const std::vector<std::string>& words) {
    const FilmOptions options = ReadFilmOptions(words);
    const auto [width, height] = options.size.value_or(std::pair(360, 640));
    Range range(ScreenOf(width, height));
    std::optional<PitchBoard> board;
    if (!options.size)
        board.emplace();
    Strip strip(int(options.moments.size()));
    const Ref<BallController> ball = FindAny<BallController>();
    const std::vector<Ref<SceneObject>> hidden = FindObjects(options.hidden);
    int frame = 0;
    std::size_t next = 0;
    range.Watch = [&] {
        ++frame;
        for (; next < options.moments.size() && frame >= options.moments[next] * 60; ++next) {
            const Ref<Camera> lens = Camera::Main();
            Transform& camera = lens->GetTransform();
            const float view = lens->FieldOfView();
            const Vector3 place = camera.Position();
            const Quaternion rotation = camera.Rotation();
            if (options.eye) {
                camera.SetPosition(*options.eye);
                camera.LookAt(options.look.value_or(ball->GetTransform().Position()));
            }
            lens->SetFieldOfView(options.view.value_or(view));
            for (const Ref<SceneObject>& object : hidden)
                object->SetActive(false);
            strip.Add();
            for (const Ref<SceneObject>& object : hidden)
                object->SetActive(true);
            lens->SetFieldOfView(view);
            camera.SetPosition(place);
            camera.SetRotation(rotation);
        }
    };
    std::puts(Describe(range.Shoot(options.situation, options.touches)).c_str());
    while (next < options.moments.size()) {
        range.Wait(1);
        range.Watch();
    }
    strip.Save(options.file);
}

void FilmSession(const std::string& folder, float skill, int seed, int shots) {
    constexpr int ShotsInFile = 6;
    constexpr double Moments[Columns] = {0.05, 0.45, 0.8, 1.1, 1.5, 1.95}; // from the kick on
    std::filesystem::create_directories(folder);
    Range range(ScreenOf(270, 480));
    PitchBoard board;
    FilmIntro(range, seed).Save(folder + "/000.png");
    const Ref<BallController> ball = FindAny<BallController>();
    Shooter player(skill, seed);
    for (int first = 1; first <= shots; first += ShotsInFile) {
        Strip strip(ShotsInFile * Columns);
        for (int number = first; number < first + ShotsInFile && number <= shots; ++number) {
            int frames = 0;
            std::size_t next = 0;
            range.Watch = [&] {
                frames += ball->IsBallInAir();
                if (next < Columns && frames >= Moments[next] * 60) {
                    strip.Add();
                    ++next;
                }
            };
            const PitchController::Shot shot = range.ShootNext([&] { return player.Swipe(range); });
            for (; next < Columns; ++next)
                strip.Add();
            player.Learn();
            std::puts(Describe(shot).c_str());
        }
        strip.Save(FormatInvariant("{0}/{1:000}.png", folder, first));
    }
}
