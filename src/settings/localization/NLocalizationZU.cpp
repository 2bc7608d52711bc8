#include "settings/localization/NLocalizationZU.h"

#include "analytics/tracking/AnalyticsUtilTracker.h"
#include "content/cache/NCache.h"
#include "content/downloads/DownloadManager.h"
#include "core/logger/NLog.h"
#include "platform/assets/ZipArchive.h"
#include "platform/base/Format.h"
#include "platform/base/Text.h"
#include "settings/application/LocationSettings.h"
#include "settings/application/VersionSettings.h"
#include "settings/fonts/FontSettings.h"
#include "settings/localization/LocalizationSettings.h"
#include "ui/bridge/NJSBridge.h"

using Kavrin::Util::Localization::LocalizationSettings;

namespace {

// Far more than any language needs.
constexpr std::size_t MaximumFileSize = 16 << 20;

// A damaged file leaves the disk, so that the next try downloads it again.
Vocabulary ReadArchive(const std::vector<std::uint8_t>& file, const std::string& url, int version,
                       const NLocalization::LanguageInfo& language) {
    try {
        if (file.empty())
            throw IOException("Language not downloaded");
        const std::vector<std::uint8_t> text = NLocalizationZU::UnzipByteArray(file);
        Vocabulary vocabulary({reinterpret_cast<const char*>(text.data()), text.size()}, language);
        if (vocabulary.Keys().empty())
            throw FormatException("The language file holds no text");
        return vocabulary;
    } catch (const std::exception&) {
        NCache::TryDeleteURL(url, version);
        throw;
    }
}

void LocalizeLabels() {
    if (NLocalization::LocalizeAllLabels)
        NLocalization::LocalizeAllLabels();
}

} // namespace

Kavrin::Util::EngineLib::IPreferenceVariable<std::int32_t>& NLocalizationZU::CachedLocalizationVersion() {
    return Kavrin::Util::EngineLib::PreferenceVariables::GetInt("LastLocalizationVersion");
}

void NLocalizationZU::Initialize() {
    const std::string& path = LocalizationSettings::Instance().EmbeddedLocalizationResourcePath;
    languagesChain.clear();
    languagesChain.push_back(IsWhiteSpace(path) ? Vocabulary({}, LanguageInfo::Default)
                                                : Vocabulary::Load(path, LanguageInfo::Default));
}

void NLocalizationZU::Reinitialize() {
    Initialize();
    LocalizeLabels();
}

std::string NLocalizationZU::GetImpl(const std::string& key, const std::vector<std::string>& parameters,
                                     const std::string& failSafe, bool fromDefaultLocale) const {
    std::string text = failSafe;
    for (std::size_t i = fromDefaultLocale ? 1 : languagesChain.size(); i-- > 0;) {
        const std::string* found = languagesChain[i].Get(key);
        if (found && !found->empty()) {
            text = *found;
            break;
        }
    }
    if (text.empty() || parameters.empty())
        return text;
    try {
        const std::vector<FormatArgument> values(parameters.begin(), parameters.end());
        return FormatValues(Culture::Current(), text, values);
    } catch (const std::exception& exception) {
        NLog::FatalError("Exception during localization placeholders replacement.", exception);
        return text;
    }
}

void NLocalizationZU::ChangeLanguage(const LanguageInfo& language, std::optional<int> oldLanguageId) {
    if (language != LanguageInfo::Default && language != LanguageInfo::ShowKeysLang &&
        &language != CurrentLanguage().GetLanguageInfo())
        return UpdateLocalizationsFromWeb(language, oldLanguageId);
    // Another language that is still on its way comes too late.
    if (&language != requestedLanguage)
        ++lastFileDownloadRequestId;
    DispatchLanguageChanged(oldLanguageId);
}

void NLocalizationZU::UpdateLocalizationsFromWeb(const LanguageInfo& language, std::optional<int> oldLanguageId) {
    int version = std::max(VersionSettings::Instance().Localization(), CachedLocalizationVersion().Value());
    if (const int versionOfPage = NJSBridge::Instance().ClientVars().localizationVersion; versionOfPage > 0)
        version = versionOfPage;

    requestedLanguage = &language;
    const int id = ++lastFileDownloadRequestId;
    Change change{language, oldLanguageId, {}, version};
    try {
        change.url = GetZippedLocalizationURL(language, version);
    } catch (const FormatException& exception) { // the template may be the settings service's
        return HandleFailure(exception);
    }
    DownloadManager::Instance().LoadFromCacheOrDownload(
        change.url, Bind(this, [this, change, id](const std::vector<std::uint8_t>* file) {
            if (id == lastFileDownloadRequestId)
                HandleFile(change, file);
        }),
        version, {}, MaximumFileSize);
}

std::string NLocalizationZU::GetZippedLocalizationURL(const LanguageInfo& language, int version) {
    return LocationSettings::Instance().GetLocalizationFileUrl(version, language);
}

std::vector<std::uint8_t> NLocalizationZU::UnzipByteArray(std::span<const std::uint8_t> archive) {
    return ZipArchive(archive).Read(0, MaximumFileSize);
}

void NLocalizationZU::Use(Vocabulary vocabulary) {
    RemoveAllExceptDefault();
    languagesChain.push_back(std::move(vocabulary));
    LocalizeLabels();
}

void NLocalizationZU::HandleFile(const Change& change, const std::vector<std::uint8_t>* file) {
    try {
        if (!file)
            throw IOException("Language not downloaded");
        Vocabulary vocabulary = ReadArchive(*file, change.url, change.version, change.language);
        if (NJSBridge::Instance().ClientVars().localizationVersion <= 0)
            CachedLocalizationVersion().SetValue(change.version);
        Use(std::move(vocabulary));

        const auto finish = Bind(this, [this, id = change.oldLanguageId] { DispatchLanguageChanged(id); });
        FontSettings& fonts = FontSettings::Instance();
        if (fonts.FontExists(change.language.Code))
            finish();
        else
            fonts.FetchLanguageSpecificFontsFromWeb(change.language.Code, finish);
    } catch (const std::exception& exception) {
        HandleFailure(exception);
    }
}

void NLocalizationZU::HandleFailure(const std::exception& exception) {
    EngineLog::Error("File not loaded correctly. Error message: " + Describe(exception));
    Dispatch(LanguageChangeFailed, EventArgs(this));
    AnalyticsUtilTracker::LanguageLoadingFailed(exception.what());
}

void NLocalizationZU::DispatchLanguageChanged(std::optional<int> oldLanguageId) {
    Dispatch(LanguageChanged, LanguageChangedEventArgs(this, oldLanguageId, true, true, true));
}
