/*
 * Tests the rectangle packer and the two atlases that copy textures into one larger texture while
 * the game runs. An atlas counts the users of a picture: Acquire adds one, Release takes one away,
 * and a picture without users keeps its place until that is needed. Pictures carry their number
 * and their coordinates as colours, so reading the atlas texture back shows whether growing,
 * packing anew or reusing a place has damaged one. After the texture is lost, the atlas forgets
 * its pictures and the caller has to bring them again.
 */
#include "engine/frame/NEngineEvents.h"
#include "platform/render/Material.h"
#include "platform/render/Screen.h"
#include "platform/scene/Destruction.h"
#include "ui/render/atlas/AbsoluteAtlas.h"
#include "ui/render/atlas/GridAtlas.h"

#include <gtest/gtest.h>

#include <random>

using Heuristic = TexturePacker::FreeRectChoiceHeuristic;

namespace {

TEST(TexturePacker, PlacesWhatFitsBestFirst) {
    TexturePacker packer(64, 74);
    std::vector<Rect> requests{{0, 0, 10, 10}, {0, 0, 64, 64}};
    // The large one fits best, with nothing left over across the width, and goes first. The small
    // one gets the strip of 10 above it. The places still come back in the order of the requests.
    const auto places = packer.Insert(requests, Heuristic::RectBestShortSideFit);
    ASSERT_TRUE(places);
    EXPECT_EQ((*places)[0], (Rect{0, 64, 10, 10}));
    EXPECT_EQ((*places)[1], (Rect{0, 0, 64, 64}));

    packer.Init(64, 64);
    requests = {{0, 0, 32, 64}, {0, 0, 64, 32}};
    // The areas add up to exactly 64 by 64, but once either is placed, the free strip is 32 wide
    // in the wrong direction. Insert takes what it has placed out of the requests.
    EXPECT_FALSE(packer.Insert(requests, Heuristic::RectBestShortSideFit));
    EXPECT_EQ(requests.size(), 1u); // the one that was left over

    packer.Init(64, 64);
    // A height of 0 is the sign that nothing was found: 65 is wider than the packer.
    EXPECT_EQ(packer.Insert(65, 10, Heuristic::RectBestAreaFit).height, 0);
    packer.Insert(32, 32, Heuristic::RectBestAreaFit);
    // Free rectangles are as large as possible and may overlap: both contain the quarter from 32,
    // 32.
    EXPECT_EQ(packer.FreeRectangles(), (std::vector<Rect>{{0, 32, 64, 32}, {32, 0, 32, 64}}));
    EXPECT_EQ(packer.Occupancy(), 0.25f);
}

TEST(TexturePacker, NeverPlacesOneOverAnother) {
    for (int method = 0; method < 5; ++method) {
        std::mt19937 random(7);
        TexturePacker packer(256, 256, method % 2 == 1);
        // Sides run from 1 to 40, about 420 pixels on average, so 200 of them ask for more than
        // the 65536 there are. The packer has to fill up and turn some away. The seed gives each
        // heuristic the same sizes.
        for (int i = 0; i < 200; ++i)
            packer.Insert(int(random() % 40) + 1, int(random() % 40) + 1, Heuristic(method));
        const std::vector<Rect>& used = packer.UsedRectangles();
        EXPECT_GT(packer.Occupancy(), 0.7f) << method;
        for (std::size_t i = 0; i < used.size(); ++i) {
            EXPECT_TRUE(used[i].x >= 0 && used[i].XMax() <= 256 && used[i].y >= 0 && used[i].YMax() <= 256);
            for (std::size_t j = 0; j < i; ++j)
                EXPECT_FALSE(used[i].Overlaps(used[j])) << method;
        }
    }
}

class DynamicAtlases : public testing::Test {
protected:
    DynamicAtlases() { Screen::Open({.width = 64, .height = 64, .headless = true}); }

    // Four colours, which tell when it lies upside down or mirrored.
    static Ref<Texture> Picture(int number, int width = 30, int height = 20) {
        // Red is the number, green grows with x and blue with y. Beyond 255 they start again, and
        // ExpectWhole wraps in the same way.
        Image image(width, height);
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x)
                image.At(x, y) = {std::uint8_t(number), std::uint8_t(x * 7), std::uint8_t(y * 11), 255};
        const Ref<Texture> texture = MakeObject<Texture>(image, TextureOptions{.filter = TextureFilter::Bilinear});
        texture->SetName("picture " + std::to_string(number));
        return texture;
    }

    // Also reads one pixel beyond each edge, where the colour of the edge has to go on: with
    // bilinear filtering, a neighbour would otherwise bleed in.
    static void ExpectWhole(DynamicAtlas& atlas, int number) {
        const Ptr<UISpriteData> sprite = atlas.GetUIAtlas()->GetSprite("picture " + std::to_string(number));
        ASSERT_TRUE(sprite) << number;
        const Image drawn = atlas.AtlasTexture()->ReadPixels();
        const auto expect = [&](int x, int y) { // from the picture's lower left corner
            // The sprite's y counts from the top and the rows of the image from the bottom. With a
            // height of 128, y 1 and 62 rows, the lowest row is 128 - 1 - 62 = 65.
            const Color32 pixel = drawn.At(sprite->x + x, drawn.height - sprite->y - sprite->height + y);
            const int edgeX = std::clamp(x, 0, sprite->width - 1);
            const int edgeY = std::clamp(y, 0, sprite->height - 1);
            EXPECT_EQ(pixel, (Color32{std::uint8_t(number), std::uint8_t(edgeX * 7), std::uint8_t(edgeY * 11), 255}))
                << number << " at " << x << ", " << y;
        };
        for (const int x : {-1, 0, sprite->width / 2, sprite->width - 1, sprite->width})
            for (const int y : {-1, 0, sprite->height / 3, sprite->height - 1, sprite->height})
                expect(x, y);
    }
};

