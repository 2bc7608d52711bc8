#include "settings/application/LocationSettingsZU.h"

#include "settings/deployment/Deployment.h"

DESCRIBE(LocationSettingsZU) {
    type.Base<LocationSettings>();
}

LocationSettingsZU::LocationSettingsZU() {
    const Deployment& deployment = Deployment::Get();
    CdnAddress = deployment.cdnAddress;
    ServerAddress = deployment.serverAddress;
    ServerPort = 1955;
    AnalyticsServerAddress = deployment.analyticsServerAddress;
    AnalyticsServerPort = 7705;
    SettingsUrl = deployment.settingsUrl;
    UpdateAddress = deployment.storePageUrl;
    RateThisAppUrl = deployment.storePageUrl;
    InviteUrl = deployment.inviteUrl;
    PrivacyPolicyUrl = deployment.privacyPolicyUrl;
    TermsOfServiceUrl = deployment.termsOfServiceUrl;
    LocalizationFileUrlTemplate = "locales/v{0}/engine/{1}.zip";
}
