/*
 * Tests loading shaders, materials, fonts, meshes and pictures, partly from the game's real assets
 * and partly from files broken on purpose. The store is asked by path and type, and materials are
 * checked for keeping changes apart between the shared one and a renderer's own. The broken files
 * are made from good ones by changing or cutting a few bytes, so that each is refused for the one
 * thing that was changed. Paths are relative, so the tests have to run from the project's root.
 */
#include "platform/assets/AssetStore.h"
#include "platform/assets/Model.h"
#include "platform/base/Log.h"
#include "platform/render/Material.h"
#include "platform/render/MeshRenderer.h"
#include "platform/text/Font.h"

#include <gtest/gtest.h>

#include <fstream>

TEST(DrawingAssets, AreFoundByPath) {
    AssetStore& store = AssetStore::Get();
    EXPECT_TRUE(store.Load<Shader>("Shaders/UI/GUIStencil"));
    EXPECT_TRUE(store.Load<Shader>("Shaders/Screenshot/KawaseBlur.shader")) << "with its extension";
    // Find goes by the name a shader gives itself, Load by the path of its file.
    EXPECT_EQ(Shader::Find("Kavrin/GUI/Unified")->Name(), "Kavrin/GUI/Unified");
    EXPECT_FALSE(Shader::Find("Kavrin/GUI/Nothing"));

    const Ref<Material> kit = store.Load<Material>("materials/footballer/kit_stripes");
    ASSERT_TRUE(kit);
    EXPECT_EQ(ToColor32(kit->GetColor("_ShirtColor1")), (Color32{0x21, 0x4D, 0xC7, 255}));
    EXPECT_EQ(kit->GetTexture("_MaskTex"), store.Load<Texture>("textures/match/kit_mask"));
    EXPECT_TRUE(store.Load<Font>("fonts/Display"));

    // Parts of a model.
    const Ref<Mesh> keeper = store.Load<Mesh>("models/footballer/keeper");
    ASSERT_TRUE(keeper);
    EXPECT_EQ(keeper->SlotCount(), 3);
    // The same path holds a texture but no mesh: the type asked for decides whether something is
    // found.
    EXPECT_TRUE(store.Load<Texture>("models/props/props"));
    EXPECT_FALSE(store.Load<Mesh>("models/props/props"));
}

TEST(DrawingAssets, EveryOneOfThemLoads) {
    // Made before the loading starts, so that errors which are only logged, while Visit still
    // succeeds, fail the test too.
    LogCollector log;
    AssetStore& store = AssetStore::Get();
    const std::vector<std::pair<const char*, const Type*>> kinds = {{"shader", &TypeOf<Shader>()},
                                                                    {"material", &TypeOf<Material>()},
                                                                    {"font", &TypeOf<Font>()},
                                                                    {"mesh", &TypeOf<Mesh>()}};
    for (const auto& [extension, type] : kinds)
        for (const AssetFile& file : store.Files(extension))
            EXPECT_TRUE(store.Visit(file.path, *type, [](Object&) { return true; })) << file.path;
    EXPECT_EQ(log.Count(LogLevel::Error), 0);
}

TEST(DrawingAssets, MaterialsAreCopiesWithPropertiesOfTheirOwn) {
    const Ref<SceneObject> object = SceneObject::Create("Flare");
    const Ref<MeshRenderer> renderer = object->AddComponent<MeshRenderer>();
    const Ref<Material> shared = AssetStore::Get().Load<Material>("materials/effects/flare");
    renderer->SetSharedMaterial(shared);
    const Color before = shared->GetColor("_TintColor");

    // The renderer gets a copy at the first call and gives the same copy back later. Changes to it
    // must not reach the shared material, which other objects may draw with.
    const Ref<Material> own = renderer->OwnMaterial();
    own->SetColor("_TintColor", Color::Red);
    own->EnableKeyword("VIGNETTE");
    EXPECT_EQ(renderer->OwnMaterial(), own);
    EXPECT_EQ(shared->GetColor("_TintColor"), before);
    EXPECT_FALSE(shared->IsKeywordEnabled("VIGNETTE"));

    EXPECT_TRUE(own->HasProperty("_TintColor"));
    EXPECT_FALSE(own->HasProperty("_Alpha"));
    EXPECT_EQ(own->Queue(), 3000) << "the shader's";
}

