#pragma once

#include "platform/math/Rect.h"

#include <optional>
#include <vector>

// Finds places for rectangles in a larger one. It keeps the largest free rectangles, which overlap, and splits those that
// a new rectangle touches. All numbers are whole.
class TexturePacker {
public:
    enum class FreeRectChoiceHeuristic {
        RectBestShortSideFit = 0,
        RectBestLongSideFit = 1,
        RectBestAreaFit = 2,
        RectBottomLeftRule = 3,
        RectContactPointRule = 4
    };

    TexturePacker(int width, int height, bool allowRotations = false) { Init(width, height, allowRotations); }
    explicit TexturePacker(const Vector2& size, bool allowRotations = false) { Init(size, allowRotations); }

    // Empties it.
    void Init(int width, int height, bool allowRotations = false);
    void Init(const Vector2& size, bool allowRotations = false) { Init(int(size.x), int(size.y), allowRotations); }

    int Width() const { return binWidth; }
    int Height() const { return binHeight; }
    const std::vector<Rect>& UsedRectangles() const { return usedRectangles; }
    const std::vector<Rect>& FreeRectangles() const { return freeRectangles; }

    // Its height is 0 when there is no room.
    Rect Insert(int width, int height, FreeRectChoiceHeuristic method);
    Rect Insert(const Vector2& size, FreeRectChoiceHeuristic method) { return Insert(int(size.x), int(size.y), method); }
    // The places in the order of the requests, whose own places don't matter; the one that fits best is placed first. None
    // when not all fit: those that did stay, and the others are left in the list.
    std::optional<std::vector<Rect>> Insert(std::vector<Rect>& rects, FreeRectChoiceHeuristic method);

    // The share that is taken.
    float Occupancy() const;

private:
    struct Candidate;

    Candidate Find(int width, int height, FreeRectChoiceHeuristic method) const;
    int ContactPointScore(int x, int y, int width, int height) const;
    void Place(const Rect& node);
    bool SplitFreeNode(const Rect& free, const Rect& used);
    void PruneFreeList();

    int binWidth = 0;
    int binHeight = 0;
    bool allowRotations = false;
    std::vector<Rect> usedRectangles; // in the order in which they came
    std::vector<Rect> freeRectangles;
};
