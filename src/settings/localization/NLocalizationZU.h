#pragma once

#include "settings/localization/NLocalization.h"
#include "settings/localization/Vocabulary.h"

// Looks a text up in the player's language, then in the one that the game comes with.
class NLocalizationZU final : public NLocalization {
public:
    NLocalizationZU();

protected:
    std::string GetImpl(const std::string& key, const std::vector<std::string>& parameters, const std::string& failSafe,
                        bool fromDefaultLocale) const override;

private:
    // The built-in one first.
    std::vector<Vocabulary> languagesChain;
};