TEST(DrawingAssets, BrokenModelsAreRefused) {
    const std::string path = testing::TempDir() + "broken.glb";
    std::ifstream source("assets/models/ball.glb", std::ios::binary);
    std::string bytes(std::istreambuf_iterator<char>(source), {});
    // More corners than the file has.
    const std::size_t count = bytes.find("\"count\":573");
    ASSERT_NE(count, bytes.npos);
    // Both texts have 11 characters, so the file's length and the places of its parts stay right
    // and only the count is wrong.
    bytes.replace(count, 11, "\"count\":973");
    // The temporary stream closes at the end of the statement, so the file is complete before Load
    // opens it.
    std::ofstream(path, std::ios::binary) << bytes;
    EXPECT_THROW(Model::Load(path), IOException);
    std::ofstream(path, std::ios::binary) << "no model";
    EXPECT_THROW(Model::Load(path), IOException);
}

TEST(DrawingAssets, BrokenPicturesAreRefused) {
    std::ifstream source("tests/platform/render/pictures/ball_behind_layers.png", std::ios::binary);
    const std::vector<std::uint8_t> whole(std::istreambuf_iterator<char>(source), {});
    // The whole picture must load, or the refusals below would prove nothing about the cuts. These
    // are tried at each size up to 100, starting with no bytes at all, and then at every 97th.
    EXPECT_FALSE(Image::Decode(whole).IsEmpty());
    // A download that broke off, wherever it did.
    for (std::size_t size = 0; size < whole.size(); size += size < 100 ? 1 : 97)
        EXPECT_THROW(Image::Decode(std::span(whole).first(size)), IOException) << size;
    // The library alone would read this one for ever: it breaks off behind a remark.
    constexpr std::size_t HeaderSize = 33;
    // A PNG begins with 8 bytes of signature and a header chunk of 25: 4 for its length, 4 for its
    // type, 13 of content and 4 of checksum.
    std::vector<std::uint8_t> remarked(whole.begin(), whole.begin() + HeaderSize);
    // A text chunk with one byte of content and four bytes for its checksum, after which the data
    // ends.
    remarked.insert(remarked.end(), {0, 0, 0, 1, 't', 'E', 'X', 't', '!', 0, 0, 0, 0});
    EXPECT_THROW(Image::Decode(remarked), IOException);
}

TEST(DrawingAssets, PicturesThatSayTheyAreHugeAreRefusedUnread) {
    const auto read = [](const char* path) { return AssetFile{.path = "", .file = path, .pack = nullptr}.ReadBytes(); };
    std::vector<std::uint8_t> png = read("assets/models/shadow.png");
    std::vector<std::uint8_t> jpeg = read("assets/textures/match/grass_detail.jpg");
    EXPECT_FALSE(Image::Decode(jpeg).IsEmpty());
    // The width stands in bytes 16 to 19 with the highest first, so byte 17 counts in units of
    // 65,536.
    png[17] = 1; // 65,536 pixels more in a row
    constexpr std::uint8_t Start[] = {0xFF, 0xC0};
    const auto start = std::search(jpeg.begin(), jpeg.end(), std::begin(Start), std::end(Start));
    ASSERT_NE(start, jpeg.end());
    // After the marker come two bytes of length and one of precision, so byte 5 is the high byte
    // of the height, which becomes at least 65,280.
    start[5] = 0xFF;
    for (const auto& file : {png, jpeg}) {
        try {
            Image::Decode(file);
            ADD_FAILURE();
        } catch (const IOException& exception) {
            // The message matters, as the exception alone could come from another fault: the PNG's
            // header no longer fits its checksum either. The size has to be refused before that.
            EXPECT_EQ(exception.Message(), "The picture is too large");
        }
    }
}
