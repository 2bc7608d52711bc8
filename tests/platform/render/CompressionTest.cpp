#include "DrawingTest.h"

#include "platform/assets/AssetStore.h"
#include "platform/render/TextureCompressor.h"

#include <thread>

using CompressionTest = DrawingTest;

// The driver unpacks what it draws, so its eye is not ours.
TEST_F(CompressionTest, TexturesTakeAQuarterAndLookTheSame) {
    AddCamera();
    const Ref<Material> material = MakeMaterial("Kavrin/GUI/Unified");
    AddMesh(MakeQuad(), material);
    for (const char* name : {"textures/match/skin_dark", "textures/match/kit_keeper_hard", "textures/match/kit_mask",
                             "Torvane/Textures/Packs/pack_texture_1"}) {
        SCOPED_TRACE(name);
        const Ref<Texture> texture = AssetStore::Get().Load<Texture>(name);
        texture->Unload();
        material->SetMainTexture(texture);
        TextureCompressor::SetEnabled(false);
        const Image plain = Draw();
        texture->Unload();
        TextureCompressor::SetEnabled(true);
        Draw();
        while (TextureCompressor::Count().waiting > 0) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            Draw();
        }
        const TextureCompressor::Memory memory = TextureCompressor::Count();
        EXPECT_GT(memory.compressed, 0);
        EXPECT_LE(memory.compressed, memory.plain / 4 + 1000);
        EXPECT_EQ(memory.left, 0);
        const Image compressed = Draw();
        EXPECT_LT(Difference(plain, compressed, 24), 0.01f);
        EXPECT_GT(Difference(plain, compressed, 0), 0);
        texture->Unload();
        EXPECT_EQ(TextureCompressor::Count().plain, 0);
    }
}
