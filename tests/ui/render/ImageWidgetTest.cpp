/*
 * Fills the geometry of an image widget and compares its corners and texture coordinates for
 * simple, sliced, tiled, filled, mirrored and masked pictures. TestImage supplies texture,
 * material, sprite and scale from plain fields, so a test can change them between two fills. The
 * widget does not see such a change, so the tests follow it with a setter or MarkAsChanged before
 * they fill again. Breaks reduces the geometry to the places where quads begin and end along one
 * axis, which is what most expectations are about.
 */
#include "platform/render/Material.h"
#include "platform/scene/SceneObject.h"
#include "ui/components/NComponent.h"
#include "ui/render/atlas/UISpriteData.h"
#include "ui/render/images/UIImageWidget.h"

#include <gmock/gmock.h>

#include <set>

using ImageType = UIImageWidget::Type;
using Strategy = UIImageWidget::FillStrategyIfTooSmall;

// One pixel of the picture is one of the screen.
class TestImage final : public UIImageWidget {
public:
    TestImage() : sprite(MakePtr<UISpriteData>()) {
        sprite->SetRect(0, 0, 30, 30);
        texture = MakeObject<Texture>(Image(30, 30));
    }

    Ref<Texture> MainTexture() const override { return texture; }
    Ref<Material> GetMaterial() const override { return material; }
    float ResolutionScale() const override { return scale; }
    Ptr<UISpriteData> GetSpriteData() override { return sprite; }

    // Returns the widget's own geometry, not a copy: the next Fill changes what an earlier
    // reference shows.
    const UIGeometry& Fill() {
        SetIsVisible(true);
        UpdateGeometry(Matrix4x4::Identity, false);
        return *Geometry;
    }
    // All different places of corners along an axis, and of texture coordinates.
    std::vector<float> Breaks(int axis) {
        std::set<float> places;
        const UIGeometry& geometry = Fill();
        // Rounded to hundredths, so that corners which differ by a rounding error count as one
        // place. The set also sorts them.
        for (int i = 0; i < geometry.verts.size; ++i)
            places.insert(std::round(geometry.verts[i][axis] * 100) / 100);
        return {places.begin(), places.end()};
    }

    Ref<Texture> texture;
    Ref<Material> material;
    Ptr<UISpriteData> sprite;
    float scale = 1;

    REFLECTED(TestImage);
};
DESCRIBE(TestImage) { type.Base<UIImageWidget>(); }

class ImageWidgetTest : public testing::Test {
protected:
    // Widget and scene object are new for each test, at 100 by 50 with a sprite of 30 by 30.
    ImageWidgetTest() : image(*SceneObject::Create("Image")->AddComponent<TestImage>()) { SetSize(100, 50); }

    void SetSize(float width, float height) {
        image.SetWidth(width);
        image.SetHeight(height);
    }
    // Fills anew on each call, so it reflects the settings of the moment.
    float Uv(int corner, int axis) { return image.Fill().uvs[corner][axis]; }

    TestImage& image;
};

