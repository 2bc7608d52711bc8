#include "events/tutorial/HighlightController.h"

#include "ui/effects/FadeAnimator.h"
#include "ui/render/images/UISprite.h"
#include "ui/screen/DisplayChangeMonitor.h"

DESCRIBE(HighlightController) {
    type.Base<NGroup>()
        PRIVATE_FIELDS(HighlightController, topSprite, leftSprite, rightSprite, bottomSprite, centerSprite);
}

static void Put(const Ref<NComponent>& piece, float x, float y, float width, float height) {
    if (!piece)
        return;
    piece->MoveTo(x, y);
    piece->Resize(width, height);
}

void HighlightController::HighlightComponent(float x, float y, float width, float height) {
    Put(topSprite, 0, 0, Width(), y);
    Put(leftSprite, 0, y, x, height);
    Put(centerSprite, x, y, width, height);
    Put(rightSprite, x + width, y, Width() - x - width, height);
    Put(bottomSprite, 0, y + height, Width(), Height() - height - y);
}

void HighlightController::ShowNoHighlight() {
    Put(topSprite, 0, 0, float(DisplayChangeMonitor::ScreenWidth()), float(DisplayChangeMonitor::ScreenHeight()));
    for (const Ref<NComponent>& piece : {leftSprite, rightSprite, bottomSprite})
        piece->Resize(0, 0);
}

std::vector<Ref<NComponent>> HighlightController::Pieces() const {
    std::vector<Ref<NComponent>> pieces{topSprite, leftSprite, rightSprite, bottomSprite, centerSprite};
    std::erase(pieces, nullptr);
    return pieces;
}

void HighlightController::FadeIn(float duration) {
    for (const Ref<NComponent>& piece : Pieces())
        FadeAnimator::FadeIn(piece, duration);
}

void HighlightController::FadeOut(float duration) {
    for (const Ref<NComponent>& piece : Pieces())
        FadeAnimator::FadeOut(piece, duration);
}

void HighlightController::SetCenterSprite(const std::optional<std::string>& spriteName) {
    if (!centerSprite)
        return;
    centerSprite->SetVisible(spriteName.has_value());
    if (spriteName)
        centerSprite->Sprite()->SetSpriteName(*spriteName);
}
