#include "Balance.h"

#include "Range.h"
#include "Shooter.h"
#include "match/rules/MatchModelUtil.h"
#include "match/targets/TargetController.h"
#include "platform/base/Json.h"
#include "platform/scene/SceneObject.h"
#include "squad/cards/Player.h"

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <sstream>

namespace {

constexpr float Skills[] = {0, 0.25f, 0.5f, 0.75f, 1};
constexpr const char* SkillNames[] = {"newcomer", "beginner", "regular", "good", "expert"};
constexpr float AimSeconds = 1.9f; // from the ball's lying there to the kick
constexpr int ShotsForComboStart = 3; // with the first ball
constexpr float GoalkeepersBehind = 7; // points of their cards behind the shooters

double Percent(int part, int whole) { return 100.0 * part / std::max(whole, 1); }

template <class T>
T Quantile(std::vector<T> values, double part) {
    if (values.empty())
        return {};
    std::sort(values.begin(), values.end());
    return values[std::size_t(part * double(values.size() - 1))];
}

// How a number of shots ended.
struct Tally {
    int shots = 0;
    int goals = 0;
    int targets = 0;
    int saves = 0;
    int walls = 0;
    std::map<GoalType, int> kinds;
    int dry = 0;
    int longestDry = 0;

    void Add(const PitchController::Shot& shot) {
        const bool isGoal = shot.outcome == ScenarioOutcomes::Goal;
        ++shots;
        dry = isGoal ? 0 : dry + 1;
        longestDry = std::max(longestDry, dry);
        if (isGoal) {
            ++goals;
            targets += shot.goalType != GoalType::Regular;
            ++kinds[shot.goalType];
        } else if (shot.hitWall) {
            ++walls;
        } else if (shot.hitGoalkeeper) {
            ++saves;
        }
    }
};

struct Level {
    LevelInfo info;
    MatchSettings settings;
    int lives = 0; // of single players
};

Json ReadDocument(const std::string& file) {
    std::ostringstream text;
    text << std::ifstream(file).rdbuf();
    return Json::Parse(text.str());
}

Level ReadLevel(const std::string& file, int id) {
    const Json document = ReadDocument(file);
    if (document.Contains("singleMatchSettings")) {
        const Json& settings = document["singleMatchSettings"].Items().at(0);
        return {document["levelInfo"].As<LevelInfo>(), settings["matchSettings"].As<MatchSettings>(), int(settings["numberOfLives"].Integer())};
    }
    for (const Json& match : document["matches"].Items())
        if (match["levelInfo"]["id"].Integer() == id)
            return {match["levelInfo"].As<LevelInfo>(), match["matchSettings"].As<MatchSettings>()};
    throw std::invalid_argument("No level " + std::to_string(id) + " in " + file);
}

// Plays a level as its match would, without the clock.
class LevelMatch {
public:
    LevelMatch(Range& range, const Level& level, float skill, float goalkeeper, float shooter, int seed)
        : range(range), level(level), player(skill, seed), goalkeeper(goalkeeper), shooter(shooter), seed(seed), random(std::uint32_t(seed)) {
        zones = level.info.zones.value;
        for (std::size_t i = zones.size(); i > 1; --i)
            std::swap(zones[i - 1], zones[std::size_t(random.Range(0, int(i)))]);
        range.Hurry();
        PitchSettings& settings = *PitchSettings::I();
        settings.match = level.settings;
        settings.match.delayAfterShotBest = Seconds() - AimSeconds;
        settings.level = level.info;
        settings.shooterStats = shooter;
        const Ref<TargetController> targets = FindAny<TargetController>();
        targets->TickStart(PostTargets());
        targets->OnMatchStart(true, true);
        player.goalWorth = level.lives > 0 ? 60.0f : 0;
    }

    float Seconds() const {
        return AimSeconds + Lerp(level.settings.delayAfterShotWorst, level.settings.delayAfterShotBest, Player::GetStatNormalizedValue(shooter));
    }

