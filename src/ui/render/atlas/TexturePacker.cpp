/*
 * Packs rectangles by scoring a request against the free ones under the chosen heuristic and
 * taking the lowest score. Both forms of Insert go through Find, which only measures, and then
 * Place, which changes the lists: it cuts the new rectangle out of the free ones that it overlaps
 * and drops pieces that lie inside others. A node with height 0 is the sign for no room between
 * these steps.
 */
#include "ui/render/atlas/TexturePacker.h"

static constexpr int Worst = std::numeric_limits<int>::max();

// Lower scores are better.
struct TexturePacker::Candidate {
    Rect node;
    int score = Worst;
    int secondScore = Worst;

    // Equal scores don't count as better, so the candidate that was found first wins a tie.
    bool IsBetterThan(const Candidate& other) const {
        return score < other.score || (score == other.score && secondScore < other.secondScore);
    }
};

void TexturePacker::Init(int width, int height, bool rotations) {
    binWidth = width;
    binHeight = height;
    allowRotations = rotations;
    usedRectangles.clear();
    freeRectangles = {Rect{0, 0, float(width), float(height)}};
}

Rect TexturePacker::Insert(int width, int height, FreeRectChoiceHeuristic method) {
    const Rect node = Find(width, height, method).node;
    if (node.height != 0)
        Place(node);
    return node;
}

std::optional<std::vector<Rect>> TexturePacker::Insert(std::vector<Rect>& rects, FreeRectChoiceHeuristic method) {
    if (rects.empty())
        return std::nullopt;
    std::vector<Rect> places(rects.size());
    // Where the remaining requests stood in the caller's list. It shrinks together with rects:
    // when the second of three is placed first, {0, 1, 2} becomes {0, 2}, and the last one's place
    // still goes to index 2.
    std::vector<std::size_t> positions(rects.size());
    for (std::size_t i = 0; i < positions.size(); ++i)
        positions[i] = i;
    // A placement changes the free rectangles, so the remaining requests are measured anew in each
    // round.
    while (!rects.empty()) {
        Candidate best;
        std::size_t bestIndex = 0;
        for (std::size_t i = 0; i < rects.size(); ++i) {
            const Candidate candidate = Find(int(rects[i].width), int(rects[i].height), method);
            if (candidate.node.height == 0 || !candidate.IsBetterThan(best))
                continue;
            best = candidate;
            bestIndex = i;
        }
        if (best.node.height == 0)
            return std::nullopt;
        Place(best.node);
        places[positions[bestIndex]] = best.node;
        rects.erase(rects.begin() + std::ptrdiff_t(bestIndex));
        positions.erase(positions.begin() + std::ptrdiff_t(bestIndex));
    }
    return places;
}

float TexturePacker::Occupancy() const {
    std::uint64_t area = 0;
    for (const Rect& used : usedRectangles)
        area += std::uint64_t(used.width) * std::uint64_t(used.height);
    return float(double(area) / (double(binWidth) * double(binHeight)));
}

TexturePacker::Candidate TexturePacker::Find(int width, int height, FreeRectChoiceHeuristic method) const {
    Candidate best;
    const auto consider = [&](const Rect& free, int w, int h) {
        if (float(w) > free.width || float(h) > free.height)
            return;
        Candidate candidate{.node = {free.x, free.y, float(w), float(h)}};
        // A request of 60 by 40 in a free 100 by 50 leaves 40 and 10: the short side scores 10,
        // the long side 40, and the area 5000 - 2400 = 2600.
        const int leftoverX = std::abs(int(free.width) - w);
        const int leftoverY = std::abs(int(free.height) - h);
        const int shortSide = std::min(leftoverX, leftoverY);
        const int longSide = std::max(leftoverX, leftoverY);
        switch (method) {
        case FreeRectChoiceHeuristic::RectBestShortSideFit:
            candidate.score = shortSide;
            candidate.secondScore = longSide;
            break;
        case FreeRectChoiceHeuristic::RectBestLongSideFit:
            candidate.score = longSide;
            candidate.secondScore = shortSide;
            break;
        case FreeRectChoiceHeuristic::RectBestAreaFit:
            candidate.score = int(free.width) * int(free.height) - w * h;
            candidate.secondScore = shortSide;
            break;
        case FreeRectChoiceHeuristic::RectBottomLeftRule:
            candidate.score = int(free.y) + h;
            candidate.secondScore = int(free.x);
            break;
        case FreeRectChoiceHeuristic::RectContactPointRule:
            // More contact is better but lower scores win, hence the minus. The second score stays
            // at Worst, so it can't break a tie.
            candidate.score = -ContactPointScore(int(free.x), int(free.y), w, h);
            break;
        }
        if (candidate.IsBetterThan(best))
            best = candidate;
    };
    for (const Rect& free : freeRectangles) {
        consider(free, width, height);
        // That a rectangle was turned shows in the result alone, whose width and height are then
        // swapped.
        if (allowRotations)
            consider(free, height, width);
    }
    return best;
}

