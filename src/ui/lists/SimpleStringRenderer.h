#pragma once

#include "ui/components/NRenderer.h"

// Shows a text as it is in the main label.
class SimpleStringRenderer final : public NRenderer {
protected:
    void DataChanged() override;

    REFLECTED(SimpleStringRenderer);
};

// Shows the text of a key. Its main label is a localized one.
class SimpleLocalizedStringRenderer final : public NRenderer {
protected:
    void DataChanged() override;

    REFLECTED(SimpleLocalizedStringRenderer);
};
