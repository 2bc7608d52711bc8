/*
 * Simulates a net that catches balls. The constructor merges mesh corners into knots, makes
 * strings of the triangles' sides and looks for the shortest way from knots to tied ones. Step
 * first lets the net swing and tightens the strings, gathering short steps into longer ones while
 * no fast ball pushes, and then tests the balls against the cells near them, which changes their
 * velocities and the knots. What is known of a ball is kept in visits by its index, so the balls
 * must keep their order between calls. CopyTo gives the knots' places back to the mesh.
 */
#include "platform/physics/PhysicsNet.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <set>
#include <tuple>
#include <utility>

namespace {

// Chosen by trial, for a ball of 1 kg and a football goal.
constexpr float KnotMass = 0.02f;
constexpr float PullHome = 40; // per second squared
constexpr float Calming = 4;   // per second
constexpr float Friction = 0.7f;
constexpr float FastestReturn = 0.4f; // metres per second that a ball gets back at most
constexpr float Stretching = 1.1f;

// Knots that would move less freely than this are tied.
constexpr float TiedFreedom = 0.25f;
constexpr float LargestGive = 1.5f; // metres
constexpr float Near = 0.6f;        // metres
// How far beside a cell a ball still counts as over it, as a share of the cell.
constexpr float NarrowEdge = 0.05f;
constexpr float WideEdge = 0.2f;

constexpr float LongestStep = 0.01f;
constexpr float PushingSpeed = 2;
constexpr float RestingSpeed = 0.03f;
constexpr float RestingDistance = 0.01f;

} // namespace

PhysicsNet::PhysicsNet(std::span<const Vector3> corners, std::span<const int> triangles, std::span<const float> freedom) {
    // Corners at the same place become one knot. Places are compared in whole millimetres: 1.0004
    // and 0.9996 both give 1000.
    std::map<std::tuple<int, int, int>, int> known;
    for (std::size_t i = 0; i < corners.size(); ++i) {
        const Vector3& place = corners[i];
        const auto millimetres = [](float metres) { return int(std::lround(metres * 1000)); };
        const auto [found, isNew] =
            known.emplace(std::tuple(millimetres(place.x), millimetres(place.y), millimetres(place.z)), int(knots.size()));
        if (isNew)
            knots.push_back({.place = place, .home = place, .inverseMass = 1 / KnotMass});
        knotOfCorner.push_back(found->second);
        Knot& knot = knots[std::size_t(found->second)];
        float own = i < freedom.size() ? Clamp01(freedom[i]) : 1;
        if (own < TiedFreedom)
            own = 0;
        // Where corners share a knot, the least free one wins. An inverse mass of 0 makes the knot
        // tied.
        knot.inverseMass = std::min(knot.inverseMass, own / KnotMass);
        // The less free, the stiffer: a freedom of 1 gives 40, 0.5 gives 160. The 0.01 keeps a
        // freedom of 0 from dividing by zero.
        knot.pullHome = std::max(knot.pullHome, PullHome / std::max(own * own, 0.01f));
        if (i == 0)
            reach = {place, {}};
        reach.Encapsulate(place);
    }
    // Room for the bulge: for a ball outside, Step forgets which side it came from.
    reach.extents += {LargestGive, LargestGive, LargestGive};

    std::set<std::pair<int, int>> tied;
    for (std::size_t i = 0; i + 2 < triangles.size(); i += 3) {
        Cell cell{};
        for (std::size_t k = 0; k < 3; ++k)
            cell.knots[k] = knotOfCorner.at(std::size_t(triangles[i + k]));
        cells.push_back(cell);
        // The longest side only halves a mesh: no string runs there.
        const auto lengthOf = [&](std::size_t k) {
            return Distance(knots[std::size_t(cell.knots[k])].home, knots[std::size_t(cell.knots[(k + 1) % 3])].home);
        };
        // Half of a square with sides of 0.1 m has sides of 0.1, 0.1 and 0.141, and the last is
        // left out.
        const float longest = std::max({lengthOf(0), lengthOf(1), lengthOf(2)});
        for (std::size_t k = 0; k < 3; ++k) {
            // Sorted, so that a side shared by two cells makes one string, whichever way each cell
            // runs.
            const auto [from, to] = std::minmax(cell.knots[k], cell.knots[(k + 1) % 3]);
            if (lengthOf(k) < longest && tied.emplace(from, to).second)
                strings.push_back({from, to, lengthOf(k)});
        }
    }
    for (String& string : strings) {
        // The lighter end takes more of a correction and a tied one none: 50 against 0 gives
        // shares of 1 and 0. Two tied ends are passed over, as that would be 0 / 0.
        const float from = knots[std::size_t(string.from)].inverseMass;
        const float to = knots[std::size_t(string.to)].inverseMass;
        if (from + to > 0) {
            string.fromShare = from / (from + to);
            string.toShare = to / (from + to);
        }
    }
    TurnCellsTheSameWay();
    FindTies();
}