TEST_F(ImageWidgetTest, ASimpleImageFillsItsWidget) {
    const UIGeometry& geometry = image.Fill();
    ASSERT_EQ(geometry.verts.size, 4);
    // The origin is the upper left corner and y goes down into the negative. A quad starts at the
    // lower left and runs clockwise, an order on which the indices in the other tests rely.
    const std::array<Vector3, 4> corners{{{0, -50, 0}, {0, 0, 0}, {100, 0, 0}, {100, -50, 0}}};
    for (int i = 0; i < 4; ++i)
        EXPECT_EQ(geometry.verts[i], corners[std::size_t(i)]) << i;
    EXPECT_EQ(geometry.uvs[0], (Vector2{0, 0}));
    EXPECT_EQ(geometry.uvs[2], (Vector2{1, 1}));
    image.SetFlipHorizontal(true);
    EXPECT_EQ(Uv(0, 0), 1);

    // A rim that was cut off stays free; what reaches beyond is drawn outside.
    image.SetFlipHorizontal(false);
    image.sprite->trimmedLeft = 10;
    image.sprite->trimmedRight = 10;
    // The untrimmed picture was 10 + 30 + 10 = 50 wide, so at a width of 100 each rim takes 20.
    EXPECT_THAT(image.Breaks(0), testing::ElementsAre(20, 80));
    image.sprite->trimmedLeft = image.sprite->trimmedRight = 0;
    image.sprite->expandToLeft = 5;
    image.SetWidth(25);
    // Of the 30 pixels, 5 belong outside, so the remaining 25 fill the width and the picture
    // starts at -5.
    EXPECT_THAT(image.Breaks(0), testing::ElementsAre(-5, 25));
    image.SetExpandSprite(false);
    // Without expanding, all 30 pixels are squeezed into the 25.
    EXPECT_THAT(image.Breaks(0), testing::ElementsAre(0, 25));

    image.texture = nullptr;
    image.MarkAsChanged(true);
    EXPECT_FALSE(image.Fill().HasVertices());
}

TEST_F(ImageWidgetTest, ProportionsAreKeptAroundThePivot) {
    using Constraint = UIImageWidget::AspectRatioConstraints;
    image.sprite->SetRect(0, 0, 200, 100);
    SetSize(100, 100);
    struct Case {
        Constraint constraint;
        Pivot pivot;
        std::vector<float> x;
        std::vector<float> y;
    };
    // The picture is twice as wide as the square widget. To fit, it becomes 100 by 50 and the
    // pivot shares out the free height. To fill, it becomes 200 by 100 and the pivot decides on
    // which side it hangs over.
    for (const Case& c : {Case{Constraint::AspectFit, Pivot::Center, {0, 100}, {-75, -25}},
                          Case{Constraint::AspectFit, Pivot::Top, {0, 100}, {-50, 0}},
                          Case{Constraint::AspectFill, Pivot::Center, {-50, 150}, {-100, 0}},
                          Case{Constraint::AspectFill, Pivot::Right, {-100, 100}, {-100, 0}},
                          Case{Constraint::KeepImageSize, Pivot::TopLeft, {0, 200}, {-100, 0}}}) {
        image.SetAspectRatioConstraint(c.constraint);
        image.SetPivot(c.pivot);
        EXPECT_EQ(image.Breaks(0), c.x);
        EXPECT_EQ(image.Breaks(1), c.y);
    }
}

TEST_F(ImageWidgetTest, CornersOfASlicedImageKeepTheirSize) {
    image.SetSpriteType(ImageType::Sliced);
    EXPECT_EQ(image.Fill().verts.size, 4); // Without borders it is a simple one.
    image.sprite->SetBorder(10, 10, 10, 10);
    image.MarkAsChanged(true);
    EXPECT_THAT(image.Breaks(0), testing::ElementsAre(0, 10, 90, 100));
    EXPECT_THAT(image.Breaks(1), testing::ElementsAre(-50, -40, -10, 0));
    // Nine quads of four corners. Without the centre, eight.
    EXPECT_EQ(image.Fill().verts.size, 36);
    image.SetFillCenter(false);
    EXPECT_EQ(image.Fill().verts.size, 32);

    // With an atlas for finer screens, the least size shrinks with the corners.
    image.scale = 0.5f;
    SetSize(12, 50);
    // Corners are 10 × 0.5 = 5 wide, so the least size is 10 and a width of 12 leaves 2 for the
    // middle. At full scale the image would count as too small and grow to 20.
    EXPECT_THAT(image.Breaks(0), testing::ElementsAre(0, 5, 7, 12));
}

