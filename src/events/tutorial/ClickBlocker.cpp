#include "events/tutorial/ClickBlocker.h"

#include "ui/controls/NLabel.h"
#include "ui/screen/DisplayChangeMonitor.h"
#include "ui/screen/PanelDepths.h"
#include "ui/screen/TopLayersManager.h"

DESCRIBE(ClickBlocker) {
    type.Base<NGroup>()
        .PrivateField("TapToContinueLabel", &ClickBlocker::tapToContinueLabel)
        .PrivateField("TapToContinueGroup", &ClickBlocker::tapToContinueGroup);
}

Ref<ClickBlocker> ClickBlocker::Create(Ref<NGroup> parent) {
    if (!parent)
        parent = TopLayersManager::GetLayerHolder(PanelDepths::Instance().MaximumPanelDepth);
    const auto blocker = parent->InstantiateChild<ClickBlocker>("UITemplates/Tutorial/ClickBlocker");
    blocker->MoveTo(0, 0);
    blocker->Resize(float(DisplayChangeMonitor::ScreenWidth()), float(DisplayChangeMonitor::ScreenHeight()));
    return blocker;
}

void ClickBlocker::SetTapToContinue(bool isShown) {
    SetVisibleAndEnabled(true);
    tapToContinueGroup->SetVisibleAndEnabled(isShown);
}

Ref<ClickBlocker> ClickBlocker::Show() {
    if (!instance) {
        // Uses of one that went with its scene are over.
        count = 0;
        instance = Create(nullptr);
    }
    instance->SetTapToContinue(false);
    ++count;
    return instance;
}

void ClickBlocker::Hide() {
    if (count == 0 || --count > 0)
        return;
    if (instance)
        Destroy(&instance->GetSceneObject());
    instance = nullptr;
}
