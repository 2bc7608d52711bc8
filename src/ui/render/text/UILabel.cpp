#include "ui/render/text/UILabel.h"

#include "core/math/FloatExtensions.h"
#include "engine/extensions/EngineFontExtensions.h"
#include "platform/base/Text.h"
#include "platform/render/Material.h"
#include "settings/fonts/FontSettings.h"
#include "settings/localization/LanguageUtil.h"
#include "ui/components/NGroup.h"
#include "ui/render/core/UIBasePanel.h"
#include "ui/render/text/LabelStyle.h"

namespace FloatExtensions = Kavrin::Util::BaseLib::FloatExtensions;
using Kavrin::Util::Localization::LanguageUtil;
namespace EngineFontExtensions = Kavrin::Util::EngineLib::EngineFontExtensions;

DESCRIBE(UIFontPlaceholderProperties) {
    type.Field("Placeholder", &UIFontPlaceholderProperties::Placeholder)
        FIELDS(UIFontPlaceholderProperties, Content, DesiredRatio, HeightMultiplier, RelativeHorizontalPadding);
}

DESCRIBE(UILabel) {
    type.Base<UIWidget>()
        PRIVATE_FIELDS(UILabel, originalFontSize, fontSizeDependsOnLabelHeight, labelHeightToFontSizeModifier, maxWidth,
                       fitToTextVertically, fitToTextHorizontally, fontSizeShrinkingAllowed, useThreeDots, textCase,
                       fontName, fontStyle, mText, originalText, mEncoding, mMaxLineCount, mPassword, mShowLastChar,
                       mEffectStyle, mEffectColor, mEffectDistance, labelStyle, usesPlaceholders, placeholders,
                       letterSpacing, lineSpacing, replaceIfDoesntFit, replacementComponent)
        .Property<&UILabel::Text, &UILabel::SetText>("Text")
        .Property<&UILabel::OriginalFontSize, &UILabel::SetOriginalFontSize>("FontSize")
        .Property<&UILabel::Style, &UILabel::SetStyle>("Style")
        .Property<&UILabel::MaxLineCount, &UILabel::SetMaxLineCount>("MaxLineCount");
}

UILabel::UILabel() { SetDepth(100); }

void UILabel::OnAwake() {
    isAwake = true;
    if (originalFontSize == 0)
        originalFontSize = FontSettings::Instance().DefaultFontSize;
    LabelStyleExtensions::ApplyStyle(labelStyle, *this);
    Ref<UIFont> font = FontSettings::Instance().GetFont(fontName);
    if (!font) {
        fontName = FontSettings::Instance().DefaultFontName;
        font = FontSettings::Instance().GetFont(fontName);
    }
    SetFont(font);
}

void UILabel::HandleEnable() {
    FollowFontTexture();
    MarkAsChanged(true);
}

void UILabel::HandleDisable() {
    LeaveFontTexture();
    if (usesPlaceholders)
        ShowPlaceholders(false); // they lie beside it, and come back when it is drawn again
    MarkAsChanged(true);
}

// Of the font that stands in for the label's own now.
void UILabel::FollowFontTexture() {
    LeaveFontTexture();
    if (!uiFont || !uiFont->IsValid())
        return;
    currentDynamicFont = uiFont->DynamicFont();
    EngineFontExtensions::SubscribeOnTextureRebuild(currentDynamicFont, Bind<&UILabel::UpdateLabelAfterTextureRebuild>(this));
    RequestLetters();
}

void UILabel::LeaveFontTexture() {
    if (currentDynamicFont)
        EngineFontExtensions::UnsubscribeFromTextureRebuild(currentDynamicFont,
                                                            Bind<&UILabel::UpdateLabelAfterTextureRebuild>(this));
    currentDynamicFont = nullptr;
}

