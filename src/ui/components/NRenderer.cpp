#include "ui/components/NRenderer.h"

#include "ui/lists/NBaseList.h"

DESCRIBE(NRenderer) {
    type.Base<NGroup>();
}

static const NLogger RendererLogger("NRenderer");

void NRenderer::SetData(Value value) {
    try {
        BeforeDataChanged(data, value);
    } catch (...) {
        ReportException("BeforeDataChanged", data);
    }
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

bool NRenderer::IsSelected() const { return list && index >= 0 && index == list->SelectedIndex(); }
