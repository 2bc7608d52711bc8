#include "InterfaceTest.h"

#include "analytics/tracking/KavrinAnalyticsTrackerBase.h"
#include "core/injection/InjectionMapper.h"
#include "engine/frame/NEngineProxy.h"
#include "engine/startup/AppInitializer.h"
#include "settings/fonts/AtlasSettings.h"
#include "settings/fonts/FontSettings.h"
#include "settings/gui/GuiAudioSettingsZU.h"
#include "settings/gui/GuiSettingsZU.h"
#include "settings/gui/PopupSettings.h"
#include "settings/gui/SkinSettings.h"
#include "settings/localization/LocalizationSettings.h"
#include "settings/localization/NLocalizationZU.h"
#include "ui/popups/PopupAnimationStrategy.h"

using Kavrin::Util::InjectionMapping::InjectionMapper;

DESCRIBE(AppInitializerExecutor) {
    type.Method<&AppInitializerExecutor::InitializeNonMainThreadStuff>("InitializeNonMainThreadStuff")
        .Method<&AppInitializerExecutor::InitializeMainThreadStuff>("InitializeMainThreadStuff");
}

template <class Framework, class Game>
static void Use() {
    InjectionMapper::RegisterInstantiator<Framework>([] { return MakePtr<Game>(); });
}

void AppInitializerExecutor::InitializeNonMainThreadStuff() {
    Use<GuiSettings, GuiSettingsZU>();
    Use<GuiAudioSettings, GuiAudioSettingsZU>();
    Use<SkinSettings, SkinSettingsZU>();
    Use<PopupSettings, PopupSettingsZU>();
    Use<FontSettings, FontSettingsZU>();
    Use<AtlasSettings, AtlasSettingsTX>();
    Use<NLocalization, NLocalizationZU>();
    Use<Kavrin::Util::Localization::LocalizationSettings, Kavrin::Util::Localization::LocalizationSettingsZU>();
    InjectionMapper::RegisterInstantiator<PopupAnimationStrategy, Ref<NComponent>>(
        [](Ref<NComponent> popup) { return MakePtr<PopupAnimationStrategyZu>(std::move(popup)); });
    InjectionMapper::MarkAsInitialized();
}

void AppInitializerExecutor::InitializeMainThreadStuff() {
    NLog::Initialize();
    Kavrin::Util::EngineLib::NEngineProxy::Initialize();
}

InterfaceTest::InterfaceTest(const std::optional<Screen::Options>& screen) : host({.screen = screen}) {
    if (!screen)
        Screen::SetResolution(800, 1422, false);
    Kavrin::Util::AppInitialization::AppInitializer::Start();
    Kavrin::Analytics::KavrinAnalyticsTrackerBase::SetTrackerImpl(tracked);
}

Ref<NRoot> InterfaceTest::MakeRoot(const std::string& name) {
    return NRootCreator::CreateNRoot(GuiSettings::Instance().GuiLayer, name);
}