// So that all of them show the same face to a ball on one side of the net.
void PhysicsNet::TurnCellsTheSameWay() {
    // Turning a cell leaves its three sides the same, so this stays valid throughout.
    std::multimap<std::pair<int, int>, int> cellsOfSides;
    for (int i = 0; i < int(cells.size()); ++i)
        for (int k = 0; k < 3; ++k)
            cellsOfSides.emplace(std::minmax(cells[std::size_t(i)].knots[k], cells[std::size_t(i)].knots[(k + 1) % 3]), i);

    const auto runs = [](const Cell& cell, int from, int to) {
        for (int k = 0; k < 3; ++k)
            if (cell.knots[k] == from && cell.knots[(k + 1) % 3] == to)
                return true;
        return false;
    };
    std::vector<bool> isTurned(cells.size());
    std::vector<int> open;
    // Each piece of net that hangs together is walked from its first cell, which sets the
    // direction for the others.
    for (int first = 0; first < int(cells.size()); ++first) {
        if (!isTurned[std::size_t(first)])
            open.push_back(first);
        isTurned[std::size_t(first)] = true;
        while (!open.empty()) {
            const Cell cell = cells[std::size_t(open.back())];
            open.pop_back();
            for (int k = 0; k < 3; ++k) {
                const int from = cell.knots[k];
                const int to = cell.knots[(k + 1) % 3];
                const auto [begin, end] = cellsOfSides.equal_range(std::minmax(from, to));
                for (auto side = begin; side != end; ++side) {
                    const auto neighbour = std::size_t(side->second);
                    if (isTurned[neighbour])
                        continue;
                    // Neighbours that face the same way run along their common side in opposite
                    // directions, so one that runs it the same way is turned.
                    if (runs(cells[neighbour], from, to))
                        std::swap(cells[neighbour].knots[0], cells[neighbour].knots[1]);
                    isTurned[neighbour] = true;
                    open.push_back(side->second);
                }
            }
        }
    }
}

// Spreads the ties along the strings until no shorter way turns up. A knot two strings of 0.1 m
// away from a tied one gets a tie length of 0.2.
void PhysicsNet::FindTies() {
    for (int i = 0; i < int(knots.size()); ++i)
        if (knots[std::size_t(i)].inverseMass == 0)
            knots[std::size_t(i)].tie = i;
    const auto tieOver = [](Knot& knot, const Knot& neighbour, float length) {
        if (neighbour.tie < 0 || (knot.tie >= 0 && knot.tieLength <= neighbour.tieLength + length))
            return false;
        knot.tie = neighbour.tie;
        knot.tieLength = neighbour.tieLength + length;
        return true;
    };
    for (bool isChanged = true; isChanged;) {
        isChanged = false;
        for (const String& string : strings) {
            Knot& from = knots[std::size_t(string.from)];
            Knot& to = knots[std::size_t(string.to)];
            isChanged |= tieOver(from, to, string.length) || tieOver(to, from, string.length);
        }
    }
}

void PhysicsNet::Step(float time, std::span<Ball> balls) {
    visits.resize(balls.size());
    bool isHeld = false;
    bool isPushed = false;
    for (std::size_t i = 0; i < balls.size(); ++i) {
        isHeld |= visits[i].isTouching;
        isPushed |= visits[i].isTouching && SquaredLength(balls[i].velocity) > PushingSpeed * PushingSpeed;
    }

    // Where nothing happens fast, longer steps do.
    waiting = isMoving ? waiting + time : 0;
    // Takes the number of steps that comes closest to LongestStep: with steps of 0.002 the net
    // moves at 0.01, the first sum above 0.009. While a fast ball pushes, it moves at every step.
    if (isMoving && (isPushed || waiting > LongestStep - time / 2)) {
        Swing(waiting);
        TightenStrings(waiting);
        waiting = 0;
        isMoving = isHeld || !IsCalm();
        if (!isMoving)
            GoHome();
    }
    for (std::size_t i = 0; i < balls.size(); ++i) {
        Visit& visit = visits[i];
        // Once outside, a ball has no side any more. When it comes back, FindSide has to settle
        // one before Catch does anything.
        if (!reach.Contains(balls[i].center)) {
            visit = {};
            continue;
        }
        FindCells(balls[i].center, visit);
        visit.isTouching = Catch(balls[i], visit, time);
        isMoving |= visit.isTouching;
        // Only a ball that touches nothing can get to the other side.
        if (!visit.isTouching)
            FindSide(balls[i].center, visit);
    }
}

