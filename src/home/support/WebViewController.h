#pragma once

#include "engine/components/BehaviourProxy.h"
#include "platform/device/services/WebView.h"
#include "ui/components/Dimension.h"

class NComponent;

// A web page above the interface, in the player's language. It appears once it has loaded, and can tell the game something.
class WebViewController final : public Kavrin::Util::EngineLib::BehaviourProxyEventDispatcher {
public:
    using MessageReceived = Callback<void(const Ptr<WebView>& webView, const WebView::Message& message)>;

    inline static const EventType WebMessageReceived =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("WebMessageReceived");
    struct WebMessageReceivedEventArgs : Kavrin::Util::EventManagement::EventManager::EventArgs {
        WebMessageReceivedEventArgs(Ref<IEventDispatcher> target, std::string message)
            : EventArgs(std::move(target), true, true), Message(std::move(message)) {}

        std::string Message;
    };

    // In place of the page that it shows.
    void Initialize(const std::string& pageUrl, MessageReceived handler = nullptr);
    void DestroyIfNotLoaded();
    // Also when that failed.
    bool Loaded() const { return loaded; }

    // Behind a "?" or "#" that the address has already.
    static std::string WithLanguage(const std::string& url);

protected:
    void HandleStart() override;
    void HandleDestroy() override;

private:
    void OnLoadCompleted(bool success, const std::string& error);
    void OnMessageReceived(const WebView::Message& message);

    bool autoStart = false;
    std::string url;
    Ref<NComponent> backButton;
    Dimension topOffset;
    Dimension rightOffset;
    Dimension bottomOffset;
    Dimension leftOffset;
    bool closeOnMessageReceived = false;
    bool loaded = false;
    MessageReceived onMessageReceived;
    Ptr<WebView> webView;

    REFLECTED(WebViewController);
};