// A blurred one between sharp corners leaves a gap in the rim.
TEST_F(ImageWidgetTest, TheMiddleOfASlicedImageIsCutBeforeItBlurs) {
    image.SetSpriteType(ImageType::Sliced);
    image.sprite->SetBorder(10, 10, 10, 10);
    const auto pixelsOfTheMiddle = [this](float width) {
        SetSize(width, 50);
        constexpr int Quad = 3 * 4; // the first of the second column
        // Quads come column by column, three to a column. From corner 0 to corner 3 is the lower
        // edge, and its coordinates times the width of the texture give the pixels shown.
        return (Uv(Quad + 3, 0) - Uv(Quad, 0)) * float(image.texture->Width());
    };
    // A middle that is 100 wide shows its 10 pixels whole.
    EXPECT_NEAR(pixelsOfTheMiddle(120), 10, 0.01f);
    // The middle is 22 - 20 = 2 wide and shows 4 pixels instead of 10, two for each pixel of the
    // screen.
    EXPECT_NEAR(pixelsOfTheMiddle(22), 4, 0.01f);
    image.sprite->SetBorder(10, 10, 0, 10);
    // Without a right border, the middle holds the picture's own edge and must not be cut,
    // although its 20 pixels are squeezed into 4.
    EXPECT_NEAR(pixelsOfTheMiddle(14), 20, 0.01f) << "it reaches the edge";
}

TEST_F(ImageWidgetTest, ASlicedImageThatIsTooSmallGrowsHidesOrShrinks) {
    image.SetSpriteType(ImageType::Sliced);
    image.sprite->SetBorder(10, 10, 10, 10);
    SetSize(10, 50);
    image.SetPivot(Pivot::TopLeft);
    // The borders need 20. The image grows to that, away from the pivot, and no width is left for
    // a middle.
    EXPECT_THAT(image.Breaks(0), testing::ElementsAre(0, 10, 20));
    image.SetPivot(Pivot::TopRight);
    EXPECT_THAT(image.Breaks(0), testing::ElementsAre(-10, 0, 10));
    image.SetFillStrategyIfTooSmall(Strategy::Shrink);
    // The borders share the width in proportion: 10 × 10 / 20 = 5 each.
    EXPECT_THAT(image.Breaks(0), testing::ElementsAre(0, 5, 10));
    image.SetFillStrategyIfTooSmall(Strategy::Hide);
    EXPECT_FALSE(image.Fill().HasVertices());
}

TEST_F(ImageWidgetTest, HalfAPictureIsMirrored) {
    image.SetSymmetricalHorizontal(true);
    const UIGeometry& geometry = image.Fill();
    ASSERT_EQ(geometry.verts.size, 8);
    EXPECT_EQ(geometry.verts[3].x, 50);
    // The mirrored quad starts at its outer edge, so its corner 0 lies at 100 and has the same
    // texture coordinates as corner 0 of the first.
    EXPECT_EQ(geometry.verts[4].x, 100);
    EXPECT_EQ(geometry.uvs[4], geometry.uvs[0]);
    image.SetSymmetricalVertical(true);
    EXPECT_EQ(image.Fill().verts.size, 16);

    // The corners of the half keep their size, too.
    image.SetSymmetricalVertical(false);
    image.SetSpriteType(ImageType::Sliced);
    image.sprite->SetBorder(10, 0, 0, 0);
    image.MarkAsChanged(true);
    // The half is 50 wide with a border of 10 on the left, and its mirror image puts the same
    // border on the right, from 90 to 100.
    EXPECT_THAT(image.Breaks(0), testing::ElementsAre(0, 10, 50, 90, 100));
}

