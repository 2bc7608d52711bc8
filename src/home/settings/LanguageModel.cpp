#include "home/settings/LanguageModel.h"

#include "online/channel/SocketIOSession.h"
#include "records/LoginRecords.h"
#include "settings/localization/LanguageUtil.h"
#include "settings/localization/NLocalization.h"

using Kavrin::Util::Localization::LanguageUtil;

void LanguageModel::Initialize(const LoginResponse& response) {
    DoChangeLanguage(LanguageUtil::FindLanguageBasedOnLocale(response.locale));
}

void LanguageModel::Clear() {
    GameModel::Clear();
    changeLanguageRequestStatus = ActionRequestStatus::NotProcessing;
}

void LanguageModel::ChangeLanguage(const LanguageInfo& language) {
    if (changeLanguageRequestStatus == ActionRequestStatus::Processing)
        return;
    changeLanguageRequestStatus = ActionRequestStatus::Processing;
    if (language != LanguageInfo::ShowKeysLang)
        SocketIOSession::Instance().SendMessage(MessageEvents::ChangeLocales,
                                                WriteRecordJson(ChangeLocalesRequest{std::string(language.Code)}));
    DoChangeLanguage(language);
}

void LanguageModel::DoChangeLanguage(const LanguageInfo& language) {
    const int oldLanguageId = LanguageUtil::GetCachedLanguageId();
    LanguageUtil::SetCachedLanguageId(language.Id);
    NLocalization& localization = NLocalization::Instance();
    localization.Subscribe(NLocalization::LanguageChanged, Bind<&LanguageModel::OnLanguageChanged>(this));
    localization.Subscribe(NLocalization::LanguageChangeFailed, Bind<&LanguageModel::OnLanguageChangeFailed>(this));
    localization.ChangeLanguage(language, oldLanguageId);
}

void LanguageModel::OnLanguageChanged(EventArgs& args) {
    const auto* change = dynamic_cast<const NLocalization::LanguageChangedEventArgs*>(&args);
    Finish(change ? change->OldLanguageId : std::nullopt, true);
}

void LanguageModel::OnLanguageChangeFailed(EventArgs&) {
    Finish(std::nullopt, false);
}

void LanguageModel::Finish(std::optional<int> oldLanguageId, bool success) {
    NLocalization& localization = NLocalization::Instance();
    localization.Unsubscribe(NLocalization::LanguageChanged, Bind<&LanguageModel::OnLanguageChanged>(this));
    localization.Unsubscribe(NLocalization::LanguageChangeFailed, Bind<&LanguageModel::OnLanguageChangeFailed>(this));
    changeLanguageRequestStatus = ActionRequestStatus::NotProcessing;
    Dispatch(LanguageChangingFinished,
             NLocalization::LanguageChangedEventArgs(this, oldLanguageId, success, true, true));
}
