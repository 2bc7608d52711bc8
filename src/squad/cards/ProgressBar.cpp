#include "squad/cards/ProgressBar.h"

#include "platform/math/Scalar.h"
#include "ui/controls/bars/NProgressBar.h"
#include "ui/layout/NFillAllLayout.h"
#include "ui/render/images/UISprite.h"

void SetBarFill(const Ref<UISprite>& bar, float amount, float least) {
    bar->SetFillAmount(amount);
    const Ref<NComponent> component = bar->GetComponent<NComponent>();
    const Ref<NGroup> room = component->Parent();
    const Ref<NFillAllLayoutSettings> settings = component->LayoutSettings().As<NFillAllLayoutSettings>();
    if (const Ref<NProgressBar> whole = room ? room->Parent().As<NProgressBar>() : nullptr)
        whole->SetPosition(bar->FillAmount());
    if (!room || !settings)
        return;
    const float shortest = room->Width() > 0 ? std::min(1.0f, room->Height() / room->Width()) : 0;
    const float length = std::lerp(least, 1.0f, bar->FillAmount());
    settings->SetWidthRatio(std::max(length, shortest));
    component->SetVisible(length > 0);
    room->ForceResize();
}

void ShowStar(UISprite& star, bool isReached) {
    star.SetSpriteName(isReached ? "star" : "star_empty");
}
