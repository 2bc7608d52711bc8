#include "MatchTest.h"

#include "core/injection/InjectionMapper.h"
#include "core/logger/NLog.h"
#include "engine/frame/NEngineProxy.h"
#include "engine/startup/AppInitializer.h"
#include "platform/input/TouchScript.h"
#include "settings/fonts/AtlasSettings.h"
#include "settings/fonts/FontSettings.h"
#include "settings/gui/GuiSettingsZU.h"
#include "settings/localization/LocalizationSettings.h"
#include "settings/localization/NLocalizationZU.h"
#include "ui/screen/PanelDepths.h"
#include "ui/screen/TopLayersManager.h"

using namespace Kavrin::Util;

DESCRIBE(AppInitializerExecutor) {
    type.Method<&AppInitializerExecutor::InitializeNonMainThreadStuff>("InitializeNonMainThreadStuff")
        .Method<&AppInitializerExecutor::InitializeMainThreadStuff>("InitializeMainThreadStuff");
}

// What the display over the pitch is drawn with.
void AppInitializerExecutor::InitializeNonMainThreadStuff() {
    using InjectionMapping::InjectionMapper;
    InjectionMapper::RegisterInstantiator<GuiSettings>([] { return MakePtr<GuiSettingsZU>(); });
    InjectionMapper::RegisterInstantiator<NLocalization>([] { return MakePtr<NLocalizationZU>(); });
    InjectionMapper::RegisterInstantiator<Localization::LocalizationSettings>(
        [] { return MakePtr<Localization::LocalizationSettingsZU>(); });
    InjectionMapper::RegisterInstantiator<AtlasSettings>([] { return MakePtr<AtlasSettingsTX>(); });
    InjectionMapper::RegisterInstantiator<FontSettings>([] { return MakePtr<FontSettingsZU>(); });
    InjectionMapper::RegisterInstantiator<PanelDepths>([] { return MakePtr<PanelDepthsZu>(); });
    InjectionMapper::RegisterInstantiator<TopLayersManager>([] { return MakePtr<TopLayersManagerZU>(); });
    InjectionMapper::MarkAsInitialized();
}

void AppInitializerExecutor::InitializeMainThreadStuff() {
    NLog::Initialize();
    EngineLib::NEngineProxy::Initialize();
}

MatchTest::MatchTest() { AppInitialization::AppInitializer::Start(); }

// Ticks input and ball in the order of a match's controller, and takes the place of its rules.
class ShotDriver final : public Component {
public:
    void Follow(ShotTest& shots) {
        test = &shots;
        BallController& ball = *test->ball;
        test->input->OnInputReadyForKick += Bind(this, [this](InputController::InputData& data) {
            test->ball->CalculateKickParameters(data, test->shotPower);
        });
        test->input->OnInputReadyForCurve += Bind(this, [this](InputController::InputData& data) {
            test->ball->CalculateCurveParameters(data, test->curvePower);
        });
        ball.OnGoalScored += Bind(this, [this](Vector3 place) { Decide(ScenarioOutcomes::Goal, diary.goal, place); });
        ball.OnOutOfBounds +=
            Bind(this, [this](Vector3 place) { Decide(ScenarioOutcomes::BallOutOfBounds, diary.out, place); });
        ball.OnPostHit += Bind(this, [this] { ++diary.postHits; });
        ball.OnWallHit += Bind(this, [this] { ++diary.wallHits; });
        ball.OnHitGoalkeeper += Bind(this, [this] { ++diary.goalkeeperHits; });
    }

    ShotDiary diary;
    ScenarioOutcomes outcome = ScenarioOutcomes::NotDecided;

protected:
    void HandleUpdate() override {
        test->input->TickUpdate(test->ball->IsBallInAir(), true);
        test->ball->TickUpdate(outcome, BallType::Default);
        if (test->ball->IsBallInAir())
            diary.path.push_back(test->ball->GetTransform().Position());
    }

private:
    void Decide(ScenarioOutcomes value, std::optional<Vector3>& place, const Vector3& where) {
        if (outcome != ScenarioOutcomes::NotDecided)
            return;
        outcome = value;
        place = where;
    }

    ShotTest* test = nullptr;

    REFLECTED(ShotDriver);
};

DESCRIBE(ShotDriver) { type.Base<Component>(); }

ShotTest::ShotTest() {
    AddCollider<BoxCollider>("Ground", {0, -0.5f, 0})->SetSize({200, 1, 200});
    for (const float side : {-3.76f, 3.76f}) {
        const Ref<CapsuleCollider> post = AddCollider<CapsuleCollider>("Post", {side, 1.25f, 0});
        post->SetRadius(0.06f);
        post->SetHeight(2.62f);
        post->GetSceneObject().SetTag("Post");
    }
    const Ref<CapsuleCollider> bar = AddCollider<CapsuleCollider>("Bar", {0, 2.5f, 0});
    bar->SetRadius(0.06f);
    bar->SetHeight(7.64f);
    bar->SetAxis(CapsuleAxis::X);
    bar->GetSceneObject().SetTag("Post");

    ball = Clone(*AssetStore::Get().Load<SceneObject>("match/ball"))->GetComponentInChildren<BallController>();
    ball->TickStart(BallType::Default, 0);
    input = SceneObject::Create("Input")->AddComponent<InputController>();
    driver = SceneObject::Create("Driver")->AddComponent<ShotDriver>();
    driver->Follow(*this);
    Step(2);
}

ShotDiary ShotTest::Shoot(const Vector3& spot, std::string_view touches, double seconds) {
    ball->OnScenarioFinished();
    ball->Reset();
    ball->OnScenarioStarted(spot);
    driver->diary = {};
    driver->outcome = ScenarioOutcomes::NotDecided;

    TouchScript script(touches);
    for (int frame = 0; frame < int(seconds * 60); ++frame) {
        script.Feed(frame / 60.0);
        Step();
    }
    return driver->diary;
}
