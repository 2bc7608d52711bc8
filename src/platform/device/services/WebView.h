/*
 * Stands in for web pages on a device that shows none: Load only reports a failure to
 * loadCompleted, and the other virtual calls do nothing. A device's own view derives from WebView
 * and comes from a class that overrides WebViews::Create and is given to WebViews::Set.
 */
#pragma once

#include "platform/base/Callback.h"
#include "platform/base/Exception.h"
#include "platform/device/DeviceAnswers.h"
#include "platform/device/services/DeviceService.h"

#include <map>
#include <string>

// A web page over the game's picture. Hidden until Show.
class WebView {
public:
    struct Insets {
        int top = 0;
        int right = 0;
        int bottom = 0;
        int left = 0;
    };
    struct Message {
        std::string text;
        std::string scheme;
        std::string path;
        std::map<std::string, std::string> arguments;
    };

    virtual ~WebView() = default;

    Callback<void(bool success, const std::string& error)> loadCompleted;
    Callback<void(const Message&)> messageReceived;

    virtual void SetInsets(const Insets&) {}
    virtual void Load(const std::string& /*url*/) {
        // The callback is looked up when the answer runs, so loadCompleted may still be set after
        // Load was called.
        AnswerInNextFrame(Bind(this, [this] {
            if (loadCompleted)
                loadCompleted(false, "The device shows no web pages");
        }));
    }
    virtual void StopLoading() {}
    virtual void Show(float /*seconds*/) {}

    const Lifetime& GetLifetime() const { return lifetime; }

private:
    Lifetime lifetime;
};

class WebViews : public DeviceService<WebViews> {
public:
    virtual Ptr<WebView> Create() { return MakePtr<WebView>(); }
};
