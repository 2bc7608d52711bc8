/*
 * Replaces the item that a renderer shows and answers where it stands in its list. SetData runs
 * BeforeDataChanged while the old item is still stored, swaps in the new one, then runs
 * DataChanged.
 */
#include "ui/components/NRenderer.h"

#include "ui/input/CameraEventManager.h"
#include "ui/lists/NBaseList.h"

DESCRIBE(NRenderer) {
    type.Base<NGroup>();
}

static const NLogger RendererLogger("NRenderer");

// A finger that lies on it meant the item that was there.
void NRenderer::ForgetPress() {
    const Ref<CameraEventManager>& manager = GetCameraEventManager();
    if (!manager || !manager->CurrentEventContext().Initialized())
        return;
    if (const Ref<NComponent>& pressed = manager->CurrentEventContext().InitialNComponent(); pressed && pressed->IsChildOf(this))
        manager->SetShouldConsumeNextClickEvent(true);
}

void NRenderer::SetData(Value value) {
    // An equal item leaves a press in progress alone, so refreshing a list under a finger doesn't
    // cost the click.
    if (!(value == data))
        ForgetPress();
    try {
        BeforeDataChanged(data, value);
    } catch (...) {
        ReportException("BeforeDataChanged", data);
    }
    // Reached even if the first hook threw, so DataChanged finds the new item in data.
    data = std::move(value);
    try {
        DataChanged();
    } catch (...) {
        ReportException("DataChanged", data);
    }
}

void NRenderer::ReportException(const char* hook, const Value& item) const {
    RendererLogger.CurrentFatalError(std::string("Exception during NRenderer.") + hook + ", for data = " +
                                         item.ToString() + " renderer name = " + Name(),
                                     this);
}

bool NRenderer::IsLast() const { return list && index == list->Count() - 1; }

// Without index >= 0, a renderer that shows nothing (-1) would match a SelectedIndex of -1.
bool NRenderer::IsSelected() const { return list && index >= 0 && index == list->SelectedIndex(); }
