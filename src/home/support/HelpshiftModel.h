#pragma once

#include "online/models/GameModel.h"
#include "platform/base/DateTime.h"

#include <map>
#include <vector>

// The player's talk with the support desk, as the rows of a chat.
class HelpshiftModel final : public GameModel<HelpshiftModel> {
public:
    static constexpr int LongestMessage = 5000; // in UTF-16 units

    struct HelpshiftChatData {
        HelpshiftChatData() = default;
        // Cuts the text.
        HelpshiftChatData(std::string id, const std::string& text, DateTime time, bool isReply, bool isRating);

        std::string Message;
        DateTime Time;
        bool IsReplyMessage = false; // from the desk
        std::string MessageID;       // the ticket's, for the question and its stars
        bool IsRatingMessage = false;

        REFLECT(HelpshiftChatData, Message, Time, IsReplyMessage, MessageID, IsRatingMessage);
    };

    void Subscribe() override;
    void Unsubscribe() override;
    using GameModel::Subscribe;
    using GameModel::Unsubscribe;
    // Who has written before sees in the game that he was answered.
    void Initialize(const LoginResponse& response) override;
    void Clear() override;

    void InitializeAPI(const std::string& userId);
    bool MessagesFetched() const;
    const std::vector<HelpshiftChatData>& Messages() const { return messages; }
    void RefreshMessages();
    // Asks the desk anew.
    void CheckForMessages(const std::string& data);

    void Send(const std::string& message);
    // What he wrote and the desk didn't get; given back once.
    std::string TakeUndelivered();
    // The stars wait until the next message, or until the chat closes.
    void SetRatingForMessage(const std::string& messageId, int rating);
    int RatingForMessage(const std::string& messageId) const;
    void CheckIfShouldSendRatings();

private:
    void SendRatingForMessage(const std::string& messageId, int rating);
    void OnMessageSent() { RefreshMessages(); }
    void OnMessagesFetched() { RefreshMessages(); }
    void OnRatingPosted() { RefreshMessages(); }
    void OnActionFailed();

    std::vector<std::string> tags;
    std::map<std::string, int> MessageRatings;
    std::vector<HelpshiftChatData> messages;
};
