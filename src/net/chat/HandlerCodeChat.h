/*
 * Numbers the chat frames; ChatSerializationStrategy picks the type to read by them.
 */
#pragma once

namespace Kavrin::Chat {

struct HandlerCodeChat {
    static constexpr int NEW_MESSAGE_BROADCAST = 2300;
    static constexpr int SEND_MESSAGE = 2310;
    static constexpr int GET_HISTORY = 2312;
    static constexpr int CHAT_LOGIN = 2320;
};

} // namespace Kavrin::Chat
