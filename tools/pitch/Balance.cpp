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
    void Add(const Tally& other) {
        shots += other.shots;
        goals += other.goals;
        targets += other.targets;
        saves += other.saves;
        walls += other.walls;
        for (const auto& [kind, count] : other.kinds)
            kinds[kind] += count;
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
        targets->OnMatchStart(!PostTargets().empty(), true);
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
                        swipe);
        Score(shot);
        tally.Add(shot);
        player.Learn();
        if (number >= level.info.goalkeeperProgression.shootNumberWhenItIsShown)
            goalkeeper = std::min(std::ceil(goalkeeper + level.info.goalkeeperProgression.difficultyIncreaseSpeed), 100.0f);
        return shot.outcome == ScenarioOutcomes::Goal;
    }

    void ShootOnlyIntoCorners() { player.onlyKnowsCorners = true; }
    void ValueGoals(float bonus) { player.goalWorth += bonus; }
    void KnowSwipes() { player.KnowSwipes(); }
    void ShootBlindly(const Shooter::Motion& motion) {
        swipe = [this, motion] { return player.SwipeBlindly(motion); };
    }
    void ShootStraightAtCircles(float seconds) {
        swipe = [this, seconds] { return player.SwipeAtCircle(seconds); };
    }

    // The whole match, or until the lives are gone. Who doesn't look shoots sooner.
    void Play(float aimSeconds = AimSeconds) {
        constexpr int LongestRun = 150;
        const int shots = level.lives > 0 ? LongestRun : int(60 / (Seconds() - AimSeconds + aimSeconds)) + 1;
        while (tally.shots < shots && (level.lives == 0 || tally.shots - tally.goals < level.lives) && tally.dry < patience)
            Shoot();
    }

    Tally tally;
    int points = 0;
    int streakPoints = 0; // of them
    int patience = std::numeric_limits<int>::max(); // so many misses in a row, and he gives up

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
        const auto pointsAfter = [&](int length) {
            return MatchModelUtil::GetPoints(shot.goalType, level.settings.baseGoalPoints,
                                             MatchModelUtil::CalculateTargetPoints(PostTargets(), circles, tally.goals, length, ShotsForComboStart,
                                                                                   previous, false, level.settings.maxShotsForStreak,
                                                                                   level.settings.bonusPointsPerStreak));
        };
        points += pointsAfter(combo);
        streakPoints += pointsAfter(combo) - pointsAfter(0);
        combo = MatchModelUtil::CalculateComboLength(shot.goalType, previous, combo);
        previous = shot.goalType;
    }

    Range& range;
    const Level& level;
    Shooter player;
    std::function<std::string()> swipe = [this] { return player.Swipe(range); };
    float goalkeeper;
    float shooter;
    int seed;
    Random random;
    std::vector<ZoneType> zones;
    int combo = 0;
    GoalType previous = GoalType::Regular;
};

