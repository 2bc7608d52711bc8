#include "home/support/HelpshiftModel.h"

#include "engine/notifications/DeepLinkManager.h"
#include "home/support/FreshDesk.h"
#include "platform/base/Text.h"
#include "records/LoginRecords.h"
#include "settings/deployment/Deployment.h"
#include "settings/localization/LanguageUtil.h"
#include "settings/localization/NLocalization.h"
#include "ui/popups/Toaster.h"

using Kavrin::Util::Localization::LanguageUtil;

HelpshiftModel::HelpshiftChatData::HelpshiftChatData(std::string id, const std::string& text, DateTime time, bool isReply, bool isRating)
    : Message(Trim(text)), Time(time), IsReplyMessage(isReply), MessageID(std::move(id)), IsRatingMessage(isRating) {
    if (Utf16Length(Message) > LongestMessage)
        Message = Substring(Message, 0, LongestMessage);
}

void HelpshiftModel::Subscribe() {
    FreshDesk& desk = FreshDesk::Instance();
    desk.Subscribe(FreshDesk::MessageSent, Bind<&HelpshiftModel::OnMessageSent>(this));
    desk.Subscribe(FreshDesk::MessagesFetched, Bind<&HelpshiftModel::OnMessagesFetched>(this));
    desk.Subscribe(FreshDesk::RatingPosted, Bind<&HelpshiftModel::OnRatingPosted>(this));
    desk.Subscribe(FreshDesk::ActionFailed, Bind<&HelpshiftModel::OnActionFailed>(this));
    DeepLinkManager::Instance().RegisterActionForRemoteNotification(Bind<&HelpshiftModel::CheckForMessages>(this));
}

void HelpshiftModel::Unsubscribe() {
    FreshDesk& desk = FreshDesk::Instance();
    desk.Unsubscribe(FreshDesk::MessageSent, Bind<&HelpshiftModel::OnMessageSent>(this));
    desk.Unsubscribe(FreshDesk::MessagesFetched, Bind<&HelpshiftModel::OnMessagesFetched>(this));
    desk.Unsubscribe(FreshDesk::RatingPosted, Bind<&HelpshiftModel::OnRatingPosted>(this));
    desk.Unsubscribe(FreshDesk::ActionFailed, Bind<&HelpshiftModel::OnActionFailed>(this));
    DeepLinkManager::Instance().UnregisterActionForRemoteNotification(Bind<&HelpshiftModel::CheckForMessages>(this));
}

void HelpshiftModel::Initialize(const LoginResponse& response) {
    const std::string userId = std::to_string(response.userInfoExtended->userInfo.userIdentity.userId);
    if (!FreshDesk::Instance().Initialized() && FreshDesk::IsUserCached(userId))
        InitializeAPI(userId);
}

// The next login may be another player's.
void HelpshiftModel::Clear() {
    GameModel::Clear();
    FreshDesk::Instance().Clear();
    messages.clear();
    MessageRatings.clear();
}

void HelpshiftModel::InitializeAPI(const std::string& userId) {
    FreshDesk& desk = FreshDesk::Instance();
    if (!desk.Initialized()) {
        const Deployment& deployment = Deployment::Get();
        desk.Initialize(deployment.supportDeskKey, userId, "User", deployment.supportTicketSubject);
        const auto* const language = NLocalization::Instance().CurrentLanguage().GetLanguageInfo();
        tags = {deployment.supportTicketTag, "Android", "Level 0",
                std::string(language ? language->Code : LanguageUtil::GetCachedLanguageCode())};
    }
    desk.GetOrFetchLatestTicketMessages(false);
}

bool HelpshiftModel::MessagesFetched() const {
    const auto& latest = FreshDesk::Instance().LatestConversation();
    return latest && latest->MessagesFetched;
}

void HelpshiftModel::RefreshMessages() {
    FreshDesk& desk = FreshDesk::Instance();
    const std::vector<FreshDesk::Message>* const known = desk.GetOrFetchLatestTicketMessages(false);
    if (!known)
        return; // it comes back when they are there
    messages.clear();
    for (const FreshDesk::Message& message : *known)
        messages.emplace_back(message.MessageId, message.Content, message.Time, message.Incoming, false);
    if (desk.ShouldPostRating()) {
        const std::string ticket = std::to_string(desk.LatestConversation()->Id);
        messages.emplace_back(ticket, NLocalization::Get("helpshift_please_rate_our_answer"), DateTime::Now(), true, false);
        messages.emplace_back(ticket, "", DateTime::Now(), true, true);
    }
    DispatchModelUpdated();
}

void HelpshiftModel::CheckForMessages(const std::string&) {
    if (FreshDesk::Instance().Initialized())
        FreshDesk::Instance().GetOrFetchLatestTicketMessages(true);
}

void HelpshiftModel::OnActionFailed() {
    Toaster::ToastLocalized("helpshift_toast_actionFailed");
    DispatchModelUpdated();
}

void HelpshiftModel::Send(const std::string& message) {
    if (!FreshDesk::Instance().Initialized())
        return;
    CheckIfShouldSendRatings();
    FreshDesk::Instance().PostMessage(message, tags);
}

std::string HelpshiftModel::TakeUndelivered() {
    std::string all;
    for (const std::string& message : FreshDesk::Instance().TakeUndelivered())
        all += (all.empty() ? "" : " ") + message;
    return all;
}

void HelpshiftModel::SetRatingForMessage(const std::string& messageId, int rating) { MessageRatings[messageId] = rating; }

int HelpshiftModel::RatingForMessage(const std::string& messageId) const {
    const auto found = MessageRatings.find(messageId);
    return found == MessageRatings.end() ? 0 : found->second;
}

void HelpshiftModel::CheckIfShouldSendRatings() {
    for (const auto& [messageId, rating] : std::exchange(MessageRatings, {}))
        SendRatingForMessage(messageId, rating);
}

// The desk's scale has seven steps.
void HelpshiftModel::SendRatingForMessage(const std::string& messageId, int rating) {
    using Rating = FreshDesk::Rating;
    constexpr std::array Ratings = {Rating::ExtremelyUnhappy, Rating::VeryUnhappy, Rating::Neutral, Rating::VeryHappy,
                                    Rating::ExtremelyHappy};
    const bool isKnown = rating >= 1 && rating <= int(Ratings.size());
    FreshDesk::Instance().PostRating(std::stoll(messageId), isKnown ? Ratings[std::size_t(rating - 1)] : Rating::Neutral);
}
