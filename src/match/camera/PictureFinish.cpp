#include "match/camera/PictureFinish.h"

#include "platform/render/Graphics.h"
#include "platform/render/QualitySettings.h"
#include "platform/render/Screen.h"
#include "platform/render/Shader.h"
#include "platform/scene/SceneObject.h"

DESCRIBE(PictureFinish) { type.Base<Component>(); }

void PictureFinish::HandleWake() {
    bright = std::make_unique<Material>(Shader::Find("Screen/Bright"));
    blur = std::make_unique<Material>(Shader::Find("Screenshot/KawaseBlur"));
    finish = std::make_unique<Material>(Shader::Find("Screen/Finish"));
    GetComponent<Camera>()->HasDrawn().Add(Bind<&PictureFinish::Finish>(this));
}

void PictureFinish::Finish() {
    const bool isForScreen = !GetComponent<Camera>()->TargetTexture();
    if (!IsEnabledAndActive() || !QualitySettings::Current().finishesPictures || !isForScreen)
        return;
    RenderTexture& picture = Screen::TakePicture();
    glow[0].Fit(std::max(picture.Width() / 4, 1), std::max(picture.Height() / 4, 1));
    Graphics::Copy(picture, &glow[0], *bright);

    // Until its pixels are as large as the glow is wide.
    constexpr int FewestLines = 100;
    static const ShaderProperty TexelOffset("_TexelOffset");
    int last = 0;
    while (last == 0 || (glow[last].Height() > FewestLines && last + 1 < std::ssize(glow))) {
        RenderTexture& source = glow[last++];
        glow[last].Fit(std::max(source.Width() / 2, 1), std::max(source.Height() / 2, 1));
        blur->SetVector(TexelOffset, {1 / float(source.Width()), 1 / float(source.Height()), 0.5f, 0});
        Graphics::Copy(source, &glow[last], *blur);
    }
    static const ShaderProperty NearGlow("_NearGlowTex");
    static const ShaderProperty FarGlow("_FarGlowTex");
    finish->SetTexture(NearGlow, &glow[last - 1]);
    finish->SetTexture(FarGlow, &glow[last]);
    if (QualitySettings::Current().antiAliasing > 1)
        finish->DisableKeyword("SMOOTHS_EDGES");
    else
        finish->EnableKeyword("SMOOTHS_EDGES");
    Graphics::Copy(picture, nullptr, *finish);
}