void PlayMatches(Range& range, const Level& level, int id) {
    constexpr int Matches = 60;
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
            all.Add(match.tally);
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
        for (int seed = 1; seed <= 60; ++seed) {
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
                all.Add(match.tally);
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

void MeasureStraightSwipes(Range& range, const std::string& file, int id) {
    constexpr int Matches = 100;
    constexpr int FirstShots = 4;
    constexpr std::pair<const char*, float> Hands[] = {{"quick", 0.1f}, {"calm", 0.17f}};
    const Level level = ReadLevel(file, id);
    std::printf("Level %d: of a hundred swipes straight at the circle so many hit it, among the first four shots; in brackets goals\n", id);
    for (const float rating : {47.0f, 60.0f, 75.0f, 90.0f}) {
        std::printf("  team of %2.0f", rating);
        for (const auto& [name, seconds] : Hands) {
            Tally all;
            for (int seed = 1; seed <= Matches; ++seed) {
                LevelMatch match(range, level, 0, 50, rating, seed);
                match.ShootStraightAtCircles(seconds);
                for (int shot = 0; shot < FirstShots; ++shot)
                    match.Shoot();
                all.Add(match.tally);
            }
            std::printf("  %s %2.0f (%2.0f)", name, Percent(all.kinds[GoalType::CircleTarget], all.shots), Percent(all.goals, all.shots));
            std::fflush(stdout);
        }
        std::puts("");
    }
}

void MeasureBlindSwipes(Range& range, const std::string& file, int id) {
    constexpr float Skill = 0.75f;
    constexpr float BlindSeconds = 0.5f;
    constexpr int Matches = 40;
    const Level level = ReadLevel(file, id);
    const float rating = level.lives > 0 ? 48 + 30 * Skill : 48 + 3.5f * float(id);
    const float goalkeeper = level.lives > 0 ? 50 : rating - GoalkeepersBehind;
    const float bonus = BonusOf(rating, std::filesystem::path(file).replace_filename("cards.json"));
    struct Yield {
        float points = 0; // of a match, with the shooters' bonus
        float streaks = 0; // of these
        Tally tally; // of all matches
    };
    const auto play = [&](const std::optional<Shooter::Motion>& motion, int firstSeed, int matches, float aimSeconds,
                          int patience = std::numeric_limits<int>::max()) {
        Yield yield;
        for (int seed = firstSeed; seed < firstSeed + matches; ++seed) {
            LevelMatch match(range, level, Skill, goalkeeper, rating, seed);
            match.ValueGoals(bonus);
            match.KnowSwipes(); // or he would not have found the best one to repeat either
            if (motion)
                match.ShootBlindly(*motion);
            match.patience = patience;
            match.Play(aimSeconds);
            yield.points += (float(match.points) + bonus * float(match.tally.goals)) / float(matches);
            yield.streaks += float(match.streakPoints) / float(matches);
            yield.tally.Add(match.tally);
        }
        return yield;
    };

    // Bent to the left: zones and targets are alike on both sides.
    struct Trick {
        Shooter::Motion motion;
        float points = 0; // of all its matches so far
        int matches = 0;

        float Mean() const { return points / float(matches); }
    };
    std::vector<Trick> tricks;
    for (const float angle : {-16.0f, -8.0f, 0.0f, 8.0f, 16.0f, 24.0f, 32.0f, 40.0f, 48.0f, 56.0f, 68.0f, 80.0f})
        for (const float seconds : {0.03f, 0.05f, 0.08f, 0.14f, 0.2f, 0.3f, 0.45f})
            for (const float hook : {0.0f, -0.07f, -0.14f, -0.24f})
                tricks.push_back({{.angle = angle * DegreesToRadians, .seconds = seconds, .hook = hook}});
    int seed = 101;
    const auto keepBest = [&](int matches, std::size_t count) {
        constexpr int Patience = 5;
        for (Trick& trick : tricks) {
            trick.points += play(trick.motion, seed, matches, BlindSeconds, Patience).points * float(matches);
            trick.matches += matches;
        }
        seed += matches;
        std::ranges::sort(tricks, std::greater(), &Trick::Mean);
        tricks.resize(std::min(count, tricks.size()));
    };
    keepBest(1, 100);
    keepBest(2, 30);
    keepBest(4, 5);
    // What lies between the steps.
    for (const Trick& trick : std::vector(tricks))
        for (const float part : {-1.0f, 1.0f}) {
            const auto [angle, seconds, hook] = trick.motion;
            tricks.push_back({{angle + 4 * DegreesToRadians * part, seconds, hook}});
            tricks.push_back({{angle, seconds * std::exp(0.25f * part), hook}});
            tricks.push_back({{angle, seconds, hook + 0.035f * part}});
        }
    keepBest(5, 6);
    keepBest(12, 1);

    const Shooter::Motion best = tricks.front().motion;
    std::printf("Level %d; repeated: %.0f degrees, %.2f s, hook %.2f\n", id, best.angle / DegreesToRadians, best.seconds, best.hook);
    const auto tell = [&](const char* who, const Yield& yield) {
        std::printf("  %-17s %4.0f points, %3.0f of them for streaks; %4.1f shots; goals, of them through a target, saved, in the wall: %2.0f %2.0f %2.0f %2.0f %%\n",
                    who, yield.points, yield.streaks, double(yield.tally.shots) / Matches, Percent(yield.tally.goals, yield.tally.shots),
                    Percent(yield.tally.targets, yield.tally.goals), Percent(yield.tally.saves, yield.tally.shots),
                    Percent(yield.tally.walls, yield.tally.shots));
        std::fflush(stdout);
    };
    tell("aiming", play(std::nullopt, 1, Matches, AimSeconds));
    tell("blind", play(best, 1, Matches, AimSeconds));
    tell("blind, in a hurry", play(best, 1, Matches, BlindSeconds));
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
                    all.Add(match.tally);
                }
                Json kinds = Json::Object();
                for (const auto& [kind, count] : all.kinds)
                    kinds.Set(std::to_string(int(kind)), count);
                rows.Add(Json::Object().Set("skill", skill).Set("goalkeeper", goalkeeper).Set("shooter", shooter).Set("shots", all.shots).Set("wall", all.walls).Set("goals", std::move(kinds)));
            }
    std::puts(Json::Object().Set("level", id).Set("chances", std::move(rows)).Write().c_str());
}
