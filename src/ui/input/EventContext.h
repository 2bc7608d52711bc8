#pragma once

#include "platform/base/Ref.h"
#include "platform/math/Vector2.h"

#include <array>

class NComponent;

// A press under way: where it began, on what, and how far the finger has come since. Positions are in pixels from the
// upper left corner of the screen, times in seconds since the program started.
class EventContext {
public:
    enum class DragType {
        NoDrag = 0,
        StandardDrag = 1,
        SwipeHorizontal = 2,
        SwipeVertical = 3,
        SwipeHorizontalFromScreenEdge = 4
    };

    EventContext() = default; // none is under way
    EventContext(const Vector2& position, Ref<NComponent> initialNComponent);

    bool Initialized() const { return initialized; }
    // What it was can still be read.
    void Reset() { initialized = false; }

    const Vector2& CurrentPosition() const { return currentPosition; }
    void SetCurrentPosition(const Vector2& value);

    // Smoothed: the mean of the last four ways.
    const Vector2& LastDelta() const { return lastDelta; }
    // The sum of these, and of how long each was.
    const Vector2& TotalDelta() const { return totalDelta; }
    const Vector2& TotalDistance() const { return totalDistance; }

    double EventStartTime() const { return eventStartTime; }
    double LastPositionChangeTime() const { return lastPositionChangeTime; }
    // None when the press hit nothing.
    const Ref<NComponent>& InitialNComponent() const { return initialNComponent; }

    DragType CurrentDragType() const { return dragType; }
    void SetCurrentDragType(DragType value) { dragType = value; }
    bool IsInScreenSwipeGesture() const { return dragType == DragType::SwipeHorizontalFromScreenEdge; }

private:
    static constexpr int maxSmoothingBufferSize = 4;

    Vector2 CalculateDelta(const Vector2& rawDelta);

    bool initialized = false;
    double eventStartTime = 0;
    Vector2 currentPosition;
    Vector2 totalDelta;
    Vector2 totalDistance;
    Vector2 lastDelta;
    Ref<NComponent> initialNComponent;
    DragType dragType = DragType::NoDrag;
    double lastPositionChangeTime = 0;
    std::array<Vector2, maxSmoothingBufferSize> previousDeltas;
    int deltaCount = 0;
};
