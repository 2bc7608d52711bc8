#include "ui/render/text/UIFont.h"

#include "core/logger/NLog.h"
#include "engine/components/BehaviourProxy.h"
#include "platform/base/Text.h"
#include "platform/render/Material.h"
#include "platform/render/Texture.h"
#include "settings/localization/NLocalization.h"
#include "ui/render/core/UIShaders.h"
#include "ui/render/text/UILabel.h"

#include <algorithm>

DESCRIBE(UIFontStrategy) {
    type.PrivateField("uiFont", &UIFontStrategy::uiFont)
        .PrivateField("languageInfoCode", &UIFontStrategy::languageInfoCode);
}

DESCRIBE(UIFont) {
    type.Base<DataAsset>()
        PRIVATE_FIELDS(UIFont, mMat, fontStrategies, defaultFont, mDynamicFont);
}

void UIFont::AddFontStrategy(const UIFontStrategy& strategy) {
    const auto last = std::find_if(fontStrategies.rbegin(), fontStrategies.rend(), [&](const UIFontStrategy& known) {
        return known.LanguageInfoCode() == strategy.LanguageInfoCode();
    });
    if (last == fontStrategies.rend())
        fontStrategies.push_back(strategy);
    else
        *last = strategy;
}

bool UIFont::HasFontStrategy(std::string_view languageCode) const {
    return std::ranges::any_of(fontStrategies, [&](const UIFontStrategy& strategy) {
        return strategy.LanguageInfoCode() == languageCode;
    });
}

void UIFont::SetDefaultFont(const Ref<UIFont>& value) {
    const Ref<UIFont> font = value.Get() == this ? Ref<UIFont>() : value;
    if (font == defaultFont)
        return;
    if (font && font->defaultFont.Get() == this)
        font->SetDefaultFont({});
    if (defaultFont)
        MarkAsDirty();
    defaultFont = font;
    MarkAsDirty();
}

Ref<UIFont> UIFont::ReplacementFont() const {
    if (fontStrategies.empty())
        return defaultFont;
    const auto* language = NLocalization::Instance().CurrentLanguage().GetLanguageInfo();
    for (const UIFontStrategy& strategy : fontStrategies)
        if (language && strategy.LanguageInfoCode() == language->Code && strategy.GetFont() &&
            strategy.GetFont()->IsValid())
            return strategy.GetFont();
    return defaultFont;
}

UIFont& UIFont::Last() {
    UIFont* font = this;
    while (const Ref<UIFont> replacement = font->ReplacementFont())
        font = replacement.Get();
    return *font;
}

Ref<Font> UIFont::DynamicFont() const { return Last().mDynamicFont; }

void UIFont::SetDynamicFont(const Ref<Font>& value) {
    UIFont& last = Last();
    if (value == last.mDynamicFont)
        return;
    if (last.mDynamicFont)
        last.SetMaterial({});
    last.mDynamicFont = value;
    last.MarkAsDirty();
}

Ref<Material> UIFont::GetMaterial() const {
    const UIFont& last = Last();
    if (!last.mMat)
        return last.mDynamicFont ? last.mDynamicFont->GetMaterial() : Ref<Material>();
    if (last.mDynamicFont && last.mMat->MainTexture() != last.mDynamicFont->GetTexture())
        last.mMat->SetMainTexture(last.mDynamicFont->GetTexture());
    return last.mMat;
}

void UIFont::SetMaterial(const Ref<Material>& value) {
    UIFont& last = Last();
    if (value == last.mMat)
        return;
    last.mMat = value;
    last.mPMA.reset();
    last.MarkAsDirty();
}

bool UIFont::PremultipliedAlpha() const {
    const UIFont& last = Last();
    if (!last.mPMA)
        last.mPMA = UIShaderParams::IsPremultiplied(last.GetMaterial());
    return *last.mPMA;
}

Ref<Texture> UIFont::GetTexture() const {
    const Ref<Material> material = GetMaterial();
    return material ? material->MainTexture() : Ref<Texture>();
}

Ref<Texture> UIFont::DynamicTexture() const {
    const Ref<Font> font = DynamicFont();
    return font ? font->GetTexture() : Ref<Texture>();
}

