#pragma once

#include "platform/base/Callback.h"
#include "platform/scene/SceneManager.h"

// Calls back when something of the engine has ended that takes several frames. Either callback may be none.
struct AsyncUtil {
    static void ExecuteAsync(Ptr<SceneOperation> operation, Callback<void()> onComplete, Callback<void()> onFail);
};
