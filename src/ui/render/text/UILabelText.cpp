// What a label does with its text before it is drawn: case, order of reading, lines, size.
#include "core/math/FloatExtensions.h"
#include "core/text/StringExtensions.h"
#include "platform/base/Culture.h"
#include "platform/base/Log.h"
#include "platform/base/Text.h"
#include "settings/fonts/FontSettings.h"
#include "settings/fonts/GuiUtil.h"
#include "settings/localization/LanguageUtil.h"
#include "settings/localization/LocalizationStringExtensions.h"
#include "ui/components/NGroup.h"
#include "ui/layout/AutofitUtil.h"
#include "ui/render/text/UILabel.h"

#include <limits>

namespace FloatExtensions = Kavrin::Util::BaseLib::FloatExtensions;
using Kavrin::Util::Localization::LanguageUtil;
namespace StringExtensions = Kavrin::Util::BaseLib::StringExtensions;

namespace {

constexpr int Endless = std::numeric_limits<int>::max();

// What players write may be one word of any length. Below the first share of its own size that is broken rather than made
// smaller, and at the second it ends in dots.
constexpr float WellReadShare = 0.7f;
constexpr float SmallestShare = 0.6f;

int PixelsOf(int relativeFontSize) {
    return FontSettings::Instance().SizeInActualPixelsForRelativeFontSize(relativeFontSize);
}

std::u16string_view TrimEnd(std::u16string_view text) {
    while (!text.empty() && IsWhiteSpace(char32_t(text.back())))
        text.remove_suffix(1);
    return text;
}

} // namespace

int UILabel::CalculateHorizontalSpacingInActualPixels(float spacing, int fontSize, std::u16string_view text) {
    const bool isArabic = LanguageUtil::IsArabicLanguageActive() && std::ranges::any_of(text, [](char16_t character) {
                              return StringExtensions::IsRightToLeftCharacter(character);
                          });
    return int((isArabic ? spacing * 1.1f : spacing) * float(fontSize) - float(fontSize));
}

int UILabel::CalculateVerticalSpacingInActualPixels(float spacing, int fontSize) {
    if (LanguageUtil::IsArabicLanguageActive())
        spacing *= 1.2f;
    else if (LanguageUtil::IsUserPlayingInThaiLanguage())
        spacing *= 1.15f;
    return int(spacing * float(fontSize) - float(fontSize));
}

std::string UILabel::ConvertCase(const std::string& text) const {
    const Culture& culture = Culture::Current();
    std::string result;
    switch (textCase) {
    case Case::Unspecified: return text;
    case Case::Uppercase:
        result = LocalizationStringExtensions::ToUpper(text, LanguageUtil::GetCachedLanguageCode());
        // Tags keep their case.
        return mEncoding ? ReplaceAll(ReplaceAll(result, "[B]", "[b]"), "[/B]", "[/b]") : result;
    case Case::Lowercase: return culture.ToLower(text);
    case Case::TitleCapitalization:
        try {
            result = culture.ToTitleCase(text);
            return mEncoding ? ReplaceAll(ReplaceAll(result, "[B]", "[b]"), "[/B]", "[/b]") : result;
        } catch (const std::exception&) {
            EngineLog::Error("Title case is not fully supported.", this);
        }
    }
    return text;
}

bool UILabel::WrapText(std::u16string_view initialText, std::u16string& processedText, int defaultFontSize,
                       int equivalentWidth, int equivalentHeight, bool allowVerticalTextOverflow) {
    const int spacingX = CalculateHorizontalSpacingInActualPixels(letterSpacing, defaultFontSize, initialText);
    const int spacingY = CalculateVerticalSpacingInActualPixels(lineSpacing, defaultFontSize);
    if (mPassword)
        return uiFont->WrapText(ToUtf16(StringExtensions::ToPasswordString(mText, mShowLastChar)), defaultFontSize,
                                fontStyle, processedText, int(Width()), int(Height()), mMaxLineCount, false,
                                fontSizeShrinkingAllowed, nullptr, allowVerticalTextOverflow, spacingX, spacingY);
    // A long word of a name stays whole as long as it can be read well.
    const bool keepsWordsWhole =
        fontSizeShrinkingAllowed && (mEncoding || float(printFontSize) > WellReadShare * float(FontSize()));
    // Nothing has to fit below the last line.
    const int height = equivalentHeight == Endless ? Endless : equivalentHeight + spacingY;
    return uiFont->WrapText(initialText, defaultFontSize, fontStyle, processedText, equivalentWidth, height,
                            mMaxLineCount, mEncoding, keepsWordsWhole, Placeholders(), allowVerticalTextOverflow,
                            spacingX, spacingY);
}

Vector2 UILabel::MeasureText(std::u16string_view text, int base) const {
    return uiFont->CalculatePrintedSize(text, base, fontStyle, mEncoding, usesPlaceholders ? &placeholders : nullptr,
                                        CalculateHorizontalSpacingInActualPixels(letterSpacing, base, text),
                                        CalculateVerticalSpacingInActualPixels(lineSpacing, base));
}

void UILabel::ProcessTextImmediately() {
    if (hasChanged)
        ProcessText();
}

