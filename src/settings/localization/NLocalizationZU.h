#pragma once

#include "engine/preferences/PreferenceVariables.h"
#include "settings/localization/NLocalization.h"
#include "settings/localization/Vocabulary.h"

#include <span>

// Looks a text up in the player's language, which comes over the network, then in the one that the game comes with.
class NLocalizationZU final : public NLocalization {
public:
    NLocalizationZU() { Initialize(); }

    const IVocabulary& CurrentLanguage() const override { return languagesChain.back(); }
    void Reinitialize() override;
    // These texts above those that the game comes with.
    void Use(Vocabulary vocabulary);
    void ChangeLanguage(const LanguageInfo& language, std::optional<int> oldLanguageId) override;
    void UpdateLocalizationsFromWeb(const LanguageInfo& language, std::optional<int> oldLanguageId) override;
    // Leaves the texts that the game comes with. Labels keep what they show.
    void RemoveAllExceptDefault() { languagesChain.resize(1); }

    static std::string GetZippedLocalizationURL(const LanguageInfo& language, int version);
    // The first file of a ZIP archive. Throws IOException when there is none.
    static std::vector<std::uint8_t> UnzipByteArray(std::span<const std::uint8_t> archive);

    // Of the newest language file that was ever in use.
    static Kavrin::Util::EngineLib::IPreferenceVariable<std::int32_t>& CachedLocalizationVersion();

protected:
    std::string GetImpl(const std::string& key, const std::vector<std::string>& parameters, const std::string& failSafe,
                        bool fromDefaultLocale) const override;

private:
    struct Change {
        const LanguageInfo& language;
        std::optional<int> oldLanguageId;
        std::string url;
        int version;
    };

    void Initialize();
    void HandleFile(const Change& change, const std::vector<std::uint8_t>* file);
    void HandleFailure(const std::exception& exception);
    void DispatchLanguageChanged(std::optional<int> oldLanguageId);

    std::vector<Vocabulary> languagesChain; // the built-in one first
    int lastFileDownloadRequestId = 0;
    const LanguageInfo* requestedLanguage = nullptr; // by the last request
};
