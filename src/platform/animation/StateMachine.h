#pragma once

#include "platform/animation/AnimatorController.h"

#include <functional>

// What an animated object is playing: one state, and below it those that it fades out. Copies can run ahead.
class StateMachine {
public:
    struct Playing {
        int state = 0;
        float progress = 0; // 1 is the end of the state's clips; loops start again at 0
        float age = 0;      // seconds since it came in
        float fade = 0;     // seconds until nothing below it is seen
    };

    // In the first state. Parameters keep their values.
    void Start(const AnimatorController& value);
    void Stop();

    // From its beginning, fading in over what plays.
    void Enter(int state);
    // At once, from here on.
    void Play(int state, float progress);

    // 0 when it was never set.
    float Parameter(std::string_view name) const;
    void SetParameter(std::string_view name, float value);

    // Tells which events it passes, if anyone wants to know.
    using EventVisitor = std::function<void(const AnimationEvent&)>;
    void Advance(float seconds, const EventVisitor& visitEvent = {});

    // The newest comes last. Each covers those before it by its weight.
    const std::vector<Playing>& AllPlaying() const { return playing; }
    static float WeightOf(const Playing& one);

    // One clip, or two neighbours of a blend: the second counts by its part, 0 to 1.
    struct Mix {
        const AnimatorController::Clip* first;
        const AnimatorController::Clip* second;
        float part;
    };
    Mix ClipsOf(int state) const;
    // In seconds, at speed 1.
    float LengthOf(int state) const;

private:
    void Advance(Playing& one, float seconds, const EventVisitor& visitEvent) const;

    const AnimatorController* controller = nullptr;
    std::vector<Playing> playing;
    std::map<std::string, float, std::less<>> parameters;
};
