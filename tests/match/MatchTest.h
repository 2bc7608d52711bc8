#pragma once

#include "match/ball/BallController.h"
#include "match/level/LevelController.h"
#include "platform/assets/AssetStore.h"
#include "platform/app/EngineHost.h"
#include "platform/base/Format.h"
#include "platform/base/Log.h"
#include "platform/physics/Collider.h"
#include "platform/scene/Layers.h"
#include "platform/scene/SceneObject.h"

#include <gmock/gmock.h>

// The start-up of these tests. The game's own lies above the match.
class AppInitializerExecutor {
public:
    static void InitializeNonMainThreadStuff();
    static void InitializeMainThreadStuff();

    REFLECTED(AppInitializerExecutor);
};

// Frames of the real engine on a clock that only Step moves.
class MatchTest : public testing::Test {
protected:
    MatchTest();

    void Step(int frames = 1) { host.Step(frames, 1.0 / 60); }

    // A collider that stands still. Returns its object.
    template <class C>
    static Ref<C> AddCollider(const std::string& name, const Vector3& place) {
        const Ref<SceneObject> object = SceneObject::Create(name);
        object->GetTransform().SetPosition(place);
        return object->AddComponent<C>();
    }

    EngineHost host{EngineHost::Options{}};
    LogCollector log;
};

// How a shot went.
struct ShotDiary {
    std::optional<Vector3> goal;
    std::optional<Vector3> out;
    int postHits = 0;
    int wallHits = 0;
    int goalkeeperHits = 0;
    std::vector<Vector3> path; // in every frame from the kick on
};

class ShotDriver;

// The ball, the pitch and the goal's frame, driven as a match would.
class ShotTest : public MatchTest {
protected:
    ShotTest();

    // From the spot, with the swipe of a touch script, for so many seconds.
    ShotDiary Shoot(const Vector3& spot, std::string_view touches, double seconds = 4);

    float shotPower = 26;
    float curvePower = 50;
    Ref<BallController> ball;
    Ref<InputController> input;

private:
    friend class ShotDriver;
    Ref<ShotDriver> driver;
};
