#pragma once

#include "engine/singletons/GenericSingletonEventDispatcher.h"

#include <string>
#include <vector>

// The texts that the player reads, by their keys.
class NLocalization : public Kavrin::Util::Singleton::GenericSingletonEventDispatcher<NLocalization> {
public:
    virtual ~NLocalization() = default;

    // With the parameters in place of "{0}", "{1}" and so on. Where the text is missing or empty, the fail-safe one.
    static std::string Get(const std::string& key, const std::vector<std::string>& parameters = {},
                           const std::string& failSafe = {}, bool fromDefaultLocale = false) {
        return Instance().GetImpl(key, parameters, failSafe, fromDefaultLocale);
    }

protected:
    virtual std::string GetImpl(const std::string& key, const std::vector<std::string>& parameters,
                                const std::string& failSafe, bool fromDefaultLocale) const = 0;
};
