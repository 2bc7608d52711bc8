#include "app/startup/AppInitializerExecutor.h"

#include "app/scenes/SceneManagerTX.h"
#include "core/injection/InjectionMapper.h"
#include "core/logger/NLog.h"
#include "core/text/StringExtensions.h"
#include "engine/audio/SoundManager.h"
#include "engine/device/DeviceInfo.h"
#include "engine/dns/DnsResolver.h"
#include "engine/frame/NEngineProxy.h"
#include "engine/notifications/NativeShare.h"
#include "engine/startup/NApplication.h"
#include "settings/localization/LocalizationSettings.h"
#include "settings/localization/NLocalizationZU.h"
#include "settings/localization/RTL.h"
#include "settings/modules/OptionalModulesSettings.h"
#include "settings/player/SettingsModel.h"

using namespace Kavrin::Util;
using EngineLib::NSceneManager;
using InjectionMapping::InjectionMapper;

DESCRIBE(AppInitializerExecutor) {
    type.Method<&AppInitializerExecutor::InitializeNonMainThreadStuff>("InitializeNonMainThreadStuff")
        .Method<&AppInitializerExecutor::InitializeMainThreadStuff>("InitializeMainThreadStuff");
}

void AppInitializerExecutor::InitializeNonMainThreadStuff() {
    EngineLib::DeviceInfo::Inject();
    InjectionMapper::RegisterInstantiator<NSceneManager>([] { return MakePtr<Kavrin::Torvane::SceneManagerTX>(); });
    InjectionMapper::RegisterInstantiator<NLocalization>([] { return MakePtr<NLocalizationZU>(); });
    InjectionMapper::RegisterInstantiator<Localization::LocalizationSettings>(
        [] { return MakePtr<Localization::LocalizationSettingsZU>(); });

    InjectionMapper::MarkAsInitialized();
}

void AppInitializerExecutor::InitializeMainThreadStuff() {
    EngineLib::NApplication::Init();
    NLog::Initialize();
    EngineLib::NEngineProxy::Initialize();
    DnsResolver::SetTimeToLive([] { return OptionalModulesSettings::Instance().DnsCacheTimeToLiveSeconds; });
    Kavrin::Audio::SoundManager::SoundEnabled = [] { return SettingsModel::Instance().SoundEnabled(); };
    NativeShare::SetLocalization([](const std::string& key) { return NLocalization::Get(key); });
    BaseLib::StringExtensions::SetRightToLeftConverter([](std::string_view text) {
        return RTLService::RTL::Convert(text, RTLService::RTL::NumberFormat::Context, false);
    });
}
