#include "Stages.h"

#include "Range.h"
#include "Shooter.h"
#include "match/controllers/MatchActors.h"
#include "platform/base/Json.h"
#include "platform/scene/SceneObject.h"
#include "records/events/FreeKickLevelInfo.h"
#include "squad/cards/Player.h"

#include <cstdio>
#include <fstream>
#include <sstream>

namespace {

struct Stage {
    FreeKickLevelInfo level;
    std::vector<FreeKickGoalType> objectives;

    bool IsAsked(const TargetRenderer& target) const {
        const int colour = 4 - int(target.MeshType); // green, blue and red are 1 to 3 among the meshes
        return std::find(objectives.begin(), objectives.end(), FreeKickGoalType(colour)) != objectives.end();
    }
    bool IsAnyGoalEnough() const {
        return std::find(objectives.begin(), objectives.end(), FreeKickGoalType::Goal) != objectives.end();
    }
};

// Puts the stage in place of the shot that the pitch has dealt.
void SetUp(const Stage& stage, int seed) {
    const FreeKickLevelInfo& level = stage.level;
    const MatchActors actors(*FindAny<MatchControllerManager>());
    const MatchSettings& settings = PitchSettings::I()->match;
    const auto goalkeeper = MakePtr<Player>(MakePtr<PlayerMessage>(level.goalkeeper->goalkeeper));
    std::vector<TargetDefinition> circles;
    for (const MovingTarget& circle : *level.movingTargets)
        circles.emplace_back(circle.id, TargetPosition::CircleTargetWithoutPoints, circle, std::nullopt, 0, false);
    actors.targets->TickStart({});
    actors.targets->OnMatchStart(false, true);
    actors.goalkeeper->TickStart(goalkeeper, settings);
    actors.ball->TickStart(BallType::Default, Lerp(settings.goalkeeperStrengthWorst, settings.goalkeeperStrengthBest,
                                                   goalkeeper->GetStatNormalizedValue(StatType::Strength)));
    actors.StartScenario(level.wallPlayers, level.ball.position, {}, true, true, seed, circles, level.goalkeeper->position);
    for (const Ref<TargetRenderer>& target : actors.targets->Targets())
        if (!target->IsPostTarget())
            target->AmountText()->SetText(stage.IsAsked(*target) ? "100" : "0"); // that is how the shooter knows
}

bool IsPassed(Range& range, const Stage& stage, Shooter& player, int seed) {
    bool isHit = false;
    range.Watch = [&] {
        for (const Ref<TargetRenderer>& target : FindAny<TargetController>()->Targets())
            isHit |= target->IsHit && stage.IsAsked(*target);
    };
    const float goalkeeper = float(Player(MakePtr<PlayerMessage>(stage.level.goalkeeper->goalkeeper)).GetPlayerOvr());
    const PitchController::Shot shot = range.Shoot({.seed = seed, .goalkeeperStats = goalkeeper}, [&] {
        SetUp(stage, seed);
        range.Wait(1);
        return player.Swipe(range);
    });
    range.Watch = nullptr;
    return stage.IsAnyGoalEnough() ? shot.outcome == ScenarioOutcomes::Goal : isHit;
}

} // namespace

void MeasureStages(Range& range, const std::string& file) {
    constexpr int Tries = 60;
    std::ostringstream text;
    text << std::ifstream(file).rdbuf();
    std::puts("Of a hundred shots so many pass, by skill: newcomer, beginner, regular, good, expert");
    const Json document = Json::Parse(text.str());
    for (const Json& match : document["matches"].Items()) {
        Stage stage{match["levelInfo"].As<FreeKickLevelInfo>(), {FreeKickGoalType::GreenTarget}};
        if (match.Contains("objectives"))
            stage.objectives = match["objectives"].As<std::vector<FreeKickGoalType>>();
        PitchSettings::I()->match = match["matchSettings"].As<MatchSettings>();
        PitchSettings::I()->shooterStats = float(Player(MakePtr<PlayerMessage>(stage.level.shooter)).GetPlayerOvr());
        std::printf("  stage %2d", int(match["stageId"].Integer()));
        for (const float skill : {0.0f, 0.25f, 0.5f, 0.75f, 1.0f}) {
            Shooter player(skill, 1);
            player.onlyShootsAtTargets = !stage.IsAnyGoalEnough();
            int passed = 0;
            for (int i = 1; i <= Tries; ++i)
                passed += IsPassed(range, stage, player, i);
            std::printf("  %3d", 100 * passed / Tries);
            std::fflush(stdout);
        }
        std::puts("");
    }
}
