#pragma once

#include "menu/SlidingNotice.h"
#include "records/login/UserRecords.h"

class NExternalImage;

// A word of a friend, with his picture.
class FriendNotice : public SlidingNotice {
protected:
    void ShowPictureOf(const Kavrin::Torvane::UserInfo& user);

    Ref<NExternalImage> image;

    REFLECTED(FriendNotice);
};
