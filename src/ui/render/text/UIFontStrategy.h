#pragma once

#include "platform/base/Ref.h"
#include "platform/base/Reflect.h"

#include <string>

class UIFont;

// The font that stands in for another one while a language is active.
class UIFontStrategy {
public:
    UIFontStrategy() = default;
    explicit UIFontStrategy(std::string languageInfoCode) : languageInfoCode(std::move(languageInfoCode)) {}

    const Ref<UIFont>& GetFont() const { return uiFont; }
    void SetFont(const Ref<UIFont>& value) { uiFont = value; }
    const std::string& LanguageInfoCode() const { return languageInfoCode; }
    void SetLanguageInfoCode(const std::string& value) { languageInfoCode = value; }

private:
    Ref<UIFont> uiFont;
    std::string languageInfoCode; // "ja_JP"

    REFLECTED(UIFontStrategy);
};
