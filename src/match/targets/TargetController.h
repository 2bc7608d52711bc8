#pragma once

#include "match/targets/TargetRenderer.h"
#include "platform/render/SkinnedMeshRenderer.h"
#include "platform/render/SpriteRenderer.h"
#include "records/match/TargetDefinition.h"

// The targets of the goal: up to five at its frame, which stay for the match, and circles that come with each shot. Over
// the goal it shows what a goal was like.
//
// The scene lists the frame's targets first, PostLeft among them; a circle hangs on a skinned mesh.
class TargetController final : public Component {
    REFLECTED(TargetController);

public:
    using TargetDefinition = ::TargetDefinition;

    static constexpr float CircleTargetTextFadedAlpha = 0.7f;

    // Which kinds there are in this match.
    bool postTargetsEnabled = false;
    bool circleTargetsEnabled = false;

    // In the order in which a goal counts for them.
    const std::vector<Ref<TargetRenderer>>& Targets() const { return targets; }

    void TickStart(const std::vector<PostTarget>& postTargets);
    void OnMatchStart(bool postTargetsEnabled, bool circleTargetsEnabled);
    // A target at the frame that one shot goes without is gone for the match.
    void OnScenarioStarted(int shotNumber, const std::vector<TargetDefinition>& targetPoints, bool isWallSpawned,
                           bool isGoalkeeperSpawned, bool isBallOnLeftSide);
    void TickUpdate();
    // Whoever shoots sees what he shoots at.
    void OnBallShot() { shouldStopInitialPostTargetsAnimation = true; }
    void OnGoalScored(const std::vector<Ref<TargetRenderer>>& targetsHit);
    // That for the last goal, over the goal of the next shot.
    void ShowWordAgain(float seconds);
    void RemoveCircleTargets();

    // At the start of the match, and after the camera's way to the ball.
    void ShowPostIndicators();
    void HidePostIndicators();

private:
    std::vector<Ref<TargetRenderer>> GetPostTargets() const;
    Ref<TargetRenderer> GetTarget(TargetPosition position) const;

    void SetupPostTargets(const std::vector<TargetDefinition>& targetPoints);
    CircleTargetMeshType ChooseMesh(const TargetDefinition& definition) const;
    Ref<TargetRenderer> ActivateTarget(int id, TargetPosition targetType, int amountOfPoints,
                                       CircleTargetMeshType meshType);
    void SetupTargetPosition(TargetRenderer& target, const MovingTarget& info, int shotNumber, bool isWallSpawned,
                             bool isGoalkeeperSpawned, bool isBallOnLeftSide) const;
    void SetupStreakGlowAndPointsAmount(const std::vector<TargetDefinition>& targetPoints);

    void HandleOverGoalIndicator(const std::vector<Ref<TargetRenderer>>& targetsHit);
    Routine HideWord(float seconds);
    void ResetPostTargetAnimations();
    Routine PlayPostIndicators();
    Routine FadePostIndicators();

    std::vector<Ref<TargetRenderer>> targets;
    Ref<TargetRenderer> circleTargetTemplate;
    Ref<Transform> circleTargetParent;
    Ref<Mesh> targetGreenMesh;
    Ref<Mesh> targetBlueMesh;
    Ref<Mesh> targetRedMesh;
    Ref<Mesh> targetLifeMesh;
    Ref<SpriteRenderer> overGoalIndicator;
    Ref<Texture> overGoalRegular;
    Ref<Texture> overGoalNice;
    Ref<Texture> overGoalWow;
    Ref<Texture> overGoalAmazing;

    bool shouldStopInitialPostTargetsAnimation = false;
    RoutineHandle hidingOfWord;
};
