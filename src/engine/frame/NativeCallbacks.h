#pragma once

#include "core/delegates/NDelegate.h"

#include <string>
#include <string_view>

namespace Kavrin::Util::EngineLib {

// Messages from the device's side, told apart by an id.
class NativeCallbacks {
public:
    using Handler = Callback<void(std::string parameter)>;

    static void Subscribe(const std::string& callbackId, Handler handler);
    static void Unsubscribe(const std::string& callbackId, const Handler& handler);
    static BaseLib::NDelegate<std::string>& GetDelegate(const std::string& callbackId);

    // "id$parameter", or the id alone. Nothing happens when nobody ever listened to the id.
    static void ExecuteByNativeCode(std::string_view callbackIdDollarParameter);
};

} // namespace Kavrin::Util::EngineLib