    bool Shoot() {
        const int number = tally.shots + 1;
        const std::size_t zone = level.info.hasPredefinedZones
                                     ? std::size_t((number - 1) / std::max(level.settings.shotsRequiredToChangeZone, 1)) % zones.size()
                                     : std::size_t(random.Range(0, int(zones.size())));
        const PitchController::Shot shot =
            range.Shoot({.seed = seed * 1000 + number, .number = number, .zone = zones[zone], .goalkeeperStats = goalkeeper},
                        [this] { return blind ? player.SwipeBlindly(*blind) : player.Swipe(range); });
        Score(shot);
        tally.Add(shot);
        player.Learn();
        if (number >= level.info.goalkeeperProgression.shootNumberWhenItIsShown)
            goalkeeper = std::min(std::ceil(goalkeeper + level.info.goalkeeperProgression.difficultyIncreaseSpeed), 100.0f);
        return shot.outcome == ScenarioOutcomes::Goal;
    }

    void ShootOnlyIntoCorners() { player.onlyKnowsCorners = true; }
    void ValueGoals(float bonus) { player.goalWorth += bonus; }
    void ShootBlindly(const Shooter::Motion& motion) { blind = motion; }

    // The whole match, or until the lives are gone. Who doesn't look shoots sooner.
    void Play(float aimSeconds = AimSeconds) {
        constexpr int LongestRun = 150;
        const int shots = level.lives > 0 ? LongestRun : int(60 / (Seconds() - AimSeconds + aimSeconds)) + 1;
        while (tally.shots < shots && (level.lives == 0 || tally.shots - tally.goals < level.lives))
            Shoot();
    }

    Tally tally;
    int points = 0;

private:
    std::vector<PostTarget> PostTargets() const { return level.info.postTargets ? level.info.postTargets->value : std::vector<PostTarget>(); }

    void Score(const PitchController::Shot& shot) {
        if (shot.outcome != ScenarioOutcomes::Goal) {
            combo = 0;
            return;
        }
        std::vector<MovingTarget> circles;
        if (level.info.movingTarget)
            circles.push_back(*level.info.movingTarget);
        const auto targets = MatchModelUtil::CalculateTargetPoints(PostTargets(), circles, tally.goals, combo, ShotsForComboStart, previous, false,
                                                                   level.settings.maxShotsForStreak, level.settings.bonusPointsPerStreak);
        points += MatchModelUtil::GetPoints(shot.goalType, level.settings.baseGoalPoints, targets);
        combo = MatchModelUtil::CalculateComboLength(shot.goalType, previous, combo);
        previous = shot.goalType;
    }

