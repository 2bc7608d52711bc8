#pragma once

#include "ui/components/Dimension.h"
#include "ui/render/core/UIWidget.h"
#include "ui/render/text/UIFont.h"

#include <optional>
#include <string>
#include <vector>

class LabelStyle;

// A text on the screen: breaks, shrinks or cuts it so that it fits, and draws it with outline or shadow and with small
// components between its words. Setters only note the change; sizes are right after the panel's refresh or after
// ProcessTextImmediately.
class UILabel : public UIWidget {
public:
    enum class Case { Unspecified = 0, TitleCapitalization = 1, Uppercase = 2, Lowercase = 3 };
    enum class Effect { None = 0, Shadow = 1, Outline = 2 };
    struct BlendingEffect {
        Effect Style = Effect::None;
        ::Color Color = ::Color::Black;
        Vector2 Distance{1, 1};

        REFLECT(BlendingEffect, Style, Color, Distance);
    };
    using PlaceholderList = UIFont::Placeholders;

    // On the label's component.
    inline static const EventType TextProcessingFinished =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("TextProcessingFinished");

    static constexpr const char* ThreeDots = "...";
    static constexpr const char* TwoDotsAndColon = "..:";
    static constexpr char ColonSign = ':';

    UILabel();

    virtual const std::string& Text() const { return mText; }
    virtual void SetText(const std::string& value);
    // As it was given, before its placeholders were numbered.
    const std::string& OriginalText() const { return originalText ? *originalText : mText; }

    const Ref<UIFont>& GetFont() const { return uiFont; }
    void SetFont(const Ref<UIFont>& value);
    // Under which the font settings know it.
    const std::string& FontName() const { return fontName; }
    void SetFontName(const std::string& value);
    ::FontStyle GetFontStyle() const { return fontStyle; }
    void SetFontStyle(::FontStyle value);
    Case TextCase() const { return textCase; }
    void SetTextCase(Case value);
    const Ref<LabelStyle>& Style() const { return labelStyle; }
    void SetStyle(const Ref<LabelStyle>& value);

    // In scaled pixels; one of the sizes that the font settings allow, or the next smaller one.
    int OriginalFontSize() const { return originalFontSize; }
    void SetOriginalFontSize(int value);
    bool FontSizeDependsOnLabelHeight() const { return fontSizeDependsOnLabelHeight; }
    void SetFontSizeDependsOnLabelHeight(bool value);
    float LabelHeightToFontSizeModifier() const { return labelHeightToFontSizeModifier; }
    void SetLabelHeightToFontSizeModifier(float value);
    int FontSize() const; // before shrinking
    int FontSizeInActualPixles() const;
    int PrintFontSize() const { return printFontSize; } // after it
    int MaxPossiblePrintFontSize() const { return maxPossiblePrintFontSize; }
    void SetMaxPossiblePrintFontSize(int value) { maxPossiblePrintFontSize = value; }
    const std::optional<int>& ForcedFontSize() const { return forcedFontSize; }
    void SetForcedFontSize(const std::optional<int>& value) { forcedFontSize = value; }

    // Multiples of the font's size, at least 1.
    float LineSpacing() const { return lineSpacing; }
    void SetLineSpacing(float value);
    float LetterSpacing() const { return letterSpacing; }
    void SetLetterSpacing(float value);

    // What happens to a text that doesn't fit.
    bool FontSizeShrinkingAllowed() const { return fontSizeShrinkingAllowed; }
    void SetFontSizeShrinkingAllowed(bool value);
    bool ClipWithThreeDots() const { return useThreeDots; }
    void SetClipWithThreeDots(bool value);
    bool ReplaceIfDoesntFit() const { return replaceIfDoesntFit; }
    void SetReplaceIfDoesntFit(bool value);
    const Ref<NComponent>& ReplacementComponent() const { return replacementComponent; }
    void SetReplacementComponent(const Ref<NComponent>& value) { replacementComponent = value; }
    bool LastTextDidNotFit() const { return lastTextDidNotFit; }
    void SetLastTextDidNotFit(bool value) { lastTextDidNotFit = value; }

    // The label gets as large as its text, where its layout allows that.
    bool FitToTextHorizontally() const { return fitToTextHorizontally; }
    void SetFitToTextHorizontally(bool value);
    bool FitToTextVertically() const { return fitToTextVertically; }
    void SetFitToTextVertically(bool value);
    float MaxWidth() const { return maxWidth; } // in pixels
    void SetMaxWidth(float value);

    int MaxLineCount() const { return mMaxLineCount; } // 0: any number
    void SetMaxLineCount(int value);
    bool MultiLine() const { return mMaxLineCount != 1; }
    void SetMultiLine(bool value);
    bool Password() const { return mPassword; }
    void SetPassword(bool value);
    bool ShowLastPasswordChar() const { return mShowLastChar; }
    void SetShowLastPasswordChar(bool value);
    // Tags for colour and weight; off for texts that other players wrote.
    bool SupportEncoding() const { return mEncoding; }
    void SetSupportEncoding(bool value);

    Effect EffectStyle() const { return mEffectStyle; }
    void SetEffectStyle(Effect value);
    const ::Color& EffectColor() const { return mEffectColor; }
    void SetEffectColor(const ::Color& value);
    // In scaled pixels at the label's own font size; shrinks with the words.
    const Vector2& EffectDistance() const { return mEffectDistance; }
    void SetEffectDistance(const Vector2& value);
    BlendingEffect Blending() const { return {mEffectStyle, mEffectColor, mEffectDistance}; }
    void SetBlending(const BlendingEffect& value);

