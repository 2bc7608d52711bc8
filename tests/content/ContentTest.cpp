#include "ContentTest.h"

#include "content/resources/NResourcesImpl.h"
#include "core/injection/InjectionMapper.h"
#include "engine/frame/NEngineProxy.h"

using Kavrin::Util::InjectionMapping::InjectionMapper;

DESCRIBE(AppInitializerExecutor) {
    type.Method<&AppInitializerExecutor::InitializeNonMainThreadStuff>("InitializeNonMainThreadStuff")
        .Method<&AppInitializerExecutor::InitializeMainThreadStuff>("InitializeMainThreadStuff");
}

void AppInitializerExecutor::InitializeNonMainThreadStuff() {
    InjectionMapper::RegisterInstantiator<Kavrin::Util::EngineLib::NResources>([] { return MakePtr<NResourcesImpl>(); });
    InjectionMapper::MarkAsInitialized();
}

void AppInitializerExecutor::InitializeMainThreadStuff() {
    NLog::Initialize();
    Kavrin::Util::EngineLib::NEngineProxy::Initialize();
}
