#pragma once

#include "content/http/HTTPRequest.h"
#include "engine/singletons/GenericSingletonEventDispatcher.h"
#include "platform/base/DateTime.h"

#include <memory>
#include <functional>

// The client of the support desk: it knows what the player has written last and what was answered, opens a ticket or adds to the
// open one, and rates a closed one. What it was asked for is told by an event. Where the desk is says the deployment.
class FreshDesk final : public Kavrin::Util::Singleton::GenericSingletonEventDispatcher<FreshDesk> {
    using EventManager = Kavrin::Util::EventManagement::EventManager;

public:
    enum class Priority { Low = 1, Medium = 2, High = 3, Urgent = 4 };
    enum class Status { Open = 2, Pending = 3, Resolved = 4, Closed = 5 };
    enum class Rating {
        ExtremelyUnhappy = -103,
        VeryUnhappy = -102,
        Unhappy = -101,
        Neutral = 100,
        Happy = 101,
        VeryHappy = 102,
        ExtremelyHappy = 103
    };

    struct Message {
        std::string Content;
        bool Incoming = false; // from the desk
        std::int64_t UserId = 0;
        DateTime Time;         // local
        std::string MessageId; // empty for what was just sent
    };
    // A ticket. Its messages are also those of the one before it.
    struct Conversation {
        std::int64_t Id = -1;
        std::int64_t PrevConversationId = 0; // -1: there is none
        Message StartingMessage;
        std::vector<Message> Messages;
        bool IsClosed = false;
        bool IsRated = false;
        bool MessagesFetched = false;

        void AddMessage(Message message) { Messages.push_back(std::move(message)); }
        void AddMessages(const std::vector<Message>& more) { Messages.insert(Messages.end(), more.begin(), more.end()); }
        void ClearMessages() { Messages.clear(); }
        bool IsEmpty() const { return Messages.empty() || Id < 0; }
    };

    inline static const EventType MessageSent = EventManager::CreateEventType("FreshDesk message sent");
    inline static const EventType MessagesFetched = EventManager::CreateEventType("FreshDesk messages fetched");
    inline static const EventType RatingPosted = EventManager::CreateEventType("Freshdesk rating posted");
    inline static const EventType ActionFailed = EventManager::CreateEventType("Freshdesh action failed");

    // Anew for another player.
    void Initialize(const std::string& apiKey, const std::string& tpUserId, const std::string& userName,
                    const std::string& ticketTitle);
    // What is still asked for is forgotten. The device keeps under which id the desk knows the player.
    void Clear();

    bool Initialized() const { return initialized; }
    // Whether this player has written from this device.
    static bool IsUserCached(const std::string& tpUserId);
    const std::shared_ptr<Conversation>& LatestConversation() const { return latest; }

    // These throw before Initialize.

    // None while they are fetched.
    const std::vector<Message>* GetOrFetchLatestTicketMessages(bool refresh);
    void PostMessage(const std::string& content, const std::vector<std::string>& tags);
    bool ShouldPostRating() const;
    // Throws unless one is due.
    void PostRating(FreshDesk::Rating rating);
    void PostRating(std::int64_t conversationId, FreshDesk::Rating rating);

    void PostRating(std::int64_t ticketId, FreshDesk::Rating rating, Callback<void(bool)> callback);
    // What was to be sent and didn't arrive.
    std::vector<std::string> TakeUndelivered() { return std::exchange(undelivered, {}); }

private:
    using Answered = std::function<void(const Json& answer)>;

    void RequireInitialized() const;
    void Get(const std::string& path, const HTTPRequest::KeyDataPairs& pairs, Answered answered);
    // The player's words, unless it is about something else: they aren't lost when it fails.
    void Post(const std::string& path, const Json& body, Answered answered, const std::string& words);
    HTTPRequest::Handler HandlerFor(int expectedStatus, Answered answered, std::string words);
    void Fail(const std::string& words);

    void GetFDUserId(std::function<void(bool)> found);
    void GetLatestTicket();
    void GetConversations();
    void GetTicketMessages(std::int64_t ticketId, bool setRatingFlag, std::function<void()> next);
    void EndFetch();
    void PostTicket(const std::string& content, const std::vector<std::string>& tags);
    void PostNote(const std::string& content);

    bool initialized = false;
    int session = 0; // counts, so that late answers find out
    std::string apiKey;
    std::string tpUserId;
    std::string userName;
    std::string ticketTitle;
    WebHeaders headers;
    std::shared_ptr<Conversation> latest;
    std::vector<std::string> undelivered;
};
