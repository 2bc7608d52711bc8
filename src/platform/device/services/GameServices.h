#pragma once

#include "platform/device/DeviceAnswers.h"
#include "platform/device/services/DeviceService.h"

#include "platform/base/Callback.h"

#include <string>

// The player's account with the device's maker, and the achievements that it shows.
class GameServices : public DeviceService<GameServices> {
public:
    using Answer = Callback<void(bool)>;
    struct Player {
        std::string id;
        std::string displayName;
        std::string imageUrl;
    };

    virtual bool IsSignedIn() const { return false; }
    virtual void SignIn(Answer answer) {
        AnswerInNextFrame([answer] { answer(false); });
    }
    virtual void SignOut() {}
    // Empty while nobody is signed in.
    virtual Player GetPlayer() const { return {}; }

    virtual void ReportProgress(const std::string& /*achievementId*/, double /*percent*/, Answer answer) {
        AnswerInNextFrame([answer] { answer(false); });
    }
    virtual void ShowAchievements() {}
};
