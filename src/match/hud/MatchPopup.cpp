#include "match/hud/MatchPopup.h"

#include "match/hud/MatchUI.h"
#include "menu/header/Header.h"
#include "platform/render/Camera.h"
#include "ui/components/NGroup.h"
#include "ui/popups/Screenshot.h"

DESCRIBE(MatchPopup) { type.Base<Popup>(); }

void MatchPopup::TakeStage() {
    isOnStage = true;
    ++openPopups;
    constexpr int RenderQueue = 100; // above the match's display
    backdrop = Screenshot::Push(Camera::Main(), RenderQueue, true, nullptr, true, true);
    if (MatchUI::RootComponent())
        MatchUI::RootComponent()->SetVisible(false);
}

void MatchPopup::ShowPurse() {
    if (!Header::Instance())
        return;
    hasPurse = true;
    Header::Instance()->SetState(false, true, true, false, GuiUtil::FindMaxPanelDepth(*MyComponent()) + 1, false);
}

void MatchPopup::LeaveStage() {
    if (!std::exchange(isOnStage, false))
        return;
    --openPopups;
    if (backdrop)
        Screenshot::Remove(backdrop);
    if (MatchUI::RootComponent())
        MatchUI::RootComponent()->SetVisible(true);
    if (std::exchange(hasPurse, false) && Header::Instance())
        Header::Instance()->RestoreState();
}

void MatchPopup::AnimatePopupClosing(Action callback) {
    LeaveStage();
    if (callback)
        callback();
}

void MatchPopup::HandleDestroy() {
    LeaveStage();
    Popup::HandleDestroy();
}
