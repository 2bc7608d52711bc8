#include "ui/input/EventContext.h"

#include "platform/scene/Time.h"
#include "ui/components/NComponent.h"

EventContext::EventContext(const Vector2& position, Ref<NComponent> initialNComponent)
    : initialized(true), eventStartTime(Time::SinceStart()), currentPosition(position),
      initialNComponent(std::move(initialNComponent)), lastPositionChangeTime(eventStartTime) {}

void EventContext::SetCurrentPosition(const Vector2& value) {
    if (value == currentPosition)
        return;
    lastDelta = CalculateDelta(value - currentPosition);
    totalDelta += lastDelta;
    totalDistance += Vector2{std::abs(lastDelta.x), std::abs(lastDelta.y)};
    currentPosition = value;
    lastPositionChangeTime = Time::SinceStart();
}

Vector2 EventContext::CalculateDelta(const Vector2& rawDelta) {
    previousDeltas[std::size_t(deltaCount++ % maxSmoothingBufferSize)] = rawDelta;
    const int held = std::min(deltaCount, maxSmoothingBufferSize);
    Vector2 sum;
    for (int i = 0; i < held; ++i)
        sum += previousDeltas[std::size_t(i)];
    return sum / float(held);
}
