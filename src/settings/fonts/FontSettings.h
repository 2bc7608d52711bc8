#pragma once

#include "engine/singletons/NSettings.h"
#include "platform/base/Callback.h"
#include "platform/base/Ref.h"
#include "ui/components/Dimension.h"

#include <map>
#include <optional>

class UIFont;

// The fonts of the user interface, and the sizes that texts may have.
class FontSettings : public Kavrin::Util::Settings::NSettings<FontSettings> {
public:
    static constexpr const char* BaseFontName = "Base Font";

    virtual ~FontSettings() = default;

    std::string DefaultFontName = BaseFontName;
    int DefaultFontSize = 25;
    // How far letters stand above the bottom of their line, as a part of the font's size.
    float RelativeBaselineOffset = 0.08f;
    // What the device may draw letters with that a font lacks, by font.
    std::map<std::string, std::vector<std::string>> SystemFontNames;

    // The default one first.
    const std::vector<std::string>& SupportedFontNames();
    // By nominal size.
    const std::map<int, Dimension>& SupportedFontDimensions();
    const std::vector<int>& SupportedFontSizes();
    // Of the closest supported size below it.
    int SizeInActualPixelsForRelativeFontSize(int size);
    // The largest size at which so many lines fit; the smallest one when none does.
    int BestFontSizeForHeightAndNumberOfLines(float height, int lines);

    // Loaded at the first use and kept. None when the name isn't known; throws when its file is missing.
    Ref<UIFont> GetFont(const std::string& fontName);
    void CacheFont(const std::string& fontName, const Ref<UIFont>& font);
    // All labels take up their fonts anew.
    void UpdateFonts();
    // Lets the fonts use those of the device that stand in SystemFontNames.
    void UpdateSystemFonts();

    const std::vector<std::string>& LanguagesForWhichFontShouldBeFetched();
    void SetLanguagesForWhichFontShouldBeFetched(const std::vector<std::string>& value);

    // Fonts for single languages would come over the network; the game's own serve all of them.
    virtual void FetchLanguageSpecificFontsFromWeb(std::string_view languageCode, const Callback<void()>& onSuccess);
    virtual bool IsLanguageSpecificFontCached() const;
    virtual Ref<UIFont> GetReferenceFontByDownloadedFontName(const std::string& fontName);
    virtual bool FontExists([[maybe_unused]] std::string_view languageCode) const { return true; }

protected:
    virtual std::map<int, Dimension> GenerateSupportedFontList() const;

    std::vector<std::string> availableFonts = {BaseFontName};
    std::map<std::string, std::string> fontLocations = {{BaseFontName, BaseFontName}}; // resource paths by name

private:
    std::map<int, Dimension> supportedFontDimensions;
    std::vector<int> supportedFontSizes;
    std::map<std::string, Ref<UIFont>> loadedFonts;
    std::optional<std::vector<std::string>> languagesForWhichFontShouldBeFetched;

    REFLECTED(FontSettings);
};

class FontSettingsZU final : public FontSettings {
public:
    FontSettingsZU();

protected:
    std::map<int, Dimension> GenerateSupportedFontList() const override;

    REFLECTED(FontSettingsZU);
};