    Range& range;
    const Level& level;
    Shooter player;
    std::optional<Shooter::Motion> blind;
    float goalkeeper;
    float shooter;
    int seed;
    Random random;
    std::vector<ZoneType> zones;
    int combo = 0;
    GoalType previous = GoalType::Regular;
};

void PlayMatches(Range& range, const Level& level, int id) {
    constexpr int Matches = 20;
    // What the middle player of an arena brings, and whom he meets.
    const float rating = 48 + 3.5f * float(id);
    std::printf("Level %d, cards of %.0f: goals, of them through a target, saved, in the wall; points; matches with five misses in a row\n", id, rating);
    for (int i = 0; i < 5; ++i) {
        Tally all;
        int hopeless = 0;
        std::vector<int> points;
        for (int seed = 1; seed <= Matches; ++seed) {
            LevelMatch match(range, level, Skills[i], rating - GoalkeepersBehind, rating, seed);
            match.Play();
            all.shots += match.tally.shots;
            all.goals += match.tally.goals;
            all.targets += match.tally.targets;
            all.saves += match.tally.saves;
            all.walls += match.tally.walls;
            hopeless += match.tally.longestDry >= 5;
            points.push_back(match.points);
        }
        std::printf("  %-9s %3.0f %3.0f %3.0f %3.0f %%  points %4d  %3.0f %%\n", SkillNames[i], Percent(all.goals, all.shots),
                    Percent(all.targets, all.goals), Percent(all.saves, all.shots), Percent(all.walls, all.shots), Quantile(points, 0.5),
                    Percent(hopeless, Matches));
        std::fflush(stdout);
    }
}

void PlayRuns(Range& range, const Level& level) {
    std::printf("Single runs with %d lives: shots, minutes and points, in the middle, and the tenth and ninetieth of a hundred\n", level.lives);
    constexpr float SkillOfCorners = 0.75f;
    for (int i = 0; i <= 5; ++i) {
        const bool isOnlyCorners = i == 5;
        const float skill = isOnlyCorners ? SkillOfCorners : Skills[i];
        std::vector<int> shots;
        std::vector<int> points;
        std::vector<int> first;
        std::vector<int> early;
        float seconds = 0;
        for (int seed = 1; seed <= 20; ++seed) {
            LevelMatch match(range, level, skill, 50, 48 + 30 * skill, seed);
            if (isOnlyCorners)
                match.ShootOnlyIntoCorners();
            int misses = 0;
            int firstGoal = 0;
            int earlyGoals = 0;
            while (misses < level.lives && match.tally.shots < 150) {
                const bool isGoal = match.Shoot();
                misses += !isGoal;
                const int withKeeper = match.tally.shots - level.info.goalkeeperProgression.shootNumberWhenItIsShown;
                earlyGoals += isGoal && withKeeper >= 0 && withKeeper < 10;
                if (!firstGoal && match.tally.goals)
                    firstGoal = match.tally.shots;
            }
            seconds = match.Seconds();
            shots.push_back(match.tally.shots);
            points.push_back(match.points);
            first.push_back(firstGoal ? firstGoal : 99);
            early.push_back(earlyGoals);
        }
        std::printf("  %-9s", isOnlyCorners ? "corners" : SkillNames[i]);
        for (const double part : {0.5, 0.1, 0.9})
            std::printf("  %3d shots %.1f min %4d points", Quantile(shots, part), Quantile(shots, part) * seconds / 60, Quantile(points, part));
        std::printf("  first goal with shot %d, at worst %d; of the keeper's first ten shots %d go in, at worst %d\n", Quantile(first, 0.5),
                    Quantile(first, 1), Quantile(early, 0.5), Quantile(early, 0));
        std::fflush(stdout);
    }
}

// What shooters with about these stats add to a goal.
float BonusOf(float rating, const std::string& cards) {
    constexpr float Near = 2;
    int bonuses = 0;
    int count = 0;
    const Json document = ReadDocument(cards);
    for (const Json& card : document["cards"].Items())
        for (const Json& step : card["levels"].Items()) {
            const auto info = step["nextLevelInfo"].As<PlayerLevelInfo>();
            float sum = 0;
            for (const Stat& stat : info.stats)
                sum += stat.value;
            if (ZoneType(card["zoneId"].Integer()) == ZoneType::Goalkeeper || std::fabs(sum / float(info.stats.size()) - rating) > Near)
                continue;
            bonuses += info.bonusPoints;
            ++count;
        }
    return float(bonuses) / float(std::max(count, 1));
}

} // namespace

void MeasureTeams(Range& range, const std::string& file, const std::string& cards, int id) {
    constexpr int Matches = 40;
    const Level level = ReadLevel(file, id);
    std::puts("Points of a match by skill, for teams of 47, 60 and 75: mean and its error, median; shots, and goals in per cent");
    for (int i = 0; i < 5; ++i) {
        std::printf("  %-9s", SkillNames[i]);
        for (const float rating : {47.0f, 60.0f, 75.0f}) {
            const float bonus = BonusOf(rating, cards);
            std::vector<float> points;
            Tally all;
            for (int seed = 1; seed <= Matches; ++seed) {
                // The same keepers for all teams.
                LevelMatch match(range, level, Skills[i], 50, rating, seed);
                match.Play();
                points.push_back(float(match.points) + bonus * float(match.tally.goals));
                all.shots += match.tally.shots;
                all.goals += match.tally.goals;
            }
            float mean = 0;
            float spread = 0;
            for (const float value : points)
                mean += value / Matches;
            for (const float value : points)
                spread += (value - mean) * (value - mean) / (Matches - 1);
            std::printf("  %4.0f +- %2.0f, %4.0f  %4.1f  %2.0f %%", mean, std::sqrt(spread / Matches), Quantile(points, 0.5),
                        double(all.shots) / Matches, Percent(all.goals, all.shots));
            std::fflush(stdout);
        }
        std::puts("");
    }
}

