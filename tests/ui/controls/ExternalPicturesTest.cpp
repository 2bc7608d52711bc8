/*
 * Loads pictures from a local server into images and sprites, and shows and hides spinners. The
 * picture tests have Serve publish an avatar, hand its address to a component and let WaitFor run
 * until the picture is shown. The number of requests the server has seen then tells whether a
 * picture was fetched again or came from what was already there.
 */
#include "../InterfaceTest.h"

#include "platform/device/Folders.h"
#include "server/LocalServer.h"
#include "ui/addons/PanelAddon.h"
#include "ui/controls/NExternalImage.h"
#include "ui/controls/NExternalSprite.h"
#include "ui/controls/SpinnerTX.h"
#include "ui/layout/NAbsoluteLayout.h"
#include "ui/render/atlas/DynamicAtlasManager.h"
#include "ui/render/atlas/GridAtlas.h"
#include "ui/render/core/UIDrawCall.h"
#include "ui/render/images/UISprite.h"
#include "ui/render/images/UITexture.h"
#include "ui/render/text/UILabel.h"

#include <fstream>

// Components that show what a server has.
class ExternalPictures : ScratchFolders, public InterfaceTest {
protected:
    ExternalPictures() : InterfaceTest(Screen::Options{.width = 400, .height = 711, .headless = true}) {}

    std::string Serve(int avatar) {
        // The number gets at least two digits, so 1 gives avatar-01.png. Up to eight digits fit
        // into the 20 characters with the closing zero.
        char name[20];
        std::snprintf(name, sizeof name, "avatar-%02d.png", avatar);
        std::ifstream file(std::string("assets/Torvane/Avatars/TX_") + name, std::ios::binary);
        const std::string bytes{std::istreambuf_iterator<char>(file), {}};
        const std::string path = std::string("/") + name;
        // The bytes are copied into the handler, which is called after this function has returned.
        server.Replace(path, [bytes](const LocalServer::Request&) { return LocalServer::Answer{.body = bytes}; });
        return server.Url(path);
    }
    template <class T>
    void WaitFor(const Ref<T>& picture) {
        EXPECT_TRUE(host.StepUntil([&] { return picture->ImageShown(); }, 300)); // the game's time runs ahead of a busy server
    }

    LocalServer server;
    Ref<NRoot> root = MakeRoot();
};

TEST_F(ExternalPictures, NeverShowAnothersFace) {
    const Ref<NExternalImage> image = Add<NExternalImage>(root, "Face");
    // With this on, the failed load below still ends in ImageShown, with the placeholder in place,
    // and that is what WaitFor waits for.
    image->ForceEmptyTextureOnFail = true;
    const Ref<Texture> placeholder = MakeObject<Texture>(Image(4, 4));
    image->GetTexture()->SetMainTexture(placeholder);
    int changes = 0;
    image->Subscribe(NExternalImage::ImageShownChanged, Bind(this, [&changes] { ++changes; }));

    image->SetImageUrl(Serve(1));
    EXPECT_TRUE(image->IsSpinnerShown());
    EXPECT_EQ(image->GetTexture()->MainTexture(), placeholder);
    WaitFor(image);
    EXPECT_FALSE(image->IsSpinnerShown());
    EXPECT_EQ(image->GetTexture()->MainTexture()->Width(), 240);
    EXPECT_EQ(changes, 1);

    image->SetImageUrl(server.Url("/missing.png"));
    // Checked before any frame runs: the old face must go as soon as the address changes, not when
    // the answer comes.
    EXPECT_EQ(image->GetTexture()->MainTexture(), placeholder);
    WaitFor(image);
    EXPECT_FALSE(image->IsSpinnerShown());
    EXPECT_EQ(image->GetTexture()->MainTexture(), placeholder);

    image->SetImageUrl("");
    EXPECT_FALSE(image->IsSpinnerShown());
    EXPECT_EQ(image->GetTexture()->MainTexture(), placeholder);
}

TEST_F(ExternalPictures, CopiesLoadTheirOwn) {
    const Ref<NExternalImage> image = Add<NExternalImage>(root, "Face");
    image->SetImageUrl(Serve(2));
    WaitFor(image);
    const Ref<NExternalImage> copy = GuiUtil::InstantiateNComponent(Ref<NGroup>(root), image);
    WaitFor(copy);
    image->SetImageUrl("");
    Step(3);
    EXPECT_EQ(copy->GetTexture()->MainTexture()->Width(), 240);
    // One request for two images: the copy shows the picture without asking the server again.
    EXPECT_EQ(server.Requests().size(), 1u);
}

