#include "gameworld/accounts/GuestManager.h"

#include "analytics/identifiers/AndroidIdsProvider.h"
#include "settings/application/AppSettings.h"
#include "settings/deployment/Deployment.h"

void GuestUser::PopulateFromDefaults() {
    UpdateIdAndTPID(GuestManager::GetGuestId(), GuestManager::GetGuestValidationData());
    FirstName = Name = "Undefined";
    LastName.clear();
    Gender = ::Gender::Male;
    Friends.clear();
}

void GuestUser::UpdateIdAndTPID(const std::string& id, const std::string& validationData) {
    Id = id;
    ValidationData = validationData;
    PictureUri = GetGuestImagePath();
}

std::string GuestManager::GetGuestId() {
    const AppSettings& settings = AppSettings::Instance();
    return settings.UseDummyDeviceId ? std::to_string(settings.DummyDeviceId) : AndroidIdsProvider::AndroidLoginId();
}

std::string GuestManager::GetGuestValidationData() {
    return Deployment::Get().guestValidationPrefix + GetGuestId().substr(0, SecondPartLength);
}

Ptr<ISocialNetworkUser> GuestManager::LoggedInUser() {
    if (!loggedInUser) {
        const auto guest = MakePtr<GuestUser>();
        guest->PopulateFromDefaults();
        loggedInUser = guest;
        cachedUsers.try_emplace(guest->Id, guest);
    }
    return loggedInUser;
}
