#pragma once

#include "platform/base/Json.h"

#include <filesystem>
#include <fstream>

#include <unistd.h>

// A copy of the game's world, in which a cup or saga can be shorter and easier.
class EventWorld {
public:
    EventWorld() { std::filesystem::copy("server/data/world", folder); }
    ~EventWorld() { std::filesystem::remove_all(folder); }
    EventWorld(const EventWorld&) = delete;

    Json Read(const std::string& name) const {
        std::ifstream file(folder / (name + ".json"));
        return Json::Parse(std::string(std::istreambuf_iterator<char>(file), {}));
    }
    void Write(const std::string& name, const Json& value) const { std::ofstream(folder / (name + ".json")) << value.Write(); }

    // The same stage with its goalkeeper beside the goal.
    static Json WithoutGoalkeeper(Json match) {
        Json level = match["levelInfo"], keeper = level["goalkeeper"];
        keeper.Set("position", Json::Object().Set("x", 12).Set("y", 0).Set("z", 0));
        return match.Set("levelInfo", level.Set("goalkeeper", keeper));
    }
    // Whoever shoots straight in the cup's first stage hits its green circle.
    void MakeCupEasy() const {
        Json cup = Read("freekick"), match = WithoutGoalkeeper(cup["matches"][std::size_t(0)]);
        Json level = match["levelInfo"], circle = level["movingTargets"][std::size_t(0)], circles = Json::List();
        circle.Set("minSize", 2.4).Set("maxSize", 2.4).Set("startPosition", Json::Object().Set("x", 0).Set("y", 1.2).Set("z", 0));
        circles.Add(circle);
        Json matches = Json::List();
        matches.Add(match.Set("levelInfo", level.Set("movingTargets", circles)));
        Write("freekick", cup.Set("matches", matches));
    }

    const std::filesystem::path folder = std::filesystem::temp_directory_path() / ("event-world-" + std::to_string(getpid()));
};
