#pragma once

#include "platform/math/Bounds.h"
#include "platform/math/Vector3.h"

#include <optional>
#include <span>
#include <vector>

// A net of strings that catches balls, gives way and swings back. It costs nothing until one comes near. It knows nothing
// of scenes.
class PhysicsNet {
public:
    // The cells of the net in triangles. Freedom says how easily each corner moves: 0 is tied, 1 hangs freely.
    PhysicsNet(std::span<const Vector3> corners, std::span<const int> triangles, std::span<const float> freedom);

    struct Ball {
        Vector3 center;
        Vector3 velocity;
        float radius = 0;
        float mass = 1;
    };
    // Changes the velocities of the balls that it stops. The same ball always has the same place in the list.
    void Step(float time, std::span<Ball> balls);

    // Where the corners are now.
    void CopyTo(std::vector<Vector3>& corners) const;
    bool IsMoving() const { return isMoving; }

private:
    struct Knot {
        Vector3 place;
        Vector3 velocity;
        Vector3 home;
        float inverseMass = 0;
        float pullHome = 0;
        // The nearest tied knot, and how long the strings to it are.
        int tie = -1;
        float tieLength = 0;

        // Within a step, which gives it speed.
        void Move(const Vector3& way, float stepsPerSecond) {
            place += way;
            velocity += way * stepsPerSecond;
        }
    };
    struct String {
        int from;
        int to;
        float length;
        // How much of what it is too long each end makes up for.
        float fromShare = 0;
        float toShare = 0;
    };
    struct Cell {
        int knots[3];
    };
    struct Visit {
        bool isTouching = false;
        float side = 0; // of the net on which the ball is: 1 or -1, 0 while it is far away
        // The cells around a place near the ball.
        std::vector<int> cells;
        Vector3 middle;
    };

    void TurnCellsTheSameWay();
    void FindTies();
    void Swing(float time);
    void TightenStrings(float time);
    bool IsCalm() const;
    void GoHome();
    // Where a ball is, seen from a cell that it stands over.
    struct Stand {
        Vector3 normal;
        float height;
        float shares[3]; // how much each knot carries of what presses there
    };
    std::optional<Stand> StandOver(const Cell& cell, const Vector3& place, float edge) const;
    void FindCells(const Vector3& place, Visit& visit) const;
    void FindSide(const Vector3& place, Visit& visit) const;
    bool Catch(Ball& ball, const Visit& visit, float time);

    std::vector<Knot> knots;
    std::vector<int> knotOfCorner; // corners at the same place share one
    std::vector<String> strings;
    std::vector<Cell> cells;
    Bounds reach;
    std::vector<Visit> visits; // of the balls
    bool isMoving = false;
    float waiting = 0; // seconds that it hasn't moved for yet
};
