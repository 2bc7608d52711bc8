#include "DrawingTest.h"

#include "platform/assets/AssetStore.h"
#include "platform/render/GraphicsState.h"

#include <epoxy/gl.h>

using TextureTest = DrawingTest;

TEST_F(TextureTest, PicturesOfTheInterfaceAreNoLargerThanTheScreenShowsThem) {
    const Ref<Texture> sprites = AssetStore::Get().Load<Texture>("Atlases/NewUIAtlas");
    const auto widthOnTheChip = [&] {
        GraphicsState::BindTexture(GraphicsState::SpareUnit, sprites->Handle());
        int width = 0;
        glGetTexLevelParameteriv(GL_TEXTURE_2D, 0, GL_TEXTURE_WIDTH, &width);
        return width;
    };
    const auto resize = [](int size) {
        Screen::SetResolution(size, size, false);
        Screen::Present();
    };
    resize(400);
    EXPECT_EQ(widthOnTheChip(), 1024);
    resize(1000);
    EXPECT_EQ(widthOnTheChip(), 2048); // as sharp as the file
    resize(400);
    EXPECT_EQ(widthOnTheChip(), 2048); // it isn't read again for less
    EXPECT_EQ(sprites->Width(), 2048);
}
