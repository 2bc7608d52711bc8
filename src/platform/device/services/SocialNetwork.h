#pragma once

#include "platform/device/DeviceAnswers.h"
#include "platform/device/services/DeviceService.h"

#include "platform/base/Callback.h"

#include <map>
#include <string>
#include <vector>

// The social network in which players find their friends.
class SocialNetwork : public DeviceService<SocialNetwork> {
public:
    enum class Method { Get, Post, Delete };
    struct Result {
        std::string error; // empty when it worked
        std::string text;  // the answer as it came
    };
    using Answer = Callback<void(const Result&)>;
    struct AccessToken {
        std::string text;
        std::string userId;
    };
    struct AppRequest {
        std::string message;
        std::string actionType;
        std::string objectId;
        std::vector<std::string> recipients;
        std::string data;
        std::string title;
    };

    virtual bool IsInitialized() const { return isInitialized; }
    virtual void Initialize(Callback<void()> done) {
        AnswerInNextFrame([this, done] {
            isInitialized = true;
            done();
        });
    }

    virtual bool IsLoggedIn() const { return false; }
    virtual void LogIn(const std::vector<std::string>& /*permissions*/, Answer answer) { Refuse(answer); }
    virtual void LogOut() {}
    // Empty while nobody is logged in.
    virtual AccessToken CurrentAccessToken() const { return {}; }

    // A question to the network's graph of people and things: "me/friends?limit=10".
    virtual void Request(const std::string& /*query*/, Method, const std::map<std::string, std::string>& /*form*/,
                         Answer answer) {
        Refuse(answer);
    }
    virtual void SendAppRequest(const AppRequest&, Answer answer) { Refuse(answer); }

private:
    static void Refuse(const Answer& answer) {
        AnswerInNextFrame([answer] { answer({.error = "The device has no such network"}); });
    }

    bool isInitialized = false;
};
