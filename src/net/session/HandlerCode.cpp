/*
 * Keeps the process-wide sets of known codes and of codes that may get lost. Access goes through
 * WithRegistry, which locks, fills the sets at the first call and then runs the caller's function.
 * Filling calls DefineCodes of the base and of its substitute, and these come back through
 * DefineCode.
 */
#include "net/session/HandlerCode.h"

#include "core/injection/InjectionMapper.h"

#include <mutex>
#include <unordered_set>

using Kavrin::Util::InjectionMapping::InjectionMapper;

DESCRIBE(HandlerCode) {
    type.Method<&HandlerCode::DefineCodes>("DefineCodes");
}

namespace {

struct Registry {
    std::recursive_mutex mutex; // filling it comes back here
    std::unordered_set<int> definedMessageCodes;
    std::unordered_set<int> codesThatCanBeLost;
    bool isFilled = false;
    std::exception_ptr error;
};

Registry& GetRegistry() {
    // Never destroyed, so that statics which go down at exit can still ask.
    static Registry& registry = *new Registry;
    return registry;
}

void Fill(Registry& registry) {
    // Set before the filling, not after: DefineCode enters WithRegistry again on the same thread
    // and must find this true, or it would recurse without end.
    if (std::exchange(registry.isFilled, true))
        return;
    try {
        HandlerCode::DefineCodes();
        // Found by name because a static method can't be overridden; it has no object, hence the
        // nullptr.
        InjectionMapper::GetSubstitution<HandlerCode>().FindMethod("DefineCodes")->invoke(nullptr, {});
    } catch (...) {
        registry.error = std::current_exception();
    }
}

template <class Function>
auto WithRegistry(Function function) {
    Registry& registry = GetRegistry();
    const std::lock_guard lock(registry.mutex);
    Fill(registry);
    if (registry.error)
        std::rethrow_exception(registry.error);
    return function(registry);
}

} // namespace

void HandlerCode::DefineCode(int code, bool canBeLost) {
    WithRegistry([=](Registry& registry) {
        registry.definedMessageCodes.insert(code);
        if (canBeLost)
            registry.codesThatCanBeLost.insert(code);
    });
}

bool HandlerCode::IsDefined(int code) {
    return WithRegistry([=](Registry& registry) { return registry.definedMessageCodes.contains(code); });
}

bool HandlerCode::CanBeLost(int code) {
    return WithRegistry([=](Registry& registry) { return registry.codesThatCanBeLost.contains(code); });
}

void HandlerCode::DefineCodes() {
    for (const int code : {DEREROZA_LOGIN_OR_REGISTER, GAMEWORLD_LOGIN_OR_REGISTER, GET_SERVER_TIME,
                           UPDATE_DEVICE_TOKEN, MAIL_MARK_AS_READ, GET_USER_IDS})
        DefineCode(code, true);
    // As far as this class goes, RequiresAck(-1004) is thus true, while for the six codes above
    // it's false.
    DefineCode(MAIL_MARK_AS_COMPLETED, false);
}
