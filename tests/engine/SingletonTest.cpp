#include "EngineTest.h"

#include "engine/singletons/GenericSingletonEventDispatcher.h"
#include "engine/singletons/NSettings.h"
#include "engine/singletons/SingletonDataAsset.h"
#include "platform/scene/SceneManager.h"

using namespace Kavrin::Util::Singleton;
using Kavrin::Util::EventManagement::EventManager;
using Kavrin::Util::InjectionMapping::InjectionMapper;
using Kavrin::Util::Settings::NSettings;
using testing::ElementsAre;

class Radio : public GenericBehaviourSingleton<Radio> {
public:
    inline static int setUps = 0;

protected:
    void Init() override { ++setUps; }

    REFLECTED(Radio);
};

DESCRIBE(Radio) {
    type.Base<GenericBehaviourSingletonBase>();
}

class LoudRadio final : public Radio {
    REFLECTED(LoudRadio);
};

DESCRIBE(LoudRadio) {
    type.Base<Radio>();
}

class PriceTag final : public SingletonDataAsset<PriceTag> {
public:
    int coins = 0;

    REFLECTED(PriceTag);
};

DESCRIBE(PriceTag) {
    type.Base<DataAsset>().Field("coins", &PriceTag::coins);
}

class MissingTag final : public SingletonDataAsset<MissingTag> {
    REFLECTED(MissingTag);
};

DESCRIBE(MissingTag) {
    type.Base<DataAsset>();
}

namespace {

using Singletons = EngineTest;

struct Prices : NSettings<Prices> {
    int ball = 1;
};

struct Model : GenericSingletonEventDispatcher<Model> {
    inline static const EventType Changed = EventManager::CreateEventType("Changed");
    virtual ~Model() = default;
    virtual int Number() const { return 1; }
};
struct GameModel final : Model {
    int Number() const override { return 2; }
};

TEST_F(Singletons, RegisteredClassesStandIn) {
    InjectionMapper::RegisterInstantiator<Model>([] { return MakePtr<GameModel>(); });
    EXPECT_EQ(Model::Instance().Number(), 2);

    static int calls = 0;
    const auto count = Callback<void()>([] { ++calls; });
    Model::Instance().Subscribe(Model::Changed, count);
    Model::Instance().Dispatch(Model::Changed);
    Model::Instance().ClearEventDispatcher();
    Model::Instance().Dispatch(Model::Changed);
    Model::Instance().Subscribe(Model::Changed, count);
    Model::Instance().Dispatch(Model::Changed);
    EXPECT_EQ(calls, 2);
}

struct Greedy : GenericSingleton<Greedy> {
    Greedy() { Instance(); }
};
struct GreedySettings : NSettings<GreedySettings> {
    GreedySettings() { Instance(); }
};

TEST_F(Singletons, OneThatAsksForItselfWhileItIsMadeFailsByName) {
    const auto fails = [](const char* name) {
        return testing::ThrowsMessage<InvalidOperationException>(testing::HasSubstr(name + std::string(" asks for itself")));
    };
    for (int i = 0; i < 2; ++i)
        EXPECT_THAT([] { Greedy::Instance(); }, fails("Greedy"));
    EXPECT_THAT([] { GreedySettings::Instance(); }, fails("GreedySettings"));
}

TEST_F(Singletons, NewSettingsLeaveTheOldOnesReadable) {
    const Prices& old = Prices::Instance();
    const auto changed = MakePtr<Prices>();
    changed->ball = 7;
    Prices::SetInstance(changed);
    EXPECT_EQ(Prices::Instance().ball, 7);
    EXPECT_EQ(old.ball, 1);
}

TEST_F(Singletons, AComponentStandsOnAnObjectOfItsOwnAndSurvivesScenes) {
    InjectionMapper::RegisterSubstitution<Radio, LoudRadio>();
    EXPECT_FALSE(Radio::PeekInstance());
    const Ref<Radio> radio = &Radio::Instance();
    EXPECT_TRUE(radio.As<LoudRadio>());
    EXPECT_EQ(radio->GetSceneObject().GetComponent<Radio>(), SceneObject::Find("/_Singletons/Radio")->GetComponent<Radio>());

    SceneManager::Load("Next");
    Step();
    EXPECT_EQ(Radio::PeekInstance(), radio);

    // One more, in a scene, goes again.
    const Ref<SceneObject> second = SceneObject::Create("Second");
    second->AddComponent<Radio>();
    Step();
    EXPECT_FALSE(second);
    EXPECT_EQ(&Radio::Instance(), radio.Get());
    EXPECT_EQ(Radio::setUps, 1);

    Destroy(&radio->GetSceneObject());
    Step();
    EXPECT_FALSE(Radio::PeekInstance());
    Radio::Instance();
    Step();
    EXPECT_TRUE(Radio::PeekInstance());
    EXPECT_EQ(Radio::setUps, 2);
}

TEST_F(Singletons, ASceneMayBringTheComponent) {
    const Ref<SceneObject> object = SceneObject::Create("Any name");
    const Ref<Radio> radio = object->AddComponent<Radio>();
    EXPECT_FALSE(Radio::PeekInstance());
    EXPECT_EQ(&Radio::Instance(), radio.Get());
    EXPECT_EQ(SceneObject::Find("/_Singletons/Radio"), object);
    EXPECT_EQ(Radio::setUps, 1);
}

TEST_F(Singletons, DataRecordsAreFoundByTheirClass) {
    EXPECT_EQ(PriceTag::I()->coins, 5);
    EXPECT_FALSE(MissingTag::I());
}

} // namespace