void UILabel::MarkAsChanged(bool geometryChanged) {
    if (const Ref<UIBasePanel>& panel = Panel())
        panel->LabelChanged(*this);
    hasChanged = hasChanged || geometryChanged;
    geometryDirty = geometryDirty || geometryChanged;
    if (usesPlaceholders && !placeholders.empty())
        MoveContentsAlong();
}

void UILabel::SetFont(const Ref<UIFont>& value) {
    if (value == uiFont)
        return;
    LeaveFontTexture();
    uiFont = value;
    FollowFontTexture();
    MarkAsChanged(true);
    SetDrawCall({});
}

void UILabel::RequestLetters() {
    if (uiFont && uiFont->IsValid())
        uiFont->Request(ToUtf16(mText), FontSizeInActualPixles(), fontStyle);
}

void UILabel::UpdateLabelAfterTextureRebuild() {
    RequestLetters();
    if (const Ref<UIBasePanel>& panel = Panel(); panel && uiFont && uiFont->IsValid())
        panel->UpdateAgainInThisFrame();
    MarkAsChanged(true);
}

void UILabel::SetFontName(const std::string& value) {
    if (value == fontName)
        return;
    fontName = value;
    // Before, waking finds the font.
    if (!isAwake)
        return;
    SetFont(FontSettings::Instance().GetFont(value));
    if (const Ref<UIBasePanel>& panel = Panel())
        panel->SetDirty();
}

void UILabel::SetStyle(const Ref<LabelStyle>& value) {
    if (value == labelStyle)
        return;
    labelStyle = value;
    if (isAwake)
        LabelStyleExtensions::ApplyStyle(labelStyle, *this);
}

void UILabel::SetText(const std::string& value) {
    originalText = value;
    if (value.empty()) {
        mText.clear();
        MarkAsChanged(true);
        return;
    }
    std::string text = FormatPlaceholdersText(value);
    if (text == mText)
        return;
    mText = std::move(text);
    MarkAsChanged(true);
    if (isAwake)
        RequestLetters();
}

std::string UILabel::FormatPlaceholdersText(const std::string& text) const {
    std::string result = text;
    for (std::size_t i = 0; i < placeholders.size(); ++i) {
        const std::string& marker = placeholders[i].Placeholder;
        const std::size_t found = marker.empty() ? std::string::npos : result.find(marker);
        if (found != std::string::npos)
            result.replace(found, marker.size(), "{" + std::to_string(i) + "}");
    }
    return result;
}

void UILabel::SetFontStyle(::FontStyle value) { Change(fontStyle, value); }
void UILabel::SetTextCase(Case value) { Change(textCase, value); }
void UILabel::SetOriginalFontSize(int value) { Change(originalFontSize, value); }
void UILabel::SetFontSizeShrinkingAllowed(bool value) { Change(fontSizeShrinkingAllowed, value); }
void UILabel::SetClipWithThreeDots(bool value) { Change(useThreeDots, value); }
void UILabel::SetFitToTextHorizontally(bool value) { Change(fitToTextHorizontally, value); }
void UILabel::SetFitToTextVertically(bool value) { Change(fitToTextVertically, value); }
void UILabel::SetFontSizeDependsOnLabelHeight(bool value) { Change(fontSizeDependsOnLabelHeight, value); }
void UILabel::SetShowLastPasswordChar(bool value) { Change(mShowLastChar, value); }
void UILabel::SetReplaceIfDoesntFit(bool value) { Change(replaceIfDoesntFit, value); }
void UILabel::SetEffectStyle(Effect value) { Change(mEffectStyle, value); }
void UILabel::SetEffectColor(const ::Color& value) { Change(mEffectColor, value); }
void UILabel::SetEffectDistance(const Vector2& value) { Change(mEffectDistance, value); }

void UILabel::SetBlending(const BlendingEffect& value) {
    SetEffectStyle(value.Style);
    SetEffectColor(value.Color);
    SetEffectDistance(value.Distance);
}

