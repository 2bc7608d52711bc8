// How a label becomes vertices, and where the components between its words stand.
#include "core/math/FloatExtensions.h"
#include "settings/fonts/FontSettings.h"
#include "settings/localization/LanguageUtil.h"
#include "ui/components/NGroup.h"
#include "ui/render/text/MarkupTags.h"
#include "ui/render/text/UILabel.h"

namespace FloatExtensions = Kavrin::Util::BaseLib::FloatExtensions;
using Kavrin::Util::Localization::LanguageUtil;

UIFont::Alignment UILabel::LineAlignment() const {
    switch (GetPivot()) {
    case Pivot::TopLeft:
    case Pivot::Left:
    case Pivot::BottomLeft:
        return mMaxLineCount != 1 && mProcessedText.find(u'\n') != std::u16string::npos &&
                       LanguageUtil::IsRightToLeftLanguageActive()
                   ? UIFont::Alignment::Right
                   : UIFont::Alignment::Left;
    case Pivot::TopRight:
    case Pivot::Right:
    case Pivot::BottomRight: return UIFont::Alignment::Right;
    default: return UIFont::Alignment::Center;
    }
}

float UILabel::TextVerticalOffset(int base) const {
    // What a line has more than its letters lies below it; the last one needs no such room.
    const float below = float(CalculateVerticalSpacingInActualPixels(lineSpacing, base)) * verticalScale;
    const float height = std::max(mSize.y - below, float(base) * verticalScale);
    return Lerp(Height() - height, 0, PivotOffset().y);
}

void UILabel::OnFill(BetterList<Vector3>& verts, BetterList<Vector2>& uvs, BetterList<Color32>& cols,
                     BetterList<Vector2>& uvs2, BetterList<Vector2>&) {
    if (!uiFont)
        return;
    ProcessTextImmediately();
    const ::Color color = uiFont->PremultipliedAlpha() ? GuiTools::ApplyPMA(GetColor()) : GetColor();
    const int base = FontSizeInActualPixles();
    const int first = verts.Count();
    for (UIFontPlaceholderProperties& placeholder : placeholders) {
        placeholder.X = placeholder.Y = 0;
        placeholder.ContentVisible = false;
    }
    uiFont->Print(mProcessedText, base, fontStyle, ToColor32(color), ColorOver(), verts, uvs, cols, uvs2, mEncoding,
                  LineAlignment(), RoundToInt(Width() / horizontalScale), IsPremultipliedAlpha(), Placeholders(),
                  CalculateHorizontalSpacingInActualPixels(letterSpacing, base, mProcessedText),
                  CalculateVerticalSpacingInActualPixels(lineSpacing, base));
    const float offset = TextVerticalOffset(base);
    if (usesPlaceholders) {
        contentsOrigin = MyComponent()->Position();
        for (UIFontPlaceholderProperties& placeholder : placeholders) {
            placeholder.X = placeholder.X * horizontalScale + contentsOrigin.x;
            placeholder.Y = offset + placeholder.Y * verticalScale + contentsOrigin.y;
        }
        RepositionPlaceholderContents();
    }

    const float top = -offset - float(base) * verticalScale * FontSettings::Instance().RelativeBaselineOffset;
    if (FloatExtensions::Approximately(horizontalScale, 1) && FloatExtensions::Approximately(verticalScale, 1)) {
        // Letters are sharp on whole pixels only.
        for (int i = first; i < verts.Count(); ++i)
            verts.buffer[std::size_t(i)].y += Round(top);
    } else {
        for (int i = first; i < verts.Count(); ++i) {
            Vector3& vertex = verts.buffer[std::size_t(i)];
            vertex.x *= horizontalScale;
            vertex.y = top + vertex.y * verticalScale;
        }
    }

    if (mEffectStyle != Effect::None)
        DrawEffect(verts, uvs, cols, first, mEffectDistance * (Dimension::ScaledPixelScale * verticalScale));
}

void UILabel::DrawEffect(BetterList<Vector3>& verts, BetterList<Vector2>& uvs, BetterList<Color32>& cols, int first,
                         const Vector2& distance) const {
    const int count = verts.Count() - first;
    ApplyShadow(verts, uvs, cols, first, first + count, distance.x, -distance.y);
    if (mEffectStyle != Effect::Outline)
        return;
    ApplyShadow(verts, uvs, cols, first + count, first + 2 * count, -distance.x, distance.y);
    ApplyShadow(verts, uvs, cols, first + 2 * count, first + 3 * count, distance.x, distance.y);
    ApplyShadow(verts, uvs, cols, first + 3 * count, first + 4 * count, -distance.x, -distance.y);
}

// What was there becomes the copy in the effect's colour, and the letters are appended again, so that they lie on top.
void UILabel::ApplyShadow(BetterList<Vector3>& verts, BetterList<Vector2>& uvs, BetterList<Color32>& cols, int start,
                          int end, float x, float y) const {
    ::Color effect = mEffectColor;
    effect.a *= GetColor().a;
    if (uiFont->PremultipliedAlpha())
        effect = GuiTools::ApplyPMA(effect);
    const Color32 color = ToColor32(effect);
    for (int i = start; i < end; ++i) {
        const std::size_t index = std::size_t(i);
        verts.Add(verts.buffer[index]);
        uvs.Add(uvs.buffer[index]);
        cols.Add(cols.buffer[index]);
        verts.buffer[index] = verts.buffer[index] + Vector3{x, y, 0};
        cols.buffer[index] = color;
    }
}

void UILabel::RepositionPlaceholderContents() {
    const Ref<NGroup> parent = MyComponent()->Parent();
    for (const UIFontPlaceholderProperties& placeholder : placeholders) {
        const Ref<NComponent>& content = placeholder.Content;
        if (!content)
            continue;
        content->SetIncludeInLayout(false);
        if (parent && content->Parent() != parent)
            content->SetParent(parent);
        content->Resize(placeholder.Width * horizontalScale, placeholder.Height * verticalScale);
        content->MoveTo(placeholder.X, placeholder.Y);
        if (IsVisible() && IsEnabledAndActive())
            content->SetVisibleAndEnabled(placeholder.ContentVisible);
    }
}

// They lie beside the label, not below it.
void UILabel::MoveContentsAlong() {
    if (!MyComponentExists())
        return;
    const Ref<NComponent> component = MyComponent();
    if (const float alpha = component->Alpha(); alpha != contentsAlpha) {
        contentsAlpha = alpha;
        UpdatePlaceholdersAlpha(alpha);
    }
    const Vector2 way = component->Position() - contentsOrigin;
    const Ref<NGroup> parent = component->Parent();
    const auto isBeside = [&parent](const UIFontPlaceholderProperties& placeholder) {
        return !placeholder.Content || placeholder.Content->Parent() == parent;
    };
    if (way == Vector2() && std::ranges::all_of(placeholders, isBeside))
        return;
    contentsOrigin = component->Position();
    for (UIFontPlaceholderProperties& placeholder : placeholders) {
        placeholder.X += way.x;
        placeholder.Y += way.y;
        if (parent && !isBeside(placeholder))
            placeholder.Content->SetParent(parent);
        if (placeholder.Content && placeholder.ContentVisible)
            placeholder.Content->MoveTo(placeholder.X, placeholder.Y);
    }
}
