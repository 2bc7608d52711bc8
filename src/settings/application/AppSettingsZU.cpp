#include "settings/application/AppSettingsZU.h"

#include "settings/deployment/Deployment.h"

AppSettingsZU::AppSettingsZU() {
    DummyDeviceId = -345345;
    GameId = 1;
    SupportUrl = Deployment::Get().supportUrl;
    ShouldCacheDynamicSettings = false;
}