    // Components that stand in the text.
    bool UsesPlaceholders() const { return usesPlaceholders; }
    void SetUsesPlaceholders(bool value);
    PlaceholderList* Placeholders() { return usesPlaceholders ? &placeholders : nullptr; }
    void SetPlaceholders(PlaceholderList value) { placeholders = std::move(value); }
    void UpdatePlaceholdersAlpha(float alpha);

    // These process the text first when something has changed.
    std::string ProcessedText();
    int ProcessedTextLengthWithoutAdditionalCharacters();
    const Vector2& PrintedTextSize();
    void ProcessText();
    void ProcessTextImmediately();
    // Grows to the text's size, never shrinks.
    void AssumeNaturalSize();

    // Extra pixels after each letter and each line.
    static int CalculateHorizontalSpacingInActualPixels(float spacing, int fontSize, std::u16string_view text);
    static int CalculateVerticalSpacingInActualPixels(float spacing, int fontSize);

    bool IsPremultipliedAlpha();

    void SetIsVisible(bool value) override;
    Corners LocalCorners() const override;
    Corners WorldCorners() const override;
    Ref<Material> GetMaterial() const override;
    void MarkAsChanged(bool geometryChanged) override;

protected:
    void HandleEnable() override;
    void HandleDisable() override;
    void OnAwake() override;
    void OnFill(BetterList<Vector3>& verts, BetterList<Vector2>& uvs, BetterList<Color32>& cols,
                BetterList<Vector2>& uvs2, BetterList<Vector2>& uvs3) override;

    // Outline or shadow, behind the letters: those are the corners from the first on, and stay the last. In pixels.
    virtual void DrawEffect(BetterList<Vector3>& verts, BetterList<Vector2>& uvs, BetterList<Color32>& cols, int first,
                            const Vector2& distance) const;
    void ApplyShadow(BetterList<Vector3>& verts, BetterList<Vector2>& uvs, BetterList<Color32>& cols, int start, int end,
                     float x, float y) const;
    // Breaks the text into lines. Whether all of it fits.
    virtual bool WrapText(std::u16string_view initialText, std::u16string& processedText, int defaultFontSize,
                          int equivalentWidth, int equivalentHeight, bool allowVerticalTextOverflow);
    UIFont::Alignment LineAlignment() const;

    // Whether the text is bound to its font; before, setters only keep their values.
    bool IsAwake() const { return isAwake; }

private:
    template <class T>
    void Change(T& field, const T& value) {
        if (field == value)
            return;
        field = value;
        MarkAsChanged(true);
    }
    void InitFont();
    void FollowFontTexture();
    void LeaveFontTexture();
    void UpdateLabelAfterTextureRebuild();
    void RequestLetters();
    std::string FormatPlaceholdersText(const std::string& text) const;

    std::string ConvertCase(const std::string& text) const;
    void HandleOverflow(int base, int equivalentWidth);
    void UpdateNLabelSize();
    Vector2 MeasureText(std::u16string_view text, int base) const;

    float TextVerticalOffset(int base) const;
    void ShowPlaceholders(bool value);
    void RepositionPlaceholderContents();
    void MoveContentsAlong();

    int originalFontSize = 0;
    bool fontSizeDependsOnLabelHeight = false;
    float labelHeightToFontSizeModifier = 0;
    Dimension maxWidth;
    bool fitToTextVertically = false;
    bool fitToTextHorizontally = false;
    bool fontSizeShrinkingAllowed = false;
    bool useThreeDots = false;
    Case textCase = Case::Unspecified;
    std::string fontName = "Base Font";
    ::FontStyle fontStyle = ::FontStyle::Normal;
    std::string mText = "New Label";
    std::optional<std::string> originalText;
    bool mEncoding = true;
    int mMaxLineCount = 0;
    bool mPassword = false;
    bool mShowLastChar = false;
    Effect mEffectStyle = Effect::None;
    ::Color mEffectColor = ::Color::Black;
    Vector2 mEffectDistance{1, 1};
    Ref<LabelStyle> labelStyle;
    bool usesPlaceholders = false;
    PlaceholderList placeholders;
    float letterSpacing = 1;
    float lineSpacing = 1;
    bool replaceIfDoesntFit = false;
    Ref<NComponent> replacementComponent;

    Ref<UIFont> uiFont;
    Ref<Font> currentDynamicFont; // whose texture the label follows
    bool isAwake = false;
    bool hasChanged = true;
    std::u16string mProcessedText;
    std::optional<bool> mPremultiply;
    Vector2 mSize;
    // From the base font size, for which letters are drawn, to the one that fits.
    float verticalScale = 1;
    float horizontalScale = 1;
    int printFontSize = 0;
    std::optional<int> forcedFontSize;
    int maxPossiblePrintFontSize = 0;
    bool lastTextDidNotFit = false;
    Vector2 contentsOrigin; // the label's place when its contents got theirs
    float contentsAlpha = 1;

    REFLECT_NESTED_ENUM(Case, Unspecified, TitleCapitalization, Uppercase, Lowercase);
    REFLECT_NESTED_ENUM(Effect, None, Shadow, Outline);
    REFLECTED(UILabel);
};