void MeasureBlindSwipes(Range& range, const std::string& file, int id) {
    constexpr float Skill = 0.75f;
    constexpr float BlindSeconds = 0.5f;
    const Level level = ReadLevel(file, id);
    const float rating = level.lives > 0 ? 48 + 30 * Skill : 48 + 3.5f * float(id);
    const float goalkeeper = level.lives > 0 ? 50 : rating - GoalkeepersBehind;
    const float bonus = BonusOf(rating, std::filesystem::path(file).replace_filename("cards.json"));
    const auto pointsOf = [&](const std::optional<Shooter::Motion>& motion, int firstSeed, int matches, float aimSeconds = AimSeconds) {
        float points = 0;
        for (int seed = firstSeed; seed < firstSeed + matches; ++seed) {
            LevelMatch match(range, level, Skill, goalkeeper, rating, seed);
            if (motion)
                match.ShootBlindly(*motion);
            else
                match.ValueGoals(bonus);
            match.Play(aimSeconds);
            points += (float(match.points) + bonus * float(match.tally.goals)) / float(matches);
        }
        return points;
    };
    // To one side: zones and targets are alike on both.
    std::vector<std::pair<float, Shooter::Motion>> tried;
    for (const float angle : {0.0f, 8.0f, 16.0f, 24.0f, 31.0f, 38.0f, 46.0f, 54.0f})
        for (const float seconds : {0.03f, 0.08f, 0.14f, 0.2f, 0.3f, 0.45f})
            for (const float hook : {0.0f, -0.15f, 0.15f}) {
                const Shooter::Motion motion{.angle = angle * DegreesToRadians, .seconds = seconds, .hook = hook};
                tried.emplace_back(pointsOf(motion, 101, 2), motion);
            }
    constexpr int Finalists = 8;
    constexpr int Matches = 20;
    std::ranges::partial_sort(tried, tried.begin() + Finalists, std::greater(), [](const auto& one) { return one.first; });
    tried.resize(Finalists);
    for (auto& [points, motion] : tried)
        points = pointsOf(motion, 201, 10);
    const Shooter::Motion best = std::ranges::max(tried, {}, [](const auto& one) { return one.first; }).second;
    std::printf("Level %d: a good player's points %.0f, with one blind swipe %.0f, and %.0f when he doesn't take his time;"
                " %.0f degrees, %.2f s, hook %.2f\n",
                id, pointsOf(std::nullopt, 1, Matches), pointsOf(best, 1, Matches), pointsOf(best, 1, Matches, BlindSeconds),
                best.angle / DegreesToRadians, best.seconds, best.hook);
    std::fflush(stdout);
}

void MeasureSaves(Range& range) {
    std::puts("Regular players against keepers alone: goals and saves; how high saved balls fly: the middle one, above 3 m, above 5 m");
    const Ref<SceneObject> ball = SceneObject::Find("/BallParts/Ball");
    constexpr ZoneType Zones[] = {ZoneType::CentralLeft, ZoneType::CentralRight, ZoneType::Left45,
                                  ZoneType::Right45,     ZoneType::CornerLeft,   ZoneType::CornerRight};
    for (float stats = 30; stats <= 100; stats += 10) {
        Shooter player(0.5f, 3);
        Tally tally;
        std::vector<float> heights;
        float height = 0;
        range.Watch = [&] {
            if (range.CurrentShot().hitGoalkeeper)
                height = std::max(height, ball->GetTransform().Position().y);
        };
        for (int i = 0; i < 180; ++i) {
            height = 0;
            const PitchController::Shot shot =
                range.Shoot({.seed = i, .number = 1, .zone = Zones[i % 6], .goalkeeperStats = stats}, [&] { return player.Swipe(range); });
            tally.Add(shot);
            if (shot.hitGoalkeeper && shot.outcome != ScenarioOutcomes::Goal)
                heights.push_back(height);
        }
        range.Watch = nullptr;
        const auto above = [&](float limit) {
            return Percent(int(std::count_if(heights.begin(), heights.end(), [limit](float value) { return value > limit; })), int(heights.size()));
        };
        std::printf("  %3.0f: %3.0f %3.0f %%  %5.1f m %3.0f %3.0f %%\n", stats, Percent(tally.goals, tally.shots), Percent(tally.saves, tally.shots),
                    Quantile(heights, 0.5), above(3), above(5));
        std::fflush(stdout);
    }
}

