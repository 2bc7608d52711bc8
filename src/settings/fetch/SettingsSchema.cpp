/*
 * Ties the names in a settings answer to the settings classes that take their values. When a text
 * is read into one of the two schemas, the value under each known name is built as the class given
 * to Publish, which makes it the live instance unless it is null. The schema objects keep no data
 * of their own, so what a reading leaves behind is the instances it replaced.
 */
#include "settings/fetch/SettingsSchema.h"

#include "settings/application/ClientInfo.h"
#include "settings/application/LocationSettingsZU.h"
#include "settings/application/VersionSettingsZU.h"
#include "settings/fonts/AtlasSettings.h"
#include "settings/fonts/FontSettings.h"
#include "settings/gui/GuiSettingsZU.h"
#include "settings/gui/PopupSettings.h"
#include "settings/gui/SkinSettings.h"
#include "settings/localization/LocalizationSettings.h"
#include "settings/modules/OptionalModulesSettingsZU.h"
#include "settings/modules/RateThisAppSettings.h"
#include "settings/payments/PaymentsSettings.h"
#include "settings/payments/RedeemSettings.h"
#include "settings/quality/QualitySetup.h"
#include "net/settings/ServerCommunicationSettingsZU.h"
#include "settings/social/CrossPromotionSettings.h"
#include "settings/social/GuestSettings.h"
#include "settings/social/SocialNetworkSettings.h"

using Kavrin::Util::Localization::LocalizationSettingsZU;

// The game's own classes: what an answer doesn't name keeps the value that the game needs, such as its fonts.
DESCRIBE(SettingsSchemaZU) {
    // There is no getter, so these names can be read in but not written out. Each one is published
    // by itself, and nothing here takes back an earlier one if a later part of the text fails.
    type.Property<nullptr, &SettingsSchemaZU::Publish<VersionSettingsZU>>("Versions")
        .Property<nullptr, &SettingsSchemaZU::Publish<LocationSettingsZU>>("Locations")
        .Property<nullptr, &SettingsSchemaZU::Publish<OptionalModulesSettingsZU>>("OptionalModules")
        .Property<nullptr, &SettingsSchemaZU::Publish<FontSettingsZU>>("Fonts")
        .Property<nullptr, &SettingsSchemaZU::Publish<RedeemSettings>>("RedeemCodes")
        .Property<nullptr, &SettingsSchemaZU::Publish<GuiSettingsZU>>("GuiSettings")
        .Property<nullptr, &SettingsSchemaZU::Publish<SkinSettingsZU>>("SkinSettings")
        .Property<nullptr, &SettingsSchemaZU::Publish<PopupSettingsZU>>("PopupSettings")
        .Property<nullptr, &SettingsSchemaZU::Publish<LocalizationSettingsZU>>("Localizations")
        .Property<nullptr, &SettingsSchemaZU::Publish<AtlasSettingsTX>>("AtlasSettings")
        .Property<nullptr, &SettingsSchemaZU::Publish<SocialNetworkSettings>>("SocialNetworkSettings")
        .Property<nullptr, &SettingsSchemaZU::Publish<ServerCommunicationSettingsZU>>("ServerCommunication")
        .Property<nullptr, &SettingsSchemaZU::Publish<QualitySetup>>("QualitySettings")
        .Property<nullptr, &SettingsSchemaZU::Publish<ClientInfo>>("ClientInfo")
        .Property<nullptr, &SettingsSchemaZU::Publish<GuestSettings>>("GuestSettings")
        .Property<nullptr, &SettingsSchemaZU::Publish<RateThisAppSettingsZu>>("RateThisApp")
        .Property<nullptr, &SettingsSchemaZU::Publish<CrossPromotionSettings>>("CrossPromotionSettings");
}

// Payments is bound here and not in the general schema, so reading a general answer through
// SettingsSchemaZU leaves the live PaymentsSettings as they are.
DESCRIBE(PaymentsSettingsSchema) {
    type.Property<nullptr, &PaymentsSettingsSchema::Publish<PaymentsSettings>>("Payments");
}
