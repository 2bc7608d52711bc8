#include "squad/cards/ProgressBar.h"

#include "platform/math/Scalar.h"
#include "settings/game/VisualSettings.h"
#include "ui/controls/bars/NProgressBar.h"
#include "ui/layout/NFillAllLayout.h"
#include "ui/render/images/UISprite.h"

void SetBarFill(const Ref<UISprite>& bar, float amount) {
    bar->SetFillAmount(amount);
    const Ref<NComponent> component = bar->GetComponent<NComponent>();
    const Ref<NGroup> room = component->Parent();
    const Ref<NFillAllLayoutSettings> settings = component->LayoutSettings().As<NFillAllLayoutSettings>();
    if (const Ref<NProgressBar> whole = room ? room->Parent().As<NProgressBar>() : nullptr)
        whole->SetPosition(bar->FillAmount());
    if (!room || !settings)
        return;
    const float shortest = room->Width() > 0 ? std::min(1.0f, room->Height() / room->Width()) : 0;
    settings->SetWidthRatio(std::max(bar->FillAmount(), shortest));
    component->SetVisible(bar->FillAmount() > 0);
    room->ForceResize();
}

void ShowStar(UISprite& star, bool isReached) {
    star.SetColor(isReached ? Color::White : VisualSettings::I()->NoStartColor); // its picture is golden
    star.SetGrayOut(isReached ? 0 : 1);
}