TEST_F(DynamicAtlases, GridAtlasKeepsPicturesWholeWhileItGrowsAndAfterALoss) {
    GridAtlas atlas("avatars", {256, 256}, {30, 20}, 4);
    EXPECT_FALSE(atlas.AcquireByName("picture 1"));
    EXPECT_TRUE(atlas.IsEmpty());
    int changes = 0;
    atlas.Subscribe(DynamicAtlas::TextureChanged, Bind(&atlas, [&changes] { ++changes; }));

    // Kept by the test, since they are needed again after the loss.
    std::vector<Ref<Texture>> pictures;
    for (int i = 0; i < 20; ++i) {
        pictures.push_back(Picture(i));
        ASSERT_TRUE(atlas.Acquire(pictures.back()));
    }
    EXPECT_GT(changes, 1);
    // Checked after the last growth, so the early pictures have been through every change of the
    // texture.
    for (int i = 0; i < 20; ++i)
        ExpectWhole(atlas, i);

    atlas.AtlasTexture()->Release();
    int losses = 0;
    atlas.Subscribe(DynamicAtlas::TextureLost, Bind(&atlas, [&losses] { ++losses; }));
    using namespace Kavrin::Util;
    // No frame loop runs here, so the update in which the atlas notices the loss is sent by hand.
    dynamic_cast<BaseLib::NOrderedDelegate<>&>(EngineLib::NEngineEvents::Update()).Dispatch();
    EXPECT_EQ(losses, 1);
    EXPECT_EQ(atlas.UsedSpriteCount(), 0);
    for (int i = 0; i < 20; ++i) {
        EXPECT_FALSE(atlas.AcquireByName("picture " + std::to_string(i)));
        EXPECT_TRUE(atlas.Acquire(pictures[std::size_t(i)]));
    }
    for (int i = 0; i < 20; ++i)
        ExpectWhole(atlas, i);
}

TEST_F(DynamicAtlases, GridAtlasReusesPlacesThatNobodyNeeds) {
    GridAtlas atlas("avatars", {64, 64}, {30, 20}, 4);
    // With its rim a picture takes 32 by 22, so 64 by 64 holds two by two and is now full.
    for (int i = 0; i < 4; ++i)
        ASSERT_TRUE(atlas.Acquire(Picture(i)));
    atlas.Release({"picture 1", "picture 1", "picture 2"});
    // The second release of picture 1 finds no user left and takes nothing from the others: 0 and
    // 3 remain in use.
    EXPECT_EQ(atlas.UsedSpriteCount(), 2);
    ASSERT_TRUE(atlas.Acquire(Picture(5)));
    // Picture 1 was released first and gives up its place. Picture 2 has no user either, but is
    // still there to be acquired by name.
    EXPECT_FALSE(atlas.ContainsTexture("picture 1"));
    for (const int number : {0, 2, 3, 5})
        ExpectWhole(atlas, number);
    EXPECT_TRUE(atlas.AcquireByName("picture 2"));

    DynamicAtlas::Textures twice{Picture(6), Picture(6)};
    EXPECT_FALSE(atlas.Acquire(twice)); // full
    atlas.Release("picture 0");
    // Two pictures of the same name share one place and count as two users, so one release still
    // leaves picture 6 in use.
    EXPECT_TRUE(atlas.Acquire(twice));
    atlas.Release("picture 6");
    EXPECT_EQ(atlas.UsedSpriteCount(), 4);
}

TEST_F(DynamicAtlases, AbsoluteAtlasPacksAnewOnlyWhenItWorks) {
    AbsoluteAtlas atlas("offers", {128, 128});
    ASSERT_TRUE(atlas.Acquire(Picture(0, 62, 62)));
    EXPECT_EQ(atlas.GetUIAtlas()->GetSprite("picture 0")->GetRect(), (Rect{1, 1, 62, 62}));
    ASSERT_TRUE(atlas.Acquire(Picture(1, 30, 10)));
    ASSERT_TRUE(atlas.Acquire(Picture(2, 36, 50)));
    for (int i = 0; i < 3; ++i)
        ExpectWhole(atlas, i);

    atlas.Release("picture 1");
    // With rims, 102 × 102 + 64 × 64 + 38 × 52 = 16476 pixels, more than the 16384 of the atlas,
    // even without the released picture 1. The attempt has to leave everything as it was, picture
    // 1 included.
    EXPECT_FALSE(atlas.Acquire(Picture(3, 100, 100)));
    EXPECT_TRUE(atlas.AcquireByName("picture 1"));
    atlas.Release("picture 0");
    // Needs the full width, 128 by 62 with its rim. The released picture 0 is dropped for it,
    // while 1 and 2 are in use and have to come through whole.
    ASSERT_TRUE(atlas.Acquire(Picture(4, 126, 60)));
    EXPECT_FALSE(atlas.ContainsTexture("picture 0"));
    for (const int number : {1, 2, 4})
        ExpectWhole(atlas, number);
}

} // namespace
