/*
 * Shoots balls into a net from both sides and checks that it holds them, bulges within limits and
 * comes to rest again. MakeNet builds a flat grid whose edge is tied, the SoftNet component
 * deforms it while frames run, and Bulge measures the mesh that is drawn. The balls share one net,
 * so each meets it in the state the shots before have left.
 */
#include "platform/physics/SoftNet.h"

#include "platform/base/Clock.h"
#include "platform/math/Random.h"
#include "platform/physics/PhysicsWorld.h"
#include "platform/physics/RigidBody.h"
#include "platform/render/MeshRenderer.h"
#include "platform/scene/FrameLoop.h"
#include "platform/scene/SceneObject.h"
#include "platform/scene/Transform.h"

#include <gtest/gtest.h>

namespace {

constexpr int Columns = 30;
constexpr int Rows = 12;

// 6 m wide and 2.4 m high, tied all round.
Ref<Mesh> MakeNet() {
    std::vector<Vector3> corners;
    std::vector<Vector2> freedom;
    std::vector<int> triangles;
    for (int row = 0; row <= Rows; ++row)
        for (int column = 0; column <= Columns; ++column) {
            // Columns 0 to 30 run from x = -3 to 3, and rows 0 to 12 from y = 0 to 2.4.
            corners.push_back({column * 0.2f - 3, row * 0.2f, 0});
            const bool isTied = row == 0 || row == Rows || column == 0 || column == Columns;
            // The second texture coordinates tell how freely a corner moves: 0 holds it in place,
            // 1 lets it swing.
            freedom.push_back({isTied ? 0.0f : 1.0f, 0});
            if (row == Rows || column == Columns)
                continue;
            // A row has one corner more than cells, 31 in all, so b is the corner right above a.
            // In row 1 and column 2, a is 33 and b is 64. The last row and column have corners but
            // begin no cell.
            const int a = row * (Columns + 1) + column;
            const int b = a + Columns + 1;
            // Some cells the other way round, as modellers leave them.
            if (column % 7 == 3)
                triangles.insert(triangles.end(), {a, a + 1, b + 1, a, b + 1, b});
            else
                triangles.insert(triangles.end(), {a, b, b + 1, a, b + 1, a + 1});
        }
    const Ref<Mesh> mesh = MakeObject<Mesh>();
    mesh->SetPositions(corners);
    mesh->SetUV2(freedom);
    mesh->SetIndices(triangles);
    return mesh;
}

float Bulge(const Mesh& mesh) {
    // Starting at 0, this measures only towards positive z, in the mesh's own space; a net pushed
    // the other way counts as 0.
    float deepest = 0;
    for (const Vector3& corner : mesh.Positions())
        deepest = std::max(deepest, corner.z);
    return deepest;
}

void RunFrames(int count) {
    for (int i = 0; i < count; ++i) {
        Clock::Advance(1.0 / 60);
        FrameLoop::RunFrame();
    }
}

} // namespace

TEST(SoftNet, ItStopsBallsOfAnySpeedAndSwingsBack) {
    Clock::StepByHand();
    PhysicsWorld::SetGravity({0, -4.5f, 0});
    const Ref<SceneObject> object = SceneObject::Create("Net");
    object->GetTransform().SetPosition({0, 0, 2});
    const Ref<MeshFilter> filter = object->AddComponent<MeshFilter>();
    filter->SetSharedMesh(MakeNet());
    const Ref<SoftNet> net = object->AddComponent<SoftNet>();

    const Ref<SceneObject> ground = SceneObject::Create("Ground");
    ground->GetTransform().SetPosition({0, -0.5f, 0});
    ground->AddComponent<BoxCollider>()->SetSize({100, 1, 100});
    const Ref<SceneObject> ball = SceneObject::Create("Ball");
    ball->AddComponent<SphereCollider>()->SetRadius(0.11f);
    const Ref<RigidBody> body = ball->AddComponent<RigidBody>();

    Random random(2);
    float deepest = 0;
    for (int i = 0; i < 40; ++i) {
        // From both sides.
        const float side = i % 2 == 0 ? 1.0f : -1.0f;
        // The net hangs at z = 2, so the balls start 2 m before it, at z = 0 or z = 4. Drifting up
        // to 0.4 m sideways on that way, they arrive at most 2.4 m from its middle, inside the 3 m
        // to its edge.
        const Vector3 start(random.Range(-2.0f, 2.0f), random.Range(0.2f, 2.0f), 2 - 2 * side);
        const float speed = random.Range(5.0f, 50.0f);
        ball->GetTransform().SetPosition(start);
        body->SetVelocity(Vector3{random.Range(-0.2f, 0.2f), random.Range(-0.1f, 0.1f), side} * speed);
        for (int frame = 0; frame < 90; ++frame) {
            RunFrames(1);
            deepest = std::max(deepest, Bulge(*filter->DrawnMesh()));
            // Multiplying by the side makes "behind the net" positive for both directions. Less
            // than 1 m is the net giving way; more would mean that the ball went through.
            ASSERT_LT((ball->GetTransform().Position().z - 2) * side, 1)
                << "ball " << i << " from " << start.x << " " << start.y << " at " << speed << " m/s";
        }
        EXPECT_LT(std::abs(body->Velocity().z), 1.5f);
    }
    EXPECT_GT(deepest, 0.3f);
    EXPECT_LT(deepest, 1);

    // Far from the net, the ball no longer touches it, and 300 frames give it 5 s to settle. It
    // must be exactly flat then, not merely close to it.
    ball->GetTransform().SetPosition({0, 0.11f, -20});
    body->SetVelocity({});
    RunFrames(300);
    EXPECT_FALSE(net->IsMoving());
    EXPECT_EQ(Bulge(*filter->DrawnMesh()), 0);
}
