#include "DrawingTest.h"

class InterfaceShaderTest : public DrawingTest {
protected:
    // As widgets pack a colour over them and their share of grey.
    static Vector2 Pack(int r, int g, int b, int a, int gray) {
        return {float(r * 65536 + g * 256 + b), float(a + 256 * gray)};
    }
};

TEST_F(InterfaceShaderTest, ColorsOfWidgets) {
    struct Case {
        const char* what;
        std::vector<std::string> keywords;
        Vector2 packed;
        float alpha;
        Color expected;
    };
    const Color widget{0.8f, 0.4f, 0.2f, 1};
    const float gray = 0.8f * 0.299f + 0.4f * 0.587f + 0.2f * 0.114f;
    const std::vector<Case> cases = {
        {"plain", {}, {}, 1, widget},
        {"panel half transparent over black", {}, {}, 0.5f, {0.4f, 0.2f, 0.1f}},
        {"half covered with blue", {"COLOR_OVER_ON"}, Pack(0, 0, 255, 128, 0), 1, {0.4f, 0.2f, 0.6f}},
        {"every bit of the packed colour counts", {"COLOR_OVER_ON"}, Pack(255, 1, 254, 255, 255), 1,
         {1, 1 / 255.0f, 254 / 255.0f}},
        {"grey", {"USE_GRAYOUT_ON", "COLOR_OVER_ON"}, Pack(9, 9, 9, 0, 255), 1, {gray, gray, gray}},
        {"packed values without their keywords", {"GUI_CLIP_OFF"}, Pack(9, 9, 9, 255, 255), 1, widget},
    };
    AddCamera();
    const Ref<Mesh> mesh = MakeQuad();
    mesh->SetColors(std::vector<Color>(4, widget));
    for (const char* shader : {"Kavrin/GUI/Unified", "Kavrin/GUI/Premultiplied Unified", "Unlit/Transparent Colored",
                               "Unlit/Premultiplied Colored", "Unlit/Dynamic Font"}) {
        const Ref<Material> material = MakeMaterial(shader);
        const Ref<MeshRenderer> renderer = AddMesh(mesh, material);
        for (const Case& test : cases) {
            material->SetKeywords(test.keywords);
            material->SetFloat("_Alpha", test.alpha);
            mesh->SetUV2(std::vector<Vector2>(4, test.packed));
            ExpectColor(PixelAt(Draw()), test.expected, std::string(shader) + ", " + test.what);
        }
        Destroy(&renderer->GetSceneObject());
    }
}

TEST_F(InterfaceShaderTest, ClipsToARectangle) {
    AddCamera();
    const Ref<Material> material = MakeMaterial("Kavrin/GUI/Unified");
    material->EnableKeyword("GUI_CLIP_ALPHA");
    // Around (0.25, 0), half as large as (0.5, 0.25); soft over 0.25 at the sides.
    material->SetMainTextureScale({1 / 0.5f, 1 / 0.25f});
    material->SetMainTextureOffset({-0.25f / 0.5f, 0});
    material->SetVector("_ClipSharpness", {2, 1000, 0, 0});
    AddMesh(MakeQuad(), material);

    const Image image = Draw();
    ExpectColor(PixelAt(image, 0.25f), Color::White, "middle");
    ExpectColor(PixelAt(image, 0.25f, 0.2f), Color::White, "hard edge, inside");
    ExpectColor(PixelAt(image, 0.25f, 0.3f), Color::Black, "hard edge, outside");
    ExpectColor(PixelAt(image, 0.63f), {0.475f, 0.475f, 0.475f}, "in the middle of the soft edge");
    ExpectColor(PixelAt(image, -0.3f), Color::Black, "outside");
}

TEST_F(InterfaceShaderTest, DrawsOnlyWhereAClipperStands) {
    AddCamera();
    const Ref<Material> clipper = MakeMaterial("UI/GUIStencil");
    const Ref<Material> clipped = MakeMaterial("Kavrin/GUI/Unified");
    clipped->SetFloat("HARDWARE_StencilRef", 25);
    AddMesh(MakeQuad(0.5f), clipper)->SetSortingOrder(3000);
    AddMesh(MakeQuad(), clipped)->SetSortingOrder(3001);

    Image image = Draw();
    ExpectColor(PixelAt(image), Color::White, "inside");
    ExpectColor(PixelAt(image, 0.7f), Color::Black, "outside");

    clipper->SetFloat("HARDWARE_StencilRef", 30);
    ExpectColor(PixelAt(Draw()), Color::Black, "inside a clipper with another number");
}

TEST_F(InterfaceShaderTest, MasksAndTextures) {
    AddCamera();
    Image halves(2, 1, {0, 0, 255, 255});
    halves.At(1, 0) = {255, 0, 0, 0};
    const Ref<Texture> texture =
        MakeObject<Texture>(halves, TextureOptions{TextureWrap::Clamp, TextureFilter::Nearest, 1});
    const Ref<Material> material = MakeMaterial("Kavrin/GUI/Unified");
    const Ref<Mesh> mesh = MakeQuad();
    mesh->SetUV3(mesh->UV1());
    AddMesh(mesh, material);

    material->EnableKeyword("USE_MASK_ON");
    material->SetTexture("_MaskTex", texture);
    Image image = Draw();
    ExpectColor(PixelAt(image, -0.5f), Color::White, "shown by the mask");
    ExpectColor(PixelAt(image, 0.5f), Color::Black, "hidden by the mask");

    material->DisableKeyword("USE_MASK_ON");
    material->SetMainTexture(texture);
    ExpectColor(PixelAt(Draw(), -0.5f), Color::Blue, "the picture itself");
}
