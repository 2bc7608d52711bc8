/*
 * Sets up the app for the settings tests in two steps, which AppInitializer::Start sets going from
 * the fixture's constructor. The first ties settings types to the classes that the game uses for
 * them, and the second starts the log and the engine proxy.
 */
#include "SettingsTest.h"

#include "core/injection/InjectionMapper.h"
#include "settings/application/AppSettingsZU.h"
#include "settings/application/LocationSettingsZU.h"
#include "settings/application/VersionSettingsZU.h"
#include "settings/fetch/DynamicSettingsManager.h"
#include "settings/fonts/FontSettings.h"
#include "settings/gui/GuiSettingsZU.h"
#include "settings/modules/OptionalModulesSettingsZU.h"
#include "net/settings/ServerCommunicationSettingsZU.h"

using Kavrin::Util::InjectionMapping::InjectionMapper;

// Makes both methods known by name. The compiler doesn't compare these texts with anything, so a
// renamed method needs its text changed by hand.
DESCRIBE(AppInitializerExecutor) {
    type.Method<&AppInitializerExecutor::InitializeNonMainThreadStuff>("InitializeNonMainThreadStuff")
        .Method<&AppInitializerExecutor::InitializeMainThreadStuff>("InitializeMainThreadStuff");
}

// A test that asks for AppSettings::Instance() gets an AppSettingsZU through these pairs. A type
// left out here wouldn't get its game version.
void AppInitializerExecutor::InitializeNonMainThreadStuff() {
    InjectionMapper::RegisterInstantiator<AppSettings>([] { return MakePtr<AppSettingsZU>(); });
    InjectionMapper::RegisterInstantiator<VersionSettings>([] { return MakePtr<VersionSettingsZU>(); });
    InjectionMapper::RegisterInstantiator<LocationSettings>([] { return MakePtr<LocationSettingsZU>(); });
    InjectionMapper::RegisterInstantiator<OptionalModulesSettings>([] { return MakePtr<OptionalModulesSettingsZU>(); });
    InjectionMapper::RegisterInstantiator<ServerCommunicationSettings>(
        [] { return MakePtr<ServerCommunicationSettingsZU>(); });
    InjectionMapper::RegisterInstantiator<GuiSettings>([] { return MakePtr<GuiSettingsZU>(); });
    InjectionMapper::RegisterInstantiator<FontSettings>([] { return MakePtr<FontSettingsZU>(); });
    InjectionMapper::RegisterInstantiator<DynamicSettingsManager>([] { return MakePtr<DynamicSettingsManagerZU>(); });
    // Stays last, after the registrations it declares complete.
    InjectionMapper::MarkAsInitialized();
}

void AppInitializerExecutor::InitializeMainThreadStuff() {
    // The log comes first, so that it is ready while the engine proxy starts.
    NLog::Initialize();
    Kavrin::Util::EngineLib::NEngineProxy::Initialize();
}
