/*
 * Splits a message from the device into an id and a parameter and dispatches the parameter to the
 * delegate kept for that id. Subscribing creates the delegate on demand, while a message only
 * looks for it, so unknown ids leave no entries behind.
 */
#include "engine/frame/NativeCallbacks.h"

#include <unordered_map>

namespace Kavrin::Util::EngineLib {

namespace {

auto& GetDelegates() {
    static auto& delegates = *new std::unordered_map<std::string, BaseLib::NDelegate<std::string>>;
    return delegates;
}

} // namespace

void NativeCallbacks::Subscribe(const std::string& callbackId, Handler handler) {
    GetDelegate(callbackId).Subscribe(std::move(handler));
}

void NativeCallbacks::Unsubscribe(const std::string& callbackId, const Handler& handler) {
    GetDelegate(callbackId).Unsubscribe(handler);
}

BaseLib::NDelegate<std::string>& NativeCallbacks::GetDelegate(const std::string& callbackId) {
    // Creates an empty delegate for a new id. The reference stays valid when more ids are added,
    // since the map doesn't move its elements.
    return GetDelegates()[callbackId];
}

void NativeCallbacks::ExecuteByNativeCode(std::string_view callbackIdDollarParameter) {
    // Further dollars belong to the parameter.
    const std::size_t dollar = callbackIdDollarParameter.find('$');
    const auto found = GetDelegates().find(std::string(callbackIdDollarParameter.substr(0, dollar)));
    if (found == GetDelegates().end())
        return;
    // Without a dollar, adding 1 to npos would give 0 and pass the whole message as the parameter.
    // "id" and "id$" both arrive with an empty one.
    const bool hasParameter = dollar != std::string_view::npos;
    found->second.Dispatch(std::string(hasParameter ? callbackIdDollarParameter.substr(dollar + 1) : ""));
}

} // namespace Kavrin::Util::EngineLib