void UIFont::InitFont() {
    NLocalization::Instance().Subscribe(NLocalization::LanguageChanged, Bind<&UIFont::OnLanguageChanged>(this));
}

void UIFont::MarkAsDirty() {
    if (const Ref<UIFont> replacement = ReplacementFont())
        replacement->MarkAsDirty();
    for (const Ref<UILabel>& label : Kavrin::Util::EngineLib::BehaviourProxy::FindObjectsOfType<UILabel>()) {
        const Ref<UIFont> font = label->GetFont();
        if (!label->IsEnabled() || !CheckIfRelated(Ref<UIFont>(this), font))
            continue;
        label->SetFont({});
        label->SetFont(font);
    }
}

bool UIFont::CheckIfRelated(const Ref<UIFont>& a, const Ref<UIFont>& b) {
    if (!a || !b || !a->IsValid() || !b->IsValid())
        return false;
    if (a == b)
        return true;
    const std::vector<std::string> names = a->DynamicFont()->FontNames();
    const std::vector<std::string> others = b->DynamicFont()->FontNames();
    if (!names.empty() && !others.empty() && names.front() == others.front())
        return true;
    return a->References(b) || b->References(a);
}

bool UIFont::References(const Ref<UIFont>& font) const {
    if (!font)
        return false;
    if (font.Get() == this)
        return true;
    const Ref<UIFont> replacement = ReplacementFont();
    return replacement && replacement->References(font);
}

void UIFont::Request(std::u16string_view text, int fontSize, FontStyle fontStyle) {
    if (text.empty())
        return;
    UIFont& last = Last();
    if (!last.mDynamicFont)
        return;
    try {
        last.mDynamicFont->Request(u"j", fontSize, fontStyle);
        const Glyph* lowest = last.mDynamicFont->Find(u'j', fontSize, fontStyle);
        last.mDynamicFontOffset = float(fontSize + (lowest ? lowest->minY : 0));
        last.mDynamicFont->Request(text, fontSize, fontStyle);
    } catch (...) {
        NLog::CurrentFatalError("Error requesting string in UIFont method.");
    }
}

int UIFont::GetThreeDotsWidth(int fontSize, FontStyle fontStyle) const {
    const Ref<Font> font = DynamicFont();
    if (!font)
        return 0;
    font->Request(u".", fontSize, fontStyle);
    const Glyph* dot = font->Find(u'.', fontSize, fontStyle);
    return dot ? 3 * dot->advance : 0;
}

Ref<UIFont> UIFont::GetFontByText(std::u16string_view text, int fontSize, FontStyle fontStyle) {
    const Ref<UIFont> replacement = ReplacementFont();
    std::vector<Ref<UIFont>> candidates{replacement};
    for (const UIFontStrategy& strategy : fontStrategies)
        if (strategy.GetFont() && strategy.GetFont() != replacement)
            candidates.push_back(strategy.GetFont());
    candidates.push_back(defaultFont);

    Ref<UIFont> best;
    int fewest = 0;
    for (const Ref<UIFont>& candidate : candidates) {
        int missing = 0;
        if (!candidate)
            continue;
        if (AllGlyphsExistInFont(candidate, text, fontSize, fontStyle, missing))
            return candidate;
        if (!best || missing < fewest) {
            best = candidate;
            fewest = missing;
        }
    }
    return best;
}

bool UIFont::AllGlyphsExistInFont(const Ref<UIFont>& font, std::u16string_view text, int fontSize, FontStyle fontStyle,
                                  int& numOfMissingChars) {
    numOfMissingChars = 0;
    const Ref<Font> letters = font ? font->DynamicFont() : Ref<Font>();
    if (!letters)
        return true;
    letters->Request(text, fontSize, fontStyle);
    for (std::size_t i = 0; i < text.size(); ++i) {
        int length = 0;
        if (IsWhiteSpace(char32_t(text[i])) || CheckIfItIsPlaceholder(text, int(i), length) >= 0)
            continue;
        const Glyph* glyph = letters->Find(text[i], fontSize, fontStyle);
        if (!glyph || (glyph->width == 0 && glyph->height == 0))
            ++numOfMissingChars;
    }
    return numOfMissingChars == 0;
}
