#include "../InterfaceTest.h"

#include "ui/addons/AlphaStateAddon.h"
#include "ui/addons/CustomVisibilityStateAddon.h"
#include "ui/addons/PositionStateAddon.h"
#include "ui/addons/ScaleStateAddon.h"
#include "ui/addons/SizeStateAddon.h"
#include "ui/addons/SpriteNameStateAddon.h"
#include "ui/addons/StateSyncAddon.h"
#include "ui/addons/WidgetColorStateAddon.h"

namespace {

using State = NComponent::UIState;

class StateAddons : public InterfaceTest {
protected:
    template <class T>
    Ref<T> Put(const Ref<NComponent>& component) {
        const Ref<T> addon = component->GetSceneObject().AddComponent<T>();
        Step();
        return addon;
    }

    Ref<NRoot> root = MakeRoot();
    Ref<NGroup> button = Add<NGroup>(root, "Button", 100, 200, 200, 100);
};

TEST_F(StateAddons, FadeDisabledButtons) {
    button->SetEnabled(false);
    const Ref<AlphaStateAddon> addon = Put<AlphaStateAddon>(button);
    EXPECT_FLOAT_EQ(button->Alpha(), 0.4f);
    addon->SetDisabledAlpha(0.3f);
    EXPECT_FLOAT_EQ(button->Alpha(), 0.3f);
    addon->SetDownAlpha(0.7f);
    EXPECT_FLOAT_EQ(button->Alpha(), 0.3f);

    // Animated, a change on the way goes on from where it is.
    addon->SetAnimated(true);
    addon->SetAnimationDuration(1);
    button->SetEnabled(true);
    Step(5, 0.1);
    const float half = button->Alpha();
    EXPECT_NEAR(half, 0.65f, 0.1f);
    button->SetCurrentUIState(State::Dragged); // which changes nothing
    button->SetEnabled(false);
    EXPECT_FLOAT_EQ(button->Alpha(), half);
    Step(12, 0.1);
    EXPECT_FLOAT_EQ(button->Alpha(), 0.3f);

    EXPECT_THROW(addon->SetTarget(button), Exception);
}

TEST_F(StateAddons, ActAsTheyAreTold) {
    const Ref<AlphaStateAddon> addon = Put<AlphaStateAddon>(button);
    addon->SetDownAlpha(0.5f);
    addon->ActLikeInState(State::Down);
    button->SetCurrentUIState(State::Over);
    EXPECT_FLOAT_EQ(button->Alpha(), 0.5f);
    addon->DontAct();
    EXPECT_FLOAT_EQ(button->Alpha(), 1);
}

TEST_F(StateAddons, SinkPressedButtonsOnEveryScreen) {
    Dimension::ScaledPixelScale = 2; // where units mix up
    const Ref<PositionStateAddon> addon = Put<PositionStateAddon>(button);
    addon->SetDownOffset({0, 4});
    for (int i = 0; i < 3; ++i) {
        button->SetCurrentUIState(State::Down);
        EXPECT_FLOAT_EQ(button->Y(), 204);
        button->SetCurrentUIState(State::Normal);
        EXPECT_FLOAT_EQ(button->Y(), 200);
    }
    button->SetCurrentUIState(State::Down);
    button->SetY(100);
    button->SetCurrentUIState(State::Normal);
    EXPECT_FLOAT_EQ(button->Y(), 96);
    Dimension::ScaledPixelScale = 1;
}

TEST_F(StateAddons, ShrinkPressedButtonsAroundTheirCentre) {
    const Ref<UISprite> face = Add(button, "Face")->SetWidget<UISprite>();
    Put<CustomScaleAndGrayoutAddon>(button);
    button->SetCurrentUIState(State::Down);
    EXPECT_FLOAT_EQ(button->GetTransform().LocalScale().x, 0.96f);
    EXPECT_NEAR(button->X(), 104, 1e-3f);
    EXPECT_NEAR(button->Y(), 202, 1e-3f);
    button->SetCurrentUIState(State::Normal);
    EXPECT_FLOAT_EQ(button->X(), 100);
    EXPECT_FLOAT_EQ(face->GrayOut(), 0);
    button->SetEnabled(false);
    EXPECT_FLOAT_EQ(face->GrayOut(), 1);
}

TEST_F(StateAddons, ReturnToWhereALayoutHasPutTheButtonMeanwhile) {
    const Ref<CustomScaleStateAddon> addon = Put<CustomScaleStateAddon>(button);
    addon->SetAnimated(true);
    button->SetCurrentUIState(State::Down);
    Step(2, 0.05);
    button->MoveTo(300, 400);
    Step(5, 0.1);
    EXPECT_NEAR(button->X(), 304, 1e-3f);
    button->SetCurrentUIState(State::Normal);
    Step(5, 0.1);
    EXPECT_NEAR(button->X(), 300, 1e-3f);
    EXPECT_NEAR(button->Y(), 400, 1e-3f);
}

TEST_F(StateAddons, GiveTheStateASize) {
    const Ref<SizeStateAddon> addon = Put<SizeStateAddon>(button);
    EXPECT_FLOAT_EQ(button->Width(), 50);
    button->SetCurrentUIState(State::Down);
    EXPECT_FLOAT_EQ(button->Width(), 40);
    addon->SetDownSize({30, 20});
    EXPECT_FLOAT_EQ(button->Height(), 20);
}

TEST_F(StateAddons, ShowAnotherSprite) {
    const Ref<UISprite> sprite = button->SetWidget<UISprite>();
    sprite->SetSpriteName("calm");
    const Ref<SpriteNameStateAddon> addon = Put<SpriteNameStateAddon>(button);
    for (const State state : {State::Over, State::Down, State::Disabled, State::Dragged}) {
        button->SetCurrentUIState(state);
        EXPECT_EQ(sprite->SpriteName(), "calm");
    }
    addon->SetDownSpriteName("pressed");
    button->SetCurrentUIState(State::Down);
    EXPECT_EQ(sprite->SpriteName(), "pressed");
}

TEST_F(StateAddons, ColourAWidgetWithoutItsAlpha) {
    const Ref<UISprite> sprite = button->SetWidget<UISprite>();
    button->SetAlpha(0.5f);
    Put<SpriteColorStateAddon>(button);
    button->SetCurrentUIState(State::Down);
    EXPECT_EQ(sprite->GetColor(), Color(1, 0, 0, 0.5f));
}

TEST_F(StateAddons, MoveOthersAlong) {
    const Ref<NComponent> glow = Add(root, "Glow");
    const Ref<NGroup> follower = Add<NGroup>(root, "Follower");
    const Ref<StateSyncAddon> sync = Put<StateSyncAddon>(button);
    sync->SetComponentsToSync({nullptr, follower});
    const Ref<StateSyncAddon> back = Put<StateSyncAddon>(follower);
    back->SetComponentsToSync({button});
    const Ref<CustomVisibilityStateAddon> shows = Put<CustomVisibilityStateAddon>(follower);
    shows->SetTarget(glow);
    shows->SetNormalStateVisibility(false);
    EXPECT_FALSE(glow->Visible());
    button->SetCurrentUIState(State::Down);
    EXPECT_EQ(follower->CurrentUIState(), State::Down);
    EXPECT_TRUE(glow->Visible());
}

} // namespace
