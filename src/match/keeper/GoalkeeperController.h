#pragma once

#include "match/keeper/GoalkeeperReach.h"
#include "platform/animation/Animator.h"
#include "platform/physics/Collider.h"
#include "platform/render/SkinnedMeshRenderer.h"
#include "platform/scene/Routine.h"
#include "records/match/MatchSettings.h"
#include "squad/cards/Player.h"

#include <optional>

// The goalkeeper. He waits for as long as his reflexes need, follows the ball sideways, and dives once. Whether he saves
// it only his arms decide: the ball bounces off them.
//
// Belongs on the root of the figure, beside its Animator. The arms lie below it on the layer "GoalkeeperCollider".
class GoalkeeperController final : public Component {
    REFLECTED(GoalkeeperController);

public:
    void TickStart(Ptr<Player> goalkeeper, const MatchSettings& matchSettings);
    // He stands where the ball's place asks for it, unless a place is given.
    void OnScenarioStarted(bool shouldGoalkeeperBeActive, const Vector3& ballPosition,
                           const std::optional<Vector3>& goalkeeperPosition = {});
    void OnBallShot(const Vector3& ballPosition);
    void TickUpdate(const Vector3& ballPosition, const Vector3& ballVelocity, const Vector3& ballCurveForce);
    // He keeps a ball that comes to his body, unless it is too fast for him: where his hands have it by now. Before TickUpdate.
    std::optional<Vector3> HoldBall(bool hasTouchedHim);
    // Where the ball lay at the hand that has parried it.
    const std::optional<Vector3>& ParryingHand() const { return parryingHand; }
    // For the time until the next shot: he gets up or beats the grass, and on his feet he nods to the shooter.
    void OnShotDecided(bool isGoal);

    // On the line from the ball to the middle of the goal, as near to it as the nearer post.
    static Vector3 GetGoalkeeperInitialPosition(const Vector3& ballPosition);

private:
    Routine WaitForBallTrackStart(float timeToWait);
    // Where the ball will cross the line on which he moves sideways.
    Vector3 CrossingPoint(const Vector3& ballPosition) const;
    // Where he expects a ball that comes there: the weaker he is, the farther off.
    Vector3 Misjudge(Vector3 aim, float distance) const;
    float DistanceToPost() const; // the nearer one
    void SideStep(const Vector3& ball); // towards where it comes, or away from there on the wrong foot
    Routine FollowUp(bool isGoal);
    void PickAnimation(const Vector3& targetOnGoal);
    // How much of a dive's way he has before he hits a post.
    float FreePartOfWay(float way, float side) const;
    void SetArmRadius(float value);
    void PutOnKit();
    bool CanHold(float speed) const;

    Ref<SkinnedMeshRenderer> skinnedMeshRenderer; // its slots: kit, skin, hair
    Ref<Animator> animator;
    Ref<Material> kitEasy;
    Ref<Material> kitMedium;
    Ref<Material> kitHard;
    // Who stands there in each of them; none: always the same man.
    std::vector<Ref<Mesh>> men;
    std::vector<Ref<Texture>> skins;
    std::vector<Color> hairColors;
    Ref<CapsuleCollider> leftArmCollider;
    Ref<CapsuleCollider> rightArmCollider;
    Ref<GoalkeeperReach> reach;

    bool shouldTrackTheBall = false;
    Vector3 previousFrameBallPosition;
    bool isOnWrongFoot = false;
    bool wasFar = false; // once already: the first time he judges the ball by its way since the kick
    float ballSpeed = 0;
    bool isSavingWithBothHands = false;
    std::optional<bool> holdsBall; // once it has touched him
    std::optional<Vector3> parryingHand;
    float timeWhenGoalkeeperShouldJump = 0; // seconds before the ball arrives
    Ptr<Player> goalkeeper;
    MatchSettings matchSettings;
    RoutineHandle waitForBallTrackStart;
    RoutineHandle followUp;
    // The moves that follow the save that he has begun.
    std::string afterSave;
    std::string afterGoal;
};
