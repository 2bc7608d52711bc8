/*
 * Loads the fonts of the user interface by name and works out which text sizes there are and how
 * large they come out on the screen. The size table is made at the first request by the virtual
 * GenerateSupportedFontList, and the list of sizes is taken from its keys; both are then kept for
 * the life of the object. Fonts come from loadedFonts first, then from the resource path in
 * fontLocations. The languages to fetch fonts for are also stored in the preferences.
 */
#include "settings/fonts/FontSettings.h"

#include "engine/resources/NResources.h"
#include "settings/fonts/GuiUtil.h"
#include "settings/fonts/PreferencesArray.h"
#include "ui/render/text/UIFont.h"

#include <algorithm>

namespace {

constexpr const char* LanguagesKey = "LanguagesForWhichFontShouldBeFetched";

// Below this height in millimetres small texts may be smaller.
constexpr float SmallScreen = 55;

struct FontSize {
    int size;
    float minimum; // in millimetres
    float minimumOnSmallScreens;
};

// On a screen 50 mm high, size 12 gets a minimum of 1.8 mm instead of 2.2. From size 20 up, both
// minimums are the same.
constexpr FontSize FontSizes[] = {
    {8, 2.0f, 1.6f},  {12, 2.2f, 1.8f}, {14, 2.3f, 2.0f}, {16, 2.4f, 2.2f}, {18, 2.5f, 2.4f},
    {20, 2.6f, 2.6f}, {22, 2.8f, 2.8f}, {24, 3.0f, 3.0f}, {28, 3.5f, 3.5f}, {32, 4.0f, 4.0f},
    {48, 6.5f, 6.5f}, {72, 8.0f, 8.0f}, {110, 14, 14},    {128, 15, 15},
};

} // namespace

// The languages go through their setter, so reading them from a settings text also writes them to
// the preferences.
DESCRIBE(FontSettings) {
    type.Field("DefaultFontName", &FontSettings::DefaultFontName)
        FIELDS(FontSettings, DefaultFontSize, RelativeBaselineOffset, SystemFontNames)
        .Property<nullptr, &FontSettings::SetLanguagesForWhichFontShouldBeFetched>(LanguagesKey);
}

// The order is restored at each call because DefaultFontName is public and can change. The
// rotation keeps the others in order: A, B, C with C as the default becomes C, A, B.
const std::vector<std::string>& FontSettings::SupportedFontNames() {
    const auto found = std::find(availableFonts.begin(), availableFonts.end(), DefaultFontName);
    if (found == availableFonts.end())
        availableFonts.insert(availableFonts.begin(), DefaultFontName);
    else
        std::rotate(availableFonts.begin(), found, found + 1);
    return availableFonts;
}

const std::map<int, Dimension>& FontSettings::SupportedFontDimensions() {
    if (supportedFontDimensions.empty())
        supportedFontDimensions = GenerateSupportedFontList();
    return supportedFontDimensions;
}

// The keys of the map come in ascending order, which BestFontSizeForHeightAndNumberOfLines needs.
const std::vector<int>& FontSettings::SupportedFontSizes() {
    if (supportedFontSizes.empty())
        for (const auto& [size, dimension] : SupportedFontDimensions())
            supportedFontSizes.push_back(size);
    return supportedFontSizes;
}

// The size is rounded down to a key of the table first, since at() throws for any other number. In
// FontSettingsZU, 26 becomes 25.
int FontSettings::SizeInActualPixelsForRelativeFontSize(int size) {
    const std::map<int, Dimension>& dimensions = SupportedFontDimensions();
    return RoundToInt(dimensions.at(GuiUtil::RoundDownToClosestAllowedFontSize(size, SupportedFontSizes())));
}

// Goes from the largest size down and compares actual sizes, not nominal ones. A height of 60 for
// 2 lines leaves 30 for each; a line count below 1 is taken as 1, which avoids dividing by zero.
int FontSettings::BestFontSizeForHeightAndNumberOfLines(float height, int lines) {
    const std::vector<int>& sizes = SupportedFontSizes();
    const float lineHeight = height / float(std::max(lines, 1));
    const auto best = std::find_if(sizes.rbegin(), sizes.rend(), [this, lineHeight](int size) {
        return SupportedFontDimensions().at(size).ActualValue() <= lineHeight;
    });
    return best == sizes.rend() ? sizes.front() : *best;
}

