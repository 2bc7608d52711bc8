#include "ui/render/text/LabelStyle.h"

#include "engine/resources/NResources.h"

DESCRIBE(LabelStyle) {
    type.Base<DataAsset>()
        FIELDS(LabelStyle, Parent, FontSize, LetterSpacing, LineSpacing, FontStyle, BlendingEffect, Color, Pivot);
}

Ref<LabelStyle> LabelStyle::Load(const std::string& name) {
    static auto& loaded = *new std::unordered_map<std::string, Ref<LabelStyle>>;
    if (const auto known = loaded.find(name); known != loaded.end() && known->second)
        return known->second;
    const Ref<LabelStyle> style = Kavrin::Util::EngineLib::NResources::Load<LabelStyle>("LabelStyles/" + name);
    if (style)
        loaded[name] = style;
    return style;
}

void LabelStyleExtensions::ApplyStyle(const Ref<LabelStyle>& style, UILabel& label) {
    if (!style)
        return;
    label.SetOriginalFontSize(style->FinalFontSize().Get(label.OriginalFontSize()));
    label.SetLetterSpacing(style->FinalLetterSpacing().Get(label.LetterSpacing()));
    label.SetLineSpacing(style->FinalLineSpacing().Get(label.LineSpacing()));
    label.SetFontStyle(style->FinalFontStyle().Get(label.GetFontStyle()));
    label.SetBlending(style->FinalBlendingEffect().Get(label.Blending()));
    label.SetPivot(style->FinalPivot().Get(label.GetPivot()));
    label.SetColor(style->FinalColor().Get(label.GetColor()));
}