void PhysicsNet::Swing(float time) {
    for (Knot& knot : knots) {
        if (knot.inverseMass == 0)
            continue;
        // The place moves with the new velocity, which keeps such springs steadier than the old
        // one would. A knot 0.1 m from home with a pull of 40 gains 0.04 m/s in 0.01 s.
        knot.velocity += ((knot.home - knot.place) * knot.pullHome - knot.velocity * Calming) * time;
        knot.place += knot.velocity * time;
    }
}

void PhysicsNet::TightenStrings(float time) {
    const float stepsPerSecond = 1 / time;
    const auto tighten = [this, stepsPerSecond](const String& string) {
        Knot& from = knots[std::size_t(string.from)];
        Knot& to = knots[std::size_t(string.to)];
        const Vector3 way = to.place - from.place;
        const float squared = SquaredLength(way);
        const float wanted = string.length * string.length;
        if (squared <= wanted)
            return;
        // Close to (length - wanted) / length, without a root.
        const Vector3 surplus = way * ((squared - wanted) / (squared + wanted));
        // For a string of 0.1 m stretched to 0.11, the factor is 0.0021 / 0.0221 = 0.095 instead
        // of the exact 0.091.
        from.Move(surplus * string.fromShare, stepsPerSecond);
        to.Move(surplus * -string.toShare, stepsPerSecond);
    };
    // To and fro, so that a pull gets to both ends of the net.
    std::for_each(strings.begin(), strings.end(), tighten);
    std::for_each(strings.rbegin(), strings.rend(), tighten);
    // Many strings in a row are too soft together.
    for (Knot& knot : knots) {
        if (knot.tieLength == 0)
            continue;
        // A knot with 0.2 m of string to its tie may get 0.22 m away; at 0.25 it is drawn back by
        // 0.03. The tie stays put, so the knot takes all of it.
        const Vector3 way = knots[std::size_t(knot.tie)].place - knot.place;
        const float length = Length(way);
        if (const float most = knot.tieLength * Stretching; length > most)
            knot.Move(way * ((length - most) / length), stepsPerSecond);
    }
}

bool PhysicsNet::IsCalm() const {
    // Both tests are needed: at the far point of a swing a knot has no speed but isn't home.
    return std::all_of(knots.begin(), knots.end(), [](const Knot& knot) {
        return SquaredLength(knot.velocity) < RestingSpeed * RestingSpeed &&
               SquaredDistance(knot.place, knot.home) < RestingDistance * RestingDistance;
    });
}

void PhysicsNet::GoHome() {
    for (Knot& knot : knots) {
        knot.place = knot.home;
        knot.velocity = {};
    }
}

// Finds the height of a place over the cell's plane, signed by the normal, and the weight of each
// knot at the point below. Gives nothing when the place is too far from the first knot or beside
// the cell, or when the cell has hardly any area.
std::optional<PhysicsNet::Stand> PhysicsNet::StandOver(const Cell& cell, const Vector3& place, float edge) const {
    const Vector3& first = knots[std::size_t(cell.knots[0])].place;
    const Vector3 way = place - first;
    if (SquaredLength(way) > Near * Near)
        return {};
    const Vector3 a = knots[std::size_t(cell.knots[1])].place - first;
    const Vector3 b = knots[std::size_t(cell.knots[2])].place - first;
    const Vector3 cross = Cross(a, b);
    const float squaredArea = SquaredLength(cross);
    if (squaredArea < 1e-10f)
        return {};
    // The part of way along the normal drops out here. Over the middle the shares are 1/3 each;
    // beyond a side one falls below 0.
    const float second = Dot(Cross(way, b), cross) / squaredArea;
    const float third = Dot(Cross(a, way), cross) / squaredArea;
    float shares[] = {1 - second - third, second, third};
    if (std::min({shares[0], shares[1], shares[2]}) < -edge)
        return {};
    // Shares below 0 are cut and the rest brought back to a sum of 1: -0.1, 0.4 and 0.7 pass with
    // WideEdge and become 0, 0.36 and 0.64.
    float sum = 0;
    for (float& share : shares)
        sum += share = std::max(share, 0.0f);
    const Vector3 normal = cross / std::sqrt(squaredArea);
    return Stand{normal, Dot(way, normal), {shares[0] / sum, shares[1] / sum, shares[2] / sum}};
}

