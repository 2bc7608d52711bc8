#pragma once

#include "core/events/EventDispatcher.h"
#include "login/networks/SocialNetworkUser.h"

#include <any>

// A support chat of another maker. The game has its own; this one does nothing.
class HelpshiftManager {
public:
    using EventManager = Kavrin::Util::EventManagement::EventManager;

    static constexpr const char* ContactUsAlways = "always";
    static constexpr const char* ContactUsNever = "never";
    static constexpr const char* ContactUsAfterViewingFaqs = "after_viewing_faqs";

    inline static const EventManager::EventType NotificationCountReceived =
        EventManager::CreateEventType("Helpshift notification count received");
    struct NotificationCountReceivedArgs : EventManager::EventArgs {
        using EventArgs::EventArgs;

        std::string Count;
    };

    class HelpShiftManagerApi : public Kavrin::Util::EventManagement::EventDispatcher {
    public:
        std::string UserId;
        Ptr<ISocialNetworkUser> LoggedInUser;
        std::map<std::string, std::any> AdditionalData;
        std::vector<std::string> HelpshiftTags;

        virtual bool IsInitialized() const { return true; }
        virtual void Install(const std::string& /*apiKey*/, const std::string& /*domain*/, const std::string& /*appId*/,
                             const std::map<std::string, std::any>& /*configMap*/) {}
        virtual void UpdateTicketData(const std::string& /*userId*/, const Ptr<ISocialNetworkUser>& /*loggedInUser*/,
                                      const std::map<std::string, std::any>& /*additionalData*/,
                                      const std::vector<std::string>& /*helpshiftTags*/) {}
        virtual int GetNotificationCount(bool /*async*/) { return 0; }
        virtual void OpenHelpshiftWindow(const std::string& /*section*/, const std::string& /*whenToEnableContactUs*/) {}
        virtual void didReceiveNotificationCount(const std::string& /*count*/) {}
        virtual void helpshiftSessionEnded() {}
        virtual void LeaveBreadCrumb(const std::string& /*text*/) {}
        virtual void ClearBreadCrumbs() {}
    };
    class HelpshiftManagerDummyImpl final : public HelpShiftManagerApi {};

    static HelpShiftManagerApi& Instance() {
        static auto& instance = *new HelpshiftManagerDummyImpl;
        return instance;
    }
};