// A font given to CacheFont is found before any location is looked up, so it can replace a known
// font or add one that has no path.
Ref<UIFont> FontSettings::GetFont(const std::string& fontName) {
    if (const auto loaded = loadedFonts.find(fontName); loaded != loadedFonts.end() && loaded->second)
        return loaded->second;
    const auto location = fontLocations.find(fontName);
    if (location == fontLocations.end())
        return nullptr;
    const Ref<UIFont> font = Kavrin::Util::EngineLib::NResources::Load<UIFont>(location->second);
    if (!font)
        throw Exception("Could not load font " + fontName + " template on path " + location->second);
    // Done before the font is stored, so one whose initialization throws isn't kept.
    font->InitFont();
    loadedFonts[fontName] = font;
    return font;
}

void FontSettings::CacheFont(const std::string& fontName, const Ref<UIFont>& font) {
    if (!font)
        throw Exception("Can not cache null UIFont with name: " + fontName);
    loadedFonts[fontName] = font;
}

void FontSettings::UpdateFonts() {
    for (const auto& [name, font] : loadedFonts) {
        if (!font)
            throw Exception("UpdateFonts failed - font should not be null!");
        font->MarkAsDirty();
    }
}

void FontSettings::UpdateSystemFonts() {
    for (const auto& [name, systemNames] : SystemFontNames) {
        // This loads a font that hasn't been used yet. Names that aren't known give null and are
        // skipped.
        const Ref<UIFont> font = GetFont(name);
        const Ref<Font> letters = font ? font->DynamicFont() : nullptr;
        if (!letters || letters->SystemFontNames() == systemNames)
            continue;
        letters->SetSystemFontNames(systemNames);
        // The fonts that the strategies use get the same names, but only when the main font's list
        // has just changed.
        for (const UIFontStrategy& strategy : font->FontStrategies())
            if (const Ref<Font> other = strategy.GetFont() ? strategy.GetFont()->DynamicFont() : nullptr)
                other->SetSystemFontNames(systemNames);
    }
}

Ref<UIFont> FontSettings::GetReferenceFontByDownloadedFontName(const std::string&) { return GetFont(DefaultFontName); }

// The preferences are read only while nothing has been set or read; an empty list counts as read.
const std::vector<std::string>& FontSettings::LanguagesForWhichFontShouldBeFetched() {
    if (!languagesForWhichFontShouldBeFetched)
        languagesForWhichFontShouldBeFetched = PreferencesArray::GetStringArray(LanguagesKey);
    return *languagesForWhichFontShouldBeFetched;
}

void FontSettings::SetLanguagesForWhichFontShouldBeFetched(const std::vector<std::string>& value) {
    languagesForWhichFontShouldBeFetched = value;
    PreferencesArray::SetStringArray(LanguagesKey, value);
}

void FontSettings::FetchLanguageSpecificFontsFromWeb(std::string_view, const Callback<void()>&) {
    throw NotImplementedException("There are no fonts for single languages");
}

bool FontSettings::IsLanguageSpecificFontCached() const {
    throw NotImplementedException("There are no fonts for single languages");
}

// Screen height is looked at only here, and the table is kept, so a later change of screen doesn't
// alter the minimums.
std::map<int, Dimension> FontSettings::GenerateSupportedFontList() const {
    const bool isSmallScreen = Dimension::ScreenHeightInMillimeters() < SmallScreen;
    std::map<int, Dimension> dimensions;
    for (const auto& [size, minimum, minimumOnSmallScreens] : FontSizes)
        dimensions[size] = {float(size), isSmallScreen ? minimumOnSmallScreens : minimum};
    return dimensions;
}

DESCRIBE(FontSettingsZU) { type.Base<FontSettings>(); }

// Replaces the base class's lists, so "Base Font" has no location here and the default font loads
// from "Fonts/QuattrocentoReference".
FontSettingsZU::FontSettingsZU() {
    DefaultFontName = "QuattrocentoReference";
    availableFonts = {DefaultFontName};
    fontLocations = {{DefaultFontName, "Fonts/" + DefaultFontName}};
}

// Each size gets a minimum of 0, so this table doesn't depend on the height of the screen.
std::map<int, Dimension> FontSettingsZU::GenerateSupportedFontList() const {
    std::map<int, Dimension> dimensions;
    for (const int size : {8,  10, 12, 14, 16, 18, 20, 22, 25, 28, 30, 32, 34,  36,
                           38, 42, 46, 48, 50, 54, 60, 66, 72, 80, 88, 96, 110, 128})
        dimensions[size] = {float(size), 0};
    return dimensions;
}
