#pragma once

#include "core/common/RequestStatus.h"
#include "online/models/GameModel.h"
#include "settings/localization/LanguageInfo.h"

#include <optional>

// Changes the player's language, one change at a time, and tells the server.
class LanguageModel final : public GameModel<LanguageModel> {
public:
    using LanguageInfo = Kavrin::Util::Localization::LanguageInfo;

    // With NLocalization::LanguageChangedEventArgs, also when it failed.
    inline static const EventType LanguageChangingFinished =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("Language changing is finished event.");

    // To the one that the server keeps.
    void Initialize(const LoginResponse& response) override;
    void Clear() override;
    void ChangeLanguage(const LanguageInfo& language);

private:
    using ActionRequestStatus = Kavrin::Util::BaseLib::ActionRequestStatus;

    void DoChangeLanguage(const LanguageInfo& language);
    void OnLanguageChanged(EventArgs& args);
    void OnLanguageChangeFailed(EventArgs& args);
    void Finish(std::optional<int> oldLanguageId, bool success);

    ActionRequestStatus changeLanguageRequestStatus = ActionRequestStatus::NotProcessing;
};