void UILabel::SetLineSpacing(float value) {
    value = std::max(value, 1.0f);
    if (!FloatExtensions::Approximately(value, lineSpacing))
        Change(lineSpacing, value);
}

void UILabel::SetLetterSpacing(float value) {
    value = std::max(value, 1.0f);
    if (!FloatExtensions::Approximately(value, letterSpacing))
        Change(letterSpacing, value);
}

void UILabel::SetLabelHeightToFontSizeModifier(float value) {
    if (!FloatExtensions::Approximately(value, labelHeightToFontSizeModifier))
        Change(labelHeightToFontSizeModifier, value);
}

void UILabel::SetMaxWidth(float value) {
    if (FloatExtensions::Approximately(value, maxWidth))
        return;
    Dimension::Assign(maxWidth, value);
    MarkAsChanged(true);
}

void UILabel::SetMaxLineCount(int value) {
    if (value == mMaxLineCount)
        return;
    mMaxLineCount = std::max(value, 0);
    if (value != 1)
        mPassword = false;
    MarkAsChanged(true);
}

void UILabel::SetMultiLine(bool value) {
    if (value == MultiLine())
        return;
    mMaxLineCount = value ? 0 : 1;
    if (value)
        mPassword = false;
    hasChanged = true;
}

void UILabel::SetPassword(bool value) {
    if (value == mPassword)
        return;
    mPassword = value;
    if (value) {
        mMaxLineCount = 1;
        mEncoding = false;
    }
    MarkAsChanged(true);
}

void UILabel::SetSupportEncoding(bool value) {
    if (value == mEncoding)
        return;
    mEncoding = value;
    hasChanged = true;
    if (value)
        mPassword = false;
}

int UILabel::FontSize() const {
    int size = originalFontSize;
    if (fontSizeDependsOnLabelHeight) {
        const float modifier = labelHeightToFontSizeModifier > 0 ? labelHeightToFontSizeModifier : 1;
        size = FontSettings::Instance().BestFontSizeForHeightAndNumberOfLines(Height() * modifier, mMaxLineCount);
    }
    return LanguageUtil::IsArabicLanguageActive() ? int(double(size) * 0.95) : size;
}

int UILabel::FontSizeInActualPixles() const {
    return FontSettings::Instance().SizeInActualPixelsForRelativeFontSize(FontSize());
}

bool UILabel::IsPremultipliedAlpha() {
    if (!mPremultiply)
        mPremultiply = uiFont && uiFont->PremultipliedAlpha();
    return *mPremultiply;
}

Ref<Material> UILabel::GetMaterial() const { return uiFont ? uiFont->GetMaterial() : Ref<Material>(); }

UIWidget::Corners UILabel::LocalCorners() const {
    const_cast<UILabel*>(this)->ProcessTextImmediately();
    return UIWidget::LocalCorners();
}

UIWidget::Corners UILabel::WorldCorners() const {
    const_cast<UILabel*>(this)->ProcessTextImmediately();
    return UIWidget::WorldCorners();
}

void UILabel::SetIsVisible(bool value) {
    if (value == IsVisible())
        return;
    if (usesPlaceholders)
        ShowPlaceholders(value && IsEnabledAndActive());
    UIWidget::SetIsVisible(value);
}

void UILabel::SetUsesPlaceholders(bool value) {
    if (value == usesPlaceholders)
        return;
    usesPlaceholders = value;
    if (!value)
        ShowPlaceholders(false);
    MarkAsChanged(true);
}

void UILabel::ShowPlaceholders(bool value) {
    for (const UIFontPlaceholderProperties& placeholder : placeholders)
        if (placeholder.Content)
            placeholder.Content->SetVisibleAndEnabled(value && placeholder.ContentVisible);
}

void UILabel::UpdatePlaceholdersAlpha(float alpha) {
    for (const UIFontPlaceholderProperties& placeholder : placeholders)
        if (placeholder.Content)
            placeholder.Content->SetAlpha(alpha);
}
