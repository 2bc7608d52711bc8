#include "../InterfaceTest.h"

#include "platform/assets/AssetStore.h"
#include "ui/addons/NComponentControlTrack.h"

namespace {

// Half of the first clip's curves are set; the timeline lasts a second.
TEST_F(InterfaceTest, ATimelineMovesAComponentAndPutsItBack) {
    AddAssets("tests/ui/addons/files");
    const Ref<SceneObject> page = Clone(*AssetStore::Get().Load<SceneObject>("intro"));
    const Ref<NComponent> box = page->GetTransform().Find("Box")->GetComponent<NComponent>();
    const Ref<Timeline> timeline = page->GetTransform().Find("Intro")->GetComponent<Timeline>();
    Step();
    const Vector2 start = box->Position();
    timeline->Play();
    Step(30);
    EXPECT_NEAR(box->Alpha(), 0.5f, 0.05f);
    EXPECT_NEAR(box->GetTransform().LocalScale().y, 2, 0.01f);
    // Scaled about its centre, and 25 to the right.
    EXPECT_NEAR(box->X() - start.x, 25 - box->Width() / 2, 2);
    Step(40);
    EXPECT_FALSE(timeline->IsPlaying());
    EXPECT_NEAR(box->Alpha(), 1, 1e-5f);
    EXPECT_EQ(box->GetTransform().LocalScale(), Vector3::One);
    EXPECT_NEAR(box->X(), start.x, 0.01f);
}

} // namespace