void MeasurePlayers(Range& range) {
    std::puts("The pitch, 20 times 40 shots: goals, of the first ten, saved, in the wall; shot with the first goal; longest run without one; most in one zone");
    for (int i = 0; i < 5; ++i) {
        Tally all;
        int early = 0;
        std::vector<int> first;
        std::vector<int> dry;
        std::vector<int> inZone;
        for (int seed = 1; seed <= 20; ++seed) {
            range.Restart(seed);
            Shooter player(Skills[i], seed);
            Tally tally;
            int firstGoal = 99;
            int zoneShots = 0;
            int most = 0;
            ZoneType zone{};
            for (int number = 1; number <= 40; ++number) {
                const PitchController::Shot shot = range.ShootNext([&] { return player.Swipe(range); });
                player.Learn();
                tally.Add(shot);
                all.Add(shot);
                if (tally.goals && firstGoal == 99)
                    firstGoal = number;
                early += number <= 10 && shot.outcome == ScenarioOutcomes::Goal;
                zoneShots = shot.zone == zone ? zoneShots + 1 : 1;
                zone = shot.zone;
                most = std::max(most, zoneShots);
            }
            first.push_back(firstGoal);
            dry.push_back(tally.longestDry);
            inZone.push_back(most);
        }
        std::printf("  %-9s %3.0f %3.0f %3.0f %3.0f %%  first goal %d, at worst %d  dry %d, at worst %d  zone %d, at worst %d\n", SkillNames[i],
                    Percent(all.goals, all.shots), Percent(early, 200), Percent(all.saves, all.shots), Percent(all.walls, all.shots),
                    Quantile(first, 0.5), Quantile(first, 1), Quantile(dry, 0.5), Quantile(dry, 1), Quantile(inZone, 0.5), Quantile(inZone, 1));
        std::fflush(stdout);
    }
}

void MeasureLevels(Range& range, const std::string& file, int id) {
    const Level level = ReadLevel(file, id);
    if (level.lives > 0)
        PlayRuns(range, level);
    else
        PlayMatches(range, level, id);
}

void WriteChances(Range& range, const std::string& file, int id) {
    const Level level = ReadLevel(file, id);
    Json rows = Json::List();
    for (const float skill : Skills)
        for (const float goalkeeper : {45.0f, 65.0f, 85.0f})
            for (const float shooter : {50.0f, 80.0f}) {
                Tally all;
                for (int seed = 1; seed <= 7; ++seed) {
                    LevelMatch match(range, level, skill, goalkeeper, shooter, seed);
                    for (int shot = 0; shot < 15; ++shot)
                        match.Shoot();
                    all.shots += match.tally.shots;
                    all.goals += match.tally.goals;
                    all.walls += match.tally.walls;
                    for (const auto& [kind, count] : match.tally.kinds)
                        all.kinds[kind] += count;
                }
                Json kinds = Json::Object();
                for (const auto& [kind, count] : all.kinds)
                    kinds.Set(std::to_string(int(kind)), count);
                rows.Add(Json::Object().Set("skill", skill).Set("goalkeeper", goalkeeper).Set("shooter", shooter).Set("shots", all.shots).Set("wall", all.walls).Set("goals", std::move(kinds)));
            }
    std::puts(Json::Object().Set("level", id).Set("chances", std::move(rows)).Write().c_str());
}
