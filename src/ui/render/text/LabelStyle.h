#pragma once

#include "platform/assets/DataAsset.h"
#include "ui/addons/OptionalBlendingEffect.h"
#include "ui/addons/OptionalPivot.h"

// How labels of one kind look. What isn't set comes from the parent, or stays as the label has it.
class LabelStyle final : public DataAsset {
public:
    // "LabelStyles/" and the name; none when it is missing.
    static Ref<LabelStyle> Load(const std::string& name);

    const OptionalInt& FinalFontSize() const { return Final(&LabelStyle::FontSize); }
    const OptionalFloat& FinalLetterSpacing() const { return Final(&LabelStyle::LetterSpacing); }
    const OptionalFloat& FinalLineSpacing() const { return Final(&LabelStyle::LineSpacing); }
    const OptionalFontStyle& FinalFontStyle() const { return Final(&LabelStyle::FontStyle); }
    const OptionalBlendingEffect& FinalBlendingEffect() const { return Final(&LabelStyle::BlendingEffect); }
    const OptionalColor& FinalColor() const { return Final(&LabelStyle::Color); }
    const OptionalPivot& FinalPivot() const { return Final(&LabelStyle::Pivot); }

    Ref<LabelStyle> Parent;
    OptionalInt FontSize;
    OptionalFloat LetterSpacing;
    OptionalFloat LineSpacing;
    OptionalFontStyle FontStyle;
    OptionalBlendingEffect BlendingEffect;
    OptionalColor Color;
    OptionalPivot Pivot;

private:
    template <class T>
    const Optional<T>& Final(Optional<T> LabelStyle::* value) const {
        const LabelStyle* style = this;
        while (!(style->*value).isSet && style->Parent)
            style = style->Parent.Get();
        return style->*value;
    }

    REFLECTED(LabelStyle);
};

namespace LabelStyleExtensions {

// The label keeps its alpha.
void ApplyStyle(const Ref<LabelStyle>& style, UILabel& label);

} // namespace LabelStyleExtensions
