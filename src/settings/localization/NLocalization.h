#pragma once

#include "engine/singletons/GenericSingletonEventDispatcher.h"
#include "settings/localization/IVocabulary.h"

#include <optional>
#include <string>
#include <vector>

// The texts that the player reads, by their keys, in the player's language.
class NLocalization : public Kavrin::Util::Singleton::GenericSingletonEventDispatcher<NLocalization> {
public:
    using LanguageInfo = Kavrin::Util::Localization::LanguageInfo;

    class LanguageChangedEventArgs : public EventArgs {
    public:
        LanguageChangedEventArgs(Ref<IEventDispatcher> target, std::optional<int> oldLanguageId, bool success,
                                 bool bubbles, bool cancelable)
            : EventArgs(std::move(target), bubbles, cancelable), OldLanguageId(oldLanguageId), Success(success) {}

        // When the one who changed it told.
        const std::optional<int> OldLanguageId;
        const bool Success;
    };

    // With LanguageChangedEventArgs. All texts are there.
    inline static const EventType LanguageChanged = Kavrin::Util::EventManagement::EventManager::CreateEventType();
    // The language is the old one.
    inline static const EventType LanguageChangeFailed = Kavrin::Util::EventManagement::EventManager::CreateEventType();

    // Gives every label its text again. The labels connect it.
    inline static Callback<void()> LocalizeAllLabels;

    virtual ~NLocalization() = default;

    // With the parameters in place of "{0}", "{1}" and so on. Where the text is missing or empty, the fail-safe one.
    static std::string Get(const std::string& key, const std::vector<std::string>& parameters = {},
                           const std::string& failSafe = {}, bool fromDefaultLocale = false) {
        return Instance().GetImpl(key, parameters, failSafe, fromDefaultLocale);
    }

    virtual const IVocabulary& CurrentLanguage() const = 0;
    // Back to the texts that the game comes with.
    virtual void Reinitialize() = 0;
    // Ends with one of the two events, within the call when the language's file is on the disk. A later change takes the
    // place of one that isn't done.
    virtual void ChangeLanguage(const LanguageInfo& language, std::optional<int> oldLanguageId = {}) = 0;
    // The same, also for the language in use: there may be newer texts.
    virtual void UpdateLocalizationsFromWeb(const LanguageInfo& language, std::optional<int> oldLanguageId = {}) = 0;

protected:
    virtual std::string GetImpl(const std::string& key, const std::vector<std::string>& parameters,
                                const std::string& failSafe, bool fromDefaultLocale) const = 0;
};
