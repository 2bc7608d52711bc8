#include "events/hints/HintController.h"

#include "events/hints/HintRenderer.h"
#include "ui/components/GuiUtil.h"
#include "ui/input/MouseEvents.h"
#include "ui/screen/PanelDepths.h"
#include "ui/screen/TopLayersManager.h"

Ref<NGroup> HintController::GetHolder() {
    return TopLayersManager::GetLayerHolder(PanelDepths::Instance().HintOverlayLayer);
}

Ref<HintRenderer> HintController::Show(Value data, std::string_view templatePath, const Vector2& anchorPoint) {
    const Ref<NGroup> holder = GetHolder();
    CloseAllHints([](const HintRenderer& hint) { return !hint.CanCoexistWithOtherHints; });
    const auto hint = holder->InstantiateChild<HintRenderer>(templatePath);
    activeHints.push_back(hint);
    hint->SetAsFirstSibling();
    hint->SetData(std::move(data));
    hint->MoveToPosition(anchorPoint);
    RefreshBackgroundDisabler();
    return hint;
}

Ref<HintRenderer> HintController::TopHint() const { return activeHints.empty() ? nullptr : activeHints.back(); }

void HintController::Close(const Ref<HintRenderer>& hint) {
    if (!hint)
        return RemoveDeadRenderers();
    const bool wasClosed = hint->IsClosed();
    hint->Close();
    if (wasClosed)
        RefreshBackgroundDisabler();
}

void HintController::CloseAll(bool force) {
    CloseAllHints([force](const HintRenderer& hint) {
        return force || hint.CloseStrategy() == CloseStrategy::OnDisablerClicked;
    });
}

void HintController::CloseAllHints(const std::function<bool(const HintRenderer&)>& matches) {
    RemoveDeadRenderers();
    std::vector<Ref<HintRenderer>> closing;
    std::copy_if(activeHints.begin(), activeHints.end(), std::back_inserter(closing),
                 [&matches](const Ref<HintRenderer>& hint) { return matches(*hint); });
    for (const Ref<HintRenderer>& hint : closing)
        if (hint)
            hint->Close();
    std::erase_if(activeHints, [&closing](const Ref<HintRenderer>& hint) {
        return !hint || std::find(closing.begin(), closing.end(), hint) != closing.end();
    });
    RefreshBackgroundDisabler();
}

void HintController::RemoveDeadRenderers() {
    std::erase_if(activeHints, [](const Ref<HintRenderer>& hint) { return !hint; });
}

void HintController::RefreshBackgroundDisabler() {
    RemoveDeadRenderers();
    const auto newest = std::find_if(activeHints.rbegin(), activeHints.rend(), [](const Ref<HintRenderer>& hint) {
        return hint->CloseStrategy() == CloseStrategy::OnDisablerClicked;
    });
    if (newest != activeHints.rend()) {
        ActivateDisabler();
        backgroundDisabler->SetSiblingIndex((*newest)->SiblingIndex());
    } else if (backgroundDisabler) {
        backgroundDisabler->SetVisibleAndEnabled(false);
    }
}

void HintController::ActivateDisabler() {
    const Ref<NGroup> holder = GetHolder();
    if (!backgroundDisabler) {
        backgroundDisabler = GuiUtil::InstantiateNComponent<NComponent>(holder, "backgroundDisabler");
        backgroundDisabler->SetClickable(true);
        backgroundDisabler->Resize(holder->Width(), holder->Height());
        backgroundDisabler->MoveTo(0, 0);
        backgroundDisabler->Subscribe(MouseEvents::OnClick, Bind<&HintController::OnDisablerClicked>(this));
    }
    backgroundDisabler->SetVisibleAndEnabled(true);
    backgroundDisabler->SetAsLastSibling();
}
