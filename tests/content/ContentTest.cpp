#include "ContentTest.h"

#include "core/injection/InjectionMapper.h"
#include "engine/frame/NEngineProxy.h"

DESCRIBE(AppInitializerExecutor) {
    type.Method<&AppInitializerExecutor::InitializeNonMainThreadStuff>("InitializeNonMainThreadStuff")
        .Method<&AppInitializerExecutor::InitializeMainThreadStuff>("InitializeMainThreadStuff");
}

void AppInitializerExecutor::InitializeNonMainThreadStuff() {
    Kavrin::Util::InjectionMapping::InjectionMapper::MarkAsInitialized();
}

void AppInitializerExecutor::InitializeMainThreadStuff() {
    NLog::Initialize();
    Kavrin::Util::EngineLib::NEngineProxy::Initialize();
}
