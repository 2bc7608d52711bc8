/*
 * Puts the item's string into the main label once the base class has handled the new data, either
 * as plain text or as the key of a localized label.
 */
#include "ui/lists/SimpleStringRenderer.h"

#include "ui/controls/NLabel.h"

DESCRIBE(SimpleStringRenderer) {
    type.Base<NRenderer>();
}

DESCRIBE(SimpleLocalizedStringRenderer) {
    type.Base<NRenderer>();
}

// Nothing for items that are no texts.
static std::string TextOf(const Value& item) {
    return !item.IsNone() && item.GetType() == TypeOf<std::string>() ? item.As<std::string>() : "";
}

void SimpleStringRenderer::DataChanged() {
    NRenderer::DataChanged();
    MainLabel()->Label()->SetText(TextOf(Data()));
}

void SimpleLocalizedStringRenderer::DataChanged() {
    NRenderer::DataChanged();
    // A missing or unlocalized label is left as it is.
    if (MainLabel() && MainLabel()->IsLocalized())
        MainLabel()->SetKeyTemplate(TextOf(Data()));
}
