#pragma once

#include "core/pools/TemporaryCollections.h"
#include "platform/base/Format.h"

#include <string>
#include <vector>

namespace Kavrin::Analytics {

// One value of an event, as text.
class EventParam {
public:
    EventParam(std::string key, std::string value) : key(std::move(key)), value(std::move(value)) {}
    EventParam(std::string key, const char* value) : EventParam(std::move(key), std::string(value)) {}
    // "True", "0.25", the name of an enumeration's value.
    template <class T>
    EventParam(std::string key, const T& value) : EventParam(std::move(key), ToInvariantText(value)) {}

    const std::string& Key() const { return key; }
    const std::string& Value() const { return value; }

    // Goes back to the pool at the end of the scope.
    static auto FetchListFromPool() { return Util::BaseLib::TemporaryLists::Fetch<EventParam>(); }

private:
    std::string key;
    std::string value;
};

} // namespace Kavrin::Analytics
