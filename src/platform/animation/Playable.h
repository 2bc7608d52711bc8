#pragma once

#include "platform/base/Exception.h"
#include "platform/base/Ref.h"

#include <memory>
#include <vector>

class Playable;
class SceneObject;

// What a timeline's clip or the mixer of a track does.
class PlayableBehaviour {
public:
    virtual ~PlayableBehaviour() = default;

    // The time has come to it.
    virtual void HandlePlay([[maybe_unused]] Playable& playable) {}
    // Once per frame while its time lasts; a mixer's always, after those of its clips. Bound is what the track animates.
    virtual void ProcessFrame([[maybe_unused]] Playable& playable, [[maybe_unused]] const Ref<SceneObject>& bound) {}
    virtual void HandleGraphStop([[maybe_unused]] Playable& playable) {}
};

// A behaviour in a running timeline, with its own time and with inputs that count by their weights.
class Playable {
public:
    Playable(std::unique_ptr<PlayableBehaviour> behaviour, int inputCount)
        : behaviour(std::move(behaviour)), inputs(std::size_t(inputCount)) {}

    PlayableBehaviour& Behaviour() const { return *behaviour; }
    template <class T>
    T& Behaviour() const {
        if (auto* found = dynamic_cast<T*>(behaviour.get()))
            return *found;
        throw InvalidCastException("The playable has another behaviour");
    }

    // In seconds, from its own beginning.
    float Time() const { return time; }
    void SetTime(float value) { time = value; }
    float Duration() const { return duration; }
    void SetDuration(float value) { duration = value; }

    int InputCount() const { return int(inputs.size()); }
    Playable& Input(int index) const { return *inputs.at(std::size_t(index)).playable; }
    // 0 outside its time.
    float InputWeight(int index) const { return inputs.at(std::size_t(index)).weight; }
    void SetInputWeight(int index, float value) { inputs.at(std::size_t(index)).weight = value; }
    void Connect(int index, Playable& input) { inputs.at(std::size_t(index)).playable = &input; }

private:
    struct WeightedInput {
        Playable* playable = nullptr;
        float weight = 0;
    };

    std::unique_ptr<PlayableBehaviour> behaviour;
    float time = 0;
    float duration = 0;
    std::vector<WeightedInput> inputs;
};

// Owns the playables of one run of a timeline.
class PlayableGraph {
public:
    // Copies the behaviour.
    template <class T>
    Playable& Create(const T& behaviour, int inputCount = 0) {
        return *playables.emplace_back(std::make_unique<Playable>(std::make_unique<T>(behaviour), inputCount));
    }

    const std::vector<std::unique_ptr<Playable>>& Playables() const { return playables; }

private:
    std::vector<std::unique_ptr<Playable>> playables;
};
