#include "ui/popups/PopupController.h"

#include "engine/frame/MainThreadInvoker.h"
#include "platform/scene/SceneManager.h"
#include "ui/popups/PopupManager.h"

using Kavrin::Util::EngineLib::MainThreadInvoker;

DESCRIBE(PopupController) {
    type.Base<BehaviourProxy>();
}

PopupController::Hooks& PopupController::GetHooks() {
    static Hooks& hooks = *new Hooks;
    return hooks;
}

Ref<PopupController>& PopupController::Live() {
    static auto& live = *new Ref<PopupController>;
    return live;
}

void PopupController::HandleStart() {
    BehaviourProxy::HandleStart();
    if (Live() && Live() != Ref<PopupController>(this)) {
        Destroy(&GetSceneObject());
        return;
    }
    GetSceneObject().KeepAcrossScenes();
    Live() = this;
}

bool PopupController::AllConditionsFulfilled() {
    const Hooks& hooks = GetHooks();
    return (!hooks.isOnMainScene || hooks.isOnMainScene()) && (!hooks.isTutorialFinished || hooks.isTutorialFinished()) &&
           !PopupManager::Instance().IsAnyPopupOpened();
}

void PopupController::ShowPopup(Ptr<PopupData> data, bool setToBeFirst) {
    popupDatas.insert(setToBeFirst ? popupDatas.begin() : popupDatas.end(), std::move(data));
    if (!display.IsRunning())
        display = StartRoutine(DisplayPopups());
}

Routine PopupController::DisplayPopups() {
    while (!popupDatas.empty()) {
        while (!AllConditionsFulfilled())
            co_yield nullptr;
        if (popupDatas.empty())
            co_return;
        const Ptr<PopupData> next = popupDatas.front();
        popupDatas.erase(popupDatas.begin());
        if (!next->IsValid())
            continue;
        MainThreadInvoker::InvokeAfterFrames(2, [next] { next->Show(); });
        for (int frame = 0; frame < 4; ++frame)
            co_yield nullptr;
    }
}
