#include "match/hud/MatchPopup.h"

#include "match/hud/MatchUI.h"
#include "menu/header/MenuBackdrop.h"
#include "platform/render/Camera.h"
#include "ui/components/NGroup.h"
#include "ui/popups/Screenshot.h"

DESCRIBE(MatchPopup) { type.Base<Popup>(); }

PopupBackdrop MatchPopup::FrozenMatch() {
    constexpr int RenderQueue = 100; // above the match's display
    const auto showDisplay = [](bool isShown) {
        if (const auto& display = MatchUI::RootComponent())
            display->SetVisible(isShown);
    };
    ++openPopups;
    PopupBackdrop backdrop([showDisplay] {
        --openPopups;
        showDisplay(!leftMatch);
    });
    backdrop.Add(PopupBackdrop([picture = Screenshot::Push(Camera::Main(), RenderQueue, true, nullptr, true, true)] {
        if (leftMatch)
            leftPicture = picture;
        else
            Screenshot::Remove(picture);
    }));
    showDisplay(false);
    return backdrop;
}

void MatchPopup::LeaveMatch() { leftMatch = MatchUI::RootComponent(); }
void MatchPopup::ReturnToMatch() {
    if (const Ref<NGroup> display = std::exchange(leftMatch, nullptr)) {
        Screenshot::Remove(leftPicture);
        display->SetVisible(true);
    }
}

void MatchPopup::ShowPurse() { TakeBackdrop(MenuBackdrop::MoneyAbove(*this)); }
