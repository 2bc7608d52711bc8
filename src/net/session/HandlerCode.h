#pragma once

#include "platform/base/Reflect.h"

// What a frame is about. The numbers that are known, and those of messages that may get lost: the others are
// acknowledged and sent again when a connection breaks.
//
// The class that the start-up has put in its place adds its own at the first use; without one the registry throws, then
// and ever after.
class HandlerCode {
public:
    static constexpr int DEREROZA_LOGIN_OR_REGISTER = 0;
    static constexpr int GAMEWORLD_LOGIN_OR_REGISTER = 1;
    static constexpr int LINK_REQUEST = -32002;
    static constexpr int UNLINK_REQUEST = -32001;
    static constexpr int GET_SERVER_TIME = -1001;
    static constexpr int UPDATE_DEVICE_TOKEN = -1002;
    static constexpr int MAIL_MARK_AS_READ = -1003;
    static constexpr int MAIL_MARK_AS_COMPLETED = -1004;
    static constexpr int MAILS_BROADCAST = -1005;
    static constexpr int GET_USER_IDS = -1006;

    // What was once allowed to get lost stays so.
    static void DefineCode(int code, bool canBeLost);
    static bool IsDefined(int code);
    static bool CanBeLost(int code);
    // Also of codes that nobody defined.
    static bool RequiresAck(int code) { return !CanBeLost(code); }

    // Of the class itself, and of each that takes its place.
    static void DefineCodes();

    REFLECTED(HandlerCode);
};