// Letters are always laid out at one size, the base. A smaller one is had by laying out in a larger box and scaling what
// comes of it, so that the font has to draw each letter once.
void UILabel::ProcessText() {
    if (!MyComponentExists() || !uiFont)
        return;
    hasChanged = false;
    const std::string trimmed = StringExtensions::TrimLines(mText, mMaxLineCount);
    const bool hasAllLines = trimmed.size() == mText.size();
    const std::string written = ConvertCase(trimmed);
    const bool isLeftToRight = !UIFont::IsReadFromRightToLeft(ToUtf16(written), mEncoding);
    const std::u16string text = ToUtf16(StringExtensions::FixRightToLeftCharactersOrder(written, isLeftToRight));
    const int base = FontSizeInActualPixles();
    printFontSize = FontSize();

    bool widthMayFollow = false;
    bool heightMayFollow = false;
    if (fitToTextHorizontally || fitToTextVertically) {
        const AutofitUtil::FreeSizes free = AutofitUtil::LayoutAllowsSizeChanges(MyComponent().Get());
        widthMayFollow = free.width && fitToTextHorizontally;
        heightMayFollow = free.height && fitToTextVertically;
    }
    horizontalScale = verticalScale = 1;
    const int widthLimit = int(widthMayFollow ? MaxWidth() : Width());
    const int heightLimit = heightMayFollow ? 0 : std::max(int(Height()), base);
    const Vector2 natural = MeasureText(text, base);

    if (printFontSize < 1 || base < 1) {
        GetTransform().SetLocalScale(Vector3::One);
        mProcessedText.clear();
    } else {
        int equivalentWidth = 0;
        const auto wrapAtPrintSize = [&](bool allowVerticalTextOverflow) {
            const float scale = float(PixelsOf(printFontSize)) / float(base);
            horizontalScale = verticalScale = scale;
            equivalentWidth = widthLimit == 0 ? Endless : RoundToInt(float(widthLimit) / scale);
            const int equivalentHeight = heightLimit == 0 ? Endless : RoundToInt(float(heightLimit) / scale);
            mSize = natural * scale;
            return WrapText(text, mProcessedText, base, equivalentWidth, equivalentHeight, allowVerticalTextOverflow);
        };
        bool fits = wrapAtPrintSize(false);
        const float smallest = mEncoding ? 0 : SmallestShare * float(FontSize());
        while (!fits && fontSizeShrinkingAllowed && float(printFontSize) > smallest &&
               GuiUtil::GetSmallerFontSizeInActualPixels(printFontSize))
            fits = wrapAtPrintSize(false);
        if (!fits)
            fits = wrapAtPrintSize(true);
        lastTextDidNotFit = !hasAllLines || !fits;
        maxPossiblePrintFontSize = printFontSize;
        if (forcedFontSize) {
            printFontSize = *forcedFontSize;
            wrapAtPrintSize(true);
        }
        if (lastTextDidNotFit && !TrimEnd(mProcessedText).empty())
            HandleOverflow(base, equivalentWidth);
    }
    if (mProcessedText != text) {
        const Vector2 size = MeasureText(mProcessedText, base);
        mSize = {size.x * horizontalScale, size.y * verticalScale};
    }

    if (widthMayFollow)
        SetWidth(std::trunc(mSize.x));
    if (heightMayFollow)
        SetHeight(std::trunc(mSize.y));
    if (widthMayFollow || heightMayFollow)
        UpdateNLabelSize();
    using Kavrin::Util::EventManagement::EventManager;
    static auto& nothingToTell = *new EventManager::EventArgs(nullptr, false, false);
    MyComponent()->Dispatch(TextProcessingFinished, nothingToTell);
}

void UILabel::HandleOverflow(int base, int equivalentWidth) {
    if (replaceIfDoesntFit) {
        SetIsVisible(false);
        if (replacementComponent)
            replacementComponent->SetVisible(true);
        return;
    }
    if (!useThreeDots)
        return;
    const int width = equivalentWidth - uiFont->GetThreeDotsWidth(base, fontStyle);
    if (width < 1) {
        mProcessedText.clear();
        return;
    }
    mProcessedText = uiFont->ClipLastLineToWidth(TrimEnd(mProcessedText), base, fontStyle, width, mEncoding,
                                                 &placeholders);
    mProcessedText += ToUtf16(mText.ends_with(ColonSign) ? TwoDotsAndColon : ThreeDots);
}

void UILabel::UpdateNLabelSize() {
    if (!MyComponentExists())
        return;
    const Ref<NComponent> component = MyComponent();
    if (FloatExtensions::Approximately(component->Width(), Width()) && FloatExtensions::Approximately(component->Height(), Height()))
        return;
    component->Resize(Width(), Height());
    if (const Ref<NGroup> parent = component->Parent())
        parent->ForceResize();
}

void UILabel::AssumeNaturalSize() {
    if (!uiFont)
        return;
    ProcessTextImmediately();
    SetWidth(std::max(Width(), Round(mSize.x)));
    SetHeight(std::max(Height(), Round(mSize.y)));
}

std::string UILabel::ProcessedText() {
    ProcessTextImmediately();
    return ToUtf8(mProcessedText);
}

int UILabel::ProcessedTextLengthWithoutAdditionalCharacters() {
    ProcessTextImmediately();
    const bool hasDots = useThreeDots && (mProcessedText.ends_with(u"...") || mProcessedText.ends_with(u"..:"));
    return int(mProcessedText.size()) - (hasDots ? 3 : 0);
}

const Vector2& UILabel::PrintedTextSize() {
    ProcessTextImmediately();
    return mSize;
}
