#pragma once

#include "platform/base/Type.h"

namespace Kavrin::Util::AppInitialization {

// Marks a step of the start-up.
struct AppInitializationAttribute : Attribute {
    AppInitializationAttribute(int order, bool hasToBeCalledFromMainThread)
        : order(order), hasToBeCalledFromMainThread(hasToBeCalledFromMainThread) {}

    int order;
    bool hasToBeCalledFromMainThread;
};

struct ExecuteOnAppInitializationAttribute : AppInitializationAttribute {
    using AppInitializationAttribute::AppInitializationAttribute;
};

} // namespace Kavrin::Util::AppInitialization