// The part that two ranges share: 0 to 10 and 6 to 20 give 4. Ranges that lie apart give 0 instead
// of a negative length.
static int CommonLength(int start1, int end1, int start2, int end2) {
    return std::max(0, std::min(end1, end2) - std::max(start1, start2));
}

// How much of the outline would touch others or the edges.
int TexturePacker::ContactPointScore(int x, int y, int width, int height) const {
    int score = 0;
    if (x == 0 || x + width == binWidth)
        score += height;
    if (y == 0 || y + height == binHeight)
        score += width;
    for (const Rect& used : usedRectangles) {
        if (int(used.x) == x + width || int(used.XMax()) == x)
            score += CommonLength(int(used.y), int(used.YMax()), y, y + height);
        if (int(used.y) == y + height || int(used.YMax()) == y)
            score += CommonLength(int(used.x), int(used.XMax()), x, x + width);
    }
    return score;
}

void TexturePacker::Place(const Rect& node) {
    std::size_t count = freeRectangles.size(); // what is added needs no splitting
    for (std::size_t i = 0; i < count;) {
        // The copy is needed: SplitFreeNode appends to freeRectangles, and a reference to an
        // element would dangle once the vector reallocates.
        if (SplitFreeNode(Rect(freeRectangles[i]), node)) {
            freeRectangles.erase(freeRectangles.begin() + std::ptrdiff_t(i));
            // Erasing also moves the appended pieces forward by one, so the limit must follow, or
            // the loop would reach them.
            --count;
        } else {
            ++i;
        }
    }
    PruneFreeList();
    usedRectangles.push_back(node);
}

// Adds what is left of a free rectangle around the used one. False when they don't touch.
bool TexturePacker::SplitFreeNode(const Rect& free, const Rect& used) {
    // Sharing just an edge isn't an overlap; such a free rectangle stays whole.
    if (used.x >= free.XMax() || free.x >= used.XMax() || used.y >= free.YMax() || free.y >= used.YMax())
        return false;
    // A strip takes the full width or height of the free rectangle, so strips overlap at the
    // corners: cutting 60 by 40 from the upper left of 100 by 100 leaves (0, 40, 100, 60) and (60,
    // 0, 40, 100).
    if (used.y > free.y)
        freeRectangles.push_back({free.x, free.y, free.width, used.y - free.y});
    if (used.YMax() < free.YMax())
        freeRectangles.push_back({free.x, used.YMax(), free.width, free.YMax() - used.YMax()});
    if (used.x > free.x)
        freeRectangles.push_back({free.x, free.y, used.x - free.x, free.height});
    if (used.XMax() < free.XMax())
        freeRectangles.push_back({used.XMax(), free.y, free.XMax() - used.XMax(), free.height});
    return true;
}

void TexturePacker::PruneFreeList() {
    const auto liesInside = [](const Rect& a, const Rect& b) {
        return a.x >= b.x && a.y >= b.y && a.XMax() <= b.XMax() && a.YMax() <= b.YMax();
    };
    std::vector<Rect>& all = freeRectangles;
    for (std::size_t i = 0; i < all.size();) {
        bool isRemoved = false;
        for (std::size_t j = i + 1; j < all.size();) {
            // Of two equal rectangles the earlier goes and the later stays. The index i isn't
            // advanced after that, since the next rectangle has moved to it.
            if (liesInside(all[i], all[j])) {
                all.erase(all.begin() + std::ptrdiff_t(i));
                isRemoved = true;
                break;
            }
            if (liesInside(all[j], all[i]))
                all.erase(all.begin() + std::ptrdiff_t(j));
            else
                ++j;
        }
        if (!isRemoved)
            ++i;
    }
}
