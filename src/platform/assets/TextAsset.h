#pragma once

#include "platform/base/Object.h"
#include "platform/base/Reflect.h"

// A text file of the asset store.
class TextAsset final : public Object {
    REFLECTED(TextAsset);

public:
    explicit TextAsset(std::string text) : text(std::move(text)) {}

    const std::string& Text() const { return text; }

private:
    std::string text;
};