void PhysicsNet::FindCells(const Vector3& place, Visit& visit) const {
    constexpr float Spare = 0.3f;
    // The list serves until the ball is 0.3 m from where it was made. The search takes 1.2 m, of
    // which the ball uses 0.3 and StandOver 0.6; the last 0.3 is for knots that move.
    if (visit.side != 0 && SquaredDistance(place, visit.middle) < Spare * Spare)
        return;
    visit.middle = place;
    visit.cells.clear();
    for (const Cell& cell : cells)
        if (SquaredDistance(knots[std::size_t(cell.knots[0])].place, place) < (Near + 2 * Spare) * (Near + 2 * Spare))
            visit.cells.push_back(int(&cell - cells.data()));
}

// That of the nearest cell.
void PhysicsNet::FindSide(const Vector3& place, Visit& visit) const {
    float nearest = Near;
    for (const int index : visit.cells) {
        const Cell& cell = cells[std::size_t(index)];
        const auto stand = StandOver(cell, place, NarrowEdge);
        if (!stand || std::abs(stand->height) >= nearest)
            continue;
        nearest = std::abs(stand->height);
        // Positive where the normal points. If no cell is near enough, the side known before
        // stays.
        visit.side = Sign(stand->height);
    }
}

bool PhysicsNet::Catch(Ball& ball, const Visit& visit, float time) {
    if (visit.side == 0)
        return false;
    // What is far behind the net went round it, unless it was in it a moment ago.
    const float deepest = ball.radius * (visit.isTouching ? 4 : 2);
    // In the tip of a bulge it stands beside all cells.
    const float edge = visit.isTouching ? WideEdge : NarrowEdge;
    const float speedBefore = Length(ball.velocity);
    bool isTouching = false;
    for (const int index : visit.cells) {
        const Cell& cell = cells[std::size_t(index)];
        const auto stand = StandOver(cell, ball.center, edge);
        if (!stand)
            continue;
        // Measured from the known side, so it goes on growing once the center is through: with a
        // radius of 0.11 and the center 0.1 behind the net it is 0.21, just within the 0.22
        // allowed to a ball that wasn't touching.
        const float depth = ball.radius - stand->height * visit.side;
        if (depth <= 0 || depth > deepest)
            continue;

        isTouching = true;
        const Vector3 outward = stand->normal * -visit.side;
        // How easily ball and cell give way together. A ball of 1 kg over the middle of a free
        // cell gets 1 + 3 * 50 / 9 = 17.7, so the knots take about 94% of the depth.
        float yielding = 1 / ball.mass;
        Vector3 velocity;
        for (int i = 0; i < 3; ++i) {
            const Knot& knot = knots[std::size_t(cell.knots[i])];
            yielding += stand->shares[i] * stand->shares[i] * knot.inverseMass;
            velocity += knot.velocity * stand->shares[i];
        }
        const float speed = Dot(ball.velocity, outward);
        const float approach = speed - Dot(velocity, outward);
        // Enough to stop the approach or to undo the depth within this step, whichever needs more.
        const float impulse = std::max(depth / time, approach) / yielding;
        for (int i = 0; i < 3; ++i) {
            Knot& knot = knots[std::size_t(cell.knots[i])];
            knot.Move(outward * (depth / yielding * stand->shares[i] * knot.inverseMass), 1 / time);
        }
        // Limits the throw back: a ball that would go from 1 to -2 gets -0.4, and one that already
        // leaves faster than that keeps its speed.
        const float slowed = std::max(speed - impulse / ball.mass, std::min(speed, -FastestReturn));
        const Vector3 along = ball.velocity - outward * speed;
        ball.velocity = outward * slowed + MoveTowards(along, Vector3::Zero, Friction * (speed - slowed));
    }
    // It takes speed and gives hardly any.
    const float speedAfter = Length(ball.velocity);
    if (const float most = std::max(speedBefore, FastestReturn); speedAfter > most)
        ball.velocity *= most / speedAfter;
    return isTouching;
}

void PhysicsNet::CopyTo(std::vector<Vector3>& corners) const {
    // Merged corners all get the place of their one knot, in the order that the constructor was
    // given.
    corners.resize(knotOfCorner.size());
    for (std::size_t i = 0; i < corners.size(); ++i)
        corners[i] = knots[std::size_t(knotOfCorner[i])].place;
}