TEST_F(ImageWidgetTest, TilesAreCutAtTheFarEdges) {
    image.SetSpriteType(ImageType::Tiled);
    SetSize(60, 60);
    EXPECT_EQ(image.Fill().verts.size, 4 * 4);
    SetSize(75, 75);
    const UIGeometry& geometry = image.Fill();
    // 75 / 30 = 2.5, so there are three tiles in each direction.
    ASSERT_EQ(geometry.verts.size, 9 * 4);
    // Corner 35 is the last of the ninth quad. That tile is 15 of 30 wide, so its texture
    // coordinate ends at 0.5 instead of being squeezed.
    EXPECT_FLOAT_EQ(geometry.verts[35].x, 75);
    EXPECT_NEAR(geometry.uvs[34].x, 0.5f, 0.001f);
    image.SetTiledSpriteType(UIImageWidget::TiledType::Vertical);
    // Tiles repeat along the height alone, which makes one column of three.
    EXPECT_EQ(image.Fill().verts.size, 3 * 4);

    image.sprite->SetRect(0, 0, 0, 0); // Would take for ever.
    image.SetTiledSpriteType(UIImageWidget::TiledType::Grid);
    // A tile without size would never reach the far edge, so the number of tiles per axis has to
    // be limited.
    EXPECT_LE(image.Fill().verts.size, 102 * 102 * 4);
}

TEST_F(ImageWidgetTest, BarsAndClocksShowAPartOfThePicture) {
    using Direction = UIImageWidget::FillDirection;
    image.SetSpriteType(ImageType::Filled);
    image.SetFillDirection(Direction::Horizontal);
    image.SetFillAmount(0.25f);
    EXPECT_THAT(image.Breaks(0), testing::ElementsAre(0, 25));
    // The picture is cut, not squeezed: its texture coordinate ends at the same quarter.
    EXPECT_FLOAT_EQ(Uv(2, 0), 0.25f);
    image.SetInvert(true);
    EXPECT_THAT(image.Breaks(0), testing::ElementsAre(75, 100));
    image.SetInvert(false);

    // The area that is covered follows the amount.
    SetSize(100, 100);
    // Adds up the signed areas of the quads as a share of 100 by 100. The sign is chosen so that
    // clockwise quads count as positive, and one that is turned over would reduce the sum.
    const auto area = [this] {
        const UIGeometry& geometry = image.Fill();
        double sum = 0;
        for (int quad = 0; quad < geometry.verts.size; quad += 4)
            for (int i = 0; i < 4; ++i) {
                const Vector3& a = geometry.verts[quad + i];
                const Vector3& b = geometry.verts[quad + (i + 1) % 4];
                sum += (double(b.x) * a.y - double(a.x) * b.y) / 2;
            }
        return sum / 10000;
    };
    for (const Direction direction : {Direction::Radial90, Direction::Radial180, Direction::Radial360})
        for (const bool invert : {false, true}) {
            image.SetFillDirection(direction);
            image.SetInvert(invert);
            double last = 0;
            for (const float amount : {0.0f, 0.1f, 0.25f, 0.5f, 0.75f, 0.9f, 1.0f}) {
                image.SetFillAmount(amount);
                const double covered = area();
                // Area follows the angle exactly at these amounts only. A quarter of a 90 degree
                // sweep covers tan(22.5°) / 2, about 0.21 of the square, so in between it is
                // enough that the area never shrinks.
                if (amount == 0 || amount == 0.5f || amount == 1) {
                    EXPECT_NEAR(covered, amount, 0.001) << int(direction) << invert;
                }
                EXPECT_GE(covered, last);
                last = covered;
            }
        }
    image.SetFillAmount(1.5f);
    EXPECT_EQ(image.FillAmount(), 1);
}

TEST_F(ImageWidgetTest, AMaskIsStretchedOverThePicture) {
    // Without a material that asks for a mask, the third set of coordinates is not filled at all.
    EXPECT_EQ(image.Fill().uvs3.size, 0);
    image.material = MakeObject<Material>(Shader::Find("Kavrin/GUI/Unified"));
    image.material->EnableKeyword("USE_MASK_ON");
    image.MarkAsChanged(true);
    const UIGeometry& geometry = image.Fill();
    ASSERT_EQ(geometry.uvs3.size, 4);
    // The mask runs from 0 to 1 over the picture, from the lower left corner to the upper right.
    EXPECT_EQ(geometry.uvs3[0], (Vector2{0, 0}));
    EXPECT_EQ(geometry.uvs3[2], (Vector2{1, 1}));
}