TEST_F(ExternalPictures, ShareAnAtlas) {
    const Ptr<GridAtlas> atlas = MakePtr<GridAtlas>("faces", Vector2{1024, 1024}, Vector2{240, 240}, 4);
    DynamicAtlasManager::Instance().Register(atlas);
    std::vector<Ref<NExternalSprite>> faces;
    for (int i = 1; i <= 3; ++i) {
        faces.push_back(Add<NExternalSprite>(root, "Face", float(i) * 100));
        faces.back()->SetDynamicAtlasName("faces");
        faces.back()->SetReleaseOnVisibilityChange(true);
        faces.back()->SetSpriteUrl(Serve(i));
    }
    for (const Ref<NExternalSprite>& face : faces)
        WaitFor(face);
    Step(2);
    // One draw call is enough for three faces, because they all take their pixels from the atlas
    // texture.
    EXPECT_EQ(root->GetPanelAddon()->DrawCallCount(), 1);
    EXPECT_EQ(atlas->UsedSpriteCount(), 3);

    // Hiding gives the cell back, from 3 used to 2, as SetReleaseOnVisibilityChange asks. Shown
    // again, the sprite has its picture without a frame in between.
    faces[0]->SetVisible(false);
    EXPECT_EQ(atlas->UsedSpriteCount(), 2);
    faces[0]->SetVisible(true);
    EXPECT_TRUE(faces[0]->ImageShown());

    // The texture's contents are gone, so after one frame a face counts as not shown and has to
    // load anew. The total of three requests shows that this happens without the server.
    atlas->AtlasTexture()->Release();
    Step();
    EXPECT_FALSE(faces[1]->ImageShown());
    for (const Ref<NExternalSprite>& face : faces)
        WaitFor(face);
    EXPECT_EQ(atlas->UsedSpriteCount(), 3);
    EXPECT_EQ(server.Requests().size(), 3u);
}

TEST_F(ExternalPictures, SpinnersLieAboveTheWordsInTheirMiddle) {
    const Ref<NGroup> group = Add<NGroup>(root, "Group", 40, 80, 300, 200);
    group->SetLayout<NAbsoluteLayout>();
    const Ref<UILabel> words = Add(group, "Words", 0, 0, 300, 200)->SetWidget<UILabel>();
    for (const SpinnerType type : {SpinnerType::Light, SpinnerType::Dark}) {
        const Ref<NSpinnerHolder> holder = SpinnerTXExtensions::AddInPlaceSpinner(group, type);
        holder->ShowSpinner();
        Step(2);
        const Ref<UISprite> ball = holder->GetSceneObject().GetComponentInChildren<UISprite>();
        // The words fill the whole group, so the ball needs the higher sorting order to be drawn
        // over them.
        EXPECT_GT(ball->DrawCall()->GetRenderer()->SortingOrder(), words->DrawCall()->GetRenderer()->SortingOrder());
        const Vector2 middle = ball->MyComponent()->ScreenRectangle().Center();
        EXPECT_LT(Distance(middle, group->ScreenRectangle().Center()), 1) << middle.x << " " << middle.y;
        EXPECT_EQ(log.Count(LogLevel::Error), 0);
        holder->HideSpinner();
    }
}

TEST_F(ExternalPictures, SpinnersFade) {
    const Ref<NSpinnerHolder> holder = NSpinnerHolder::AddSpinner(root);
    ASSERT_TRUE(holder);
    EXPECT_FALSE(NSpinnerHolder::AddSpinner(nullptr));
    // 0.3 s is 18 frames at 60 a second: 12 steps after a change the fade is still under way,
    // after 24 or 30 it is over.
    holder->SetFadeAnimationDuration(0.3f);
    holder->ShowSpinner();
    // A second call while it is shown adds no second spinner.
    holder->ShowSpinner();
    EXPECT_EQ(holder->GetTransform().ChildCount(), 1);
    Step(30);
    const Ref<UISprite> sprite = holder->GetSceneObject().GetComponentInChildren<UISprite>();
    EXPECT_EQ(sprite->Alpha(), 1);
    const std::string first = sprite->SpriteName();
    Step(12);
    EXPECT_NE(sprite->SpriteName(), first);

    holder->HideSpinner();
    Step(12);
    // Showing it during the fade-out must cancel that, or the hiding would finish within the next
    // 30 frames.
    holder->ShowSpinner(); // needed again
    Step(30);
    ASSERT_TRUE(holder->IsSpinnerShown());
    EXPECT_EQ(sprite->Alpha(), 1);

    holder->HideSpinner();
    Step(12);
    EXPECT_TRUE(holder->IsSpinnerShown());
    Step(12);
    EXPECT_FALSE(holder->IsSpinnerShown());
}
