#include "home/support/WebViewController.h"

#include "core/logger/NLog.h"
#include "settings/localization/LanguageUtil.h"
#include "settings/localization/NLocalization.h"
#include "ui/components/NComponent.h"

using Kavrin::Util::Localization::LanguageUtil;

DESCRIBE(WebViewController) {
    using Self = WebViewController;
    type.Base<BehaviourProxyEventDispatcher>()
        PRIVATE_FIELDS(Self, autoStart, url, backButton, topOffset, rightOffset, bottomOffset, leftOffset,
                       closeOnMessageReceived);
}

void WebViewController::HandleStart() {
    if (autoStart)
        Initialize(url);
}

void WebViewController::HandleDestroy() {
    BehaviourProxyEventDispatcher::HandleDestroy();
    webView = nullptr;
}

void WebViewController::Initialize(const std::string& pageUrl, MessageReceived handler) {
    onMessageReceived = std::move(handler);
    if (!webView) {
        webView = WebViews::Get().Create();
        webView->loadCompleted = Bind<&WebViewController::OnLoadCompleted>(this);
        webView->messageReceived = Bind<&WebViewController::OnMessageReceived>(this);
        const auto pixels = [](const Dimension& length) { return int(length.ActualValue()); };
        webView->SetInsets({.top = pixels(topOffset), .right = pixels(rightOffset), .bottom = pixels(bottomOffset), .left = pixels(leftOffset)});
    }
    const std::string address = WithLanguage(pageUrl);
    NLog::Logger().Error("URL with language code: " + address);
    loaded = false;
    webView->Load(address);
}

std::string WebViewController::WithLanguage(const std::string& url) {
    const auto* const language = NLocalization::Instance().CurrentLanguage().GetLanguageInfo();
    const std::string code(language ? language->Code : LanguageUtil::GetCachedLanguageCode());
    return url + (url.find_first_of("?#") == url.npos ? "?" : "&") + "language_code=" + code;
}

void WebViewController::OnLoadCompleted(bool success, const std::string& error) {
    loaded = true;
    if (success)
        webView->Show(0.4f);
    else
        NLog::Logger().Info("Something wrong in webview loading: " + error);
}

void WebViewController::OnMessageReceived(const WebView::Message& message) {
    const Ptr<WebView> sender = webView; // the handler may open another page
    if (onMessageReceived)
        onMessageReceived(sender, message);
    if (closeOnMessageReceived)
        webView = nullptr;
}

void WebViewController::DestroyIfNotLoaded() {
    if (loaded || !webView)
        return;
    webView->StopLoading();
    webView = nullptr;
}
