#include "events/tutorial/HighlightRenderer.h"

#include "platform/scene/Time.h"
#include "ui/layout/NLayoutSettings.h"
#include "ui/render/images/UISprite.h"
#include "ui/render/images/UITexture.h"

DESCRIBE(HighlightRenderer) {
    type.Base<NGroup>()
        PRIVATE_FIELDS(HighlightRenderer, glowTexture, backgroundCopy, fill);
}

static Ref<NComponent> ComponentOf(const Ref<UISprite>& sprite) { return sprite->GetComponent<NComponent>(); }

void HighlightRenderer::Initialize(const Ref<UISprite>& background) {
    replacedBackground = background;
    backgroundCopy->SetSpriteName(background->SpriteName());
    ComponentOf(background)->SetVisible(false);
    StartRoutine(AnimateGlow());
}

Routine HighlightRenderer::AnimateGlow() {
    const Ref<NComponent> light = glowTexture->GetComponent<NComponent>();
    const Ref<NComponent> flash = fill->GetComponent<NComponent>();
    const float end = Width() * 0.5f + light->Width();
    const auto fade = [flash](float seconds) { flash->SetAlpha(flash->Alpha() + Time::UnscaledDelta() / seconds); };
    flash->SetAlpha(0);
    while (true) {
        for (float place = -end; place < end;) {
            place += 2 * end * Time::UnscaledDelta();
            light->LayoutSettings()->CenterHorizontalOffset.SetAbsolute(place);
            ForceResize();
            co_yield nullptr;
        }
        while (flash->Alpha() < 0.6f) {
            fade(0.4f);
            co_yield nullptr;
        }
        while (flash->Alpha() > 0) {
            fade(-0.4f);
            co_yield nullptr;
        }
        co_yield WaitForRealSeconds(2);
    }
}

void HighlightRenderer::HandleDestroy() {
    NGroup::HandleDestroy();
    if (replacedBackground)
        ComponentOf(replacedBackground)->SetVisible(true);
}
