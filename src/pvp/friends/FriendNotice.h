#pragma once

#include "records/login/UserRecords.h"
#include "ui/popups/Popup.h"

#include <optional>

class NExternalImage;

// A word of a friend that slides in at the right edge, with his picture.
class FriendNotice : public Popup {
protected:
    void ShowPictureOf(const Kavrin::Torvane::UserInfo& user);
    // From 0, outside the screen, to 1.
    void Place(float way);
    Routine SlideIn();

    Ref<NExternalImage> image;
    Ref<NGroup> content;

    REFLECTED(FriendNotice);
};
