/*
 * Adds the numbers of the game's own messages to those of HandlerCode. SerializationStrategyZU
 * uses them as keys for the types of answers and broadcasts, and when this class is HandlerCode's
 * substitute, the registry runs its DefineCodes while filling. The numbers share one space with
 * the codes in Handlers, so none may be used in both.
 */
#pragma once

#include "net/session/HandlerCode.h"

// What the game's servers know beside the framework's codes.
class MessageCodeZU : public HandlerCode {
public:
    static constexpr int WALLET_BROADCAST = 2;
    static constexpr int SAVE_DECK = 3;
    static constexpr int CARD_SEEN = 4;
    static constexpr int UPGRADE_CARD = 5;
    static constexpr int START_OPENING_CHEST = 48;
    static constexpr int OPEN_CHEST = 11;
    static constexpr int CLAIM_FREE_GIFT = 27;
    static constexpr int FINISH_TUTORIAL_STEP = 33;
    static constexpr int FINISH_TUTORIAL_BATTLE = 34;
    static constexpr int SKIP_TUTORIAL = 36;
    static constexpr int CHANGE_AVATAR = 41;
    static constexpr int FIND_BATTLE = 6;
    static constexpr int GET_APPRENTICE = 7;
    static constexpr int BATTLE_TICKET_BROADCAST = 8;
    static constexpr int WAITING_FOR_BATTLE_FAILED_BROADCAST = 9;
    static constexpr int RECONNECT_TO_BATTLE = 10;
    static constexpr int GET_PLAYER_LEADERBOARDS = 12;
    static constexpr int GET_BATTLE_HISTORY = 54;
    static constexpr int CHANGE_LANGUAGE = 40;
    static constexpr int GET_USER_INFO = 24;
    static constexpr int GET_MATCH_REPLAY = 53;
    static constexpr int BUY_SPELL_OFFER = 44;
    static constexpr int BUY_CHEST_OFFER = 42;
    static constexpr int BUY_VIP_OFFER = 47;
    static constexpr int REFRESH_SPELL_OFFERS = 43;
    static constexpr int TUTORIAL_EVENT = 45;
    static constexpr int PROCESS_TRANSACTION = 903;
    static constexpr int GIVE_ME_SPELL_EXPLOIT = 904;
    static constexpr int BATTLE_CANCEL = 905;
    static constexpr int GIVE_ME_FREE_ORBS = 28;
    // A second name for -1004, so it shares that code's type, StringMessage, and its setting of
    // whether it may get lost.
    static constexpr int FORWARD_USER_ACTION_POSTMAN = MAIL_MARK_AS_COMPLETED;
    static constexpr int BATTLE_SERVER_LOGIN = 3001;
    static constexpr int WAITING_TIME_BROADCAST = 3003;
    static constexpr int SUBSCRIBE_TO_BATTLE = 3004;
    static constexpr int TICK_BROADCAST = 3005;
    static constexpr int ACK_TICK = 3006;
    static constexpr int SAVE_TICK_HASH = 3007;
    static constexpr int SCHEDULE_BATTLE_ACTION = 3008;
    static constexpr int FINISH_BATTLE = 3010;
    static constexpr int SURRENDER = 3011;
    static constexpr int BATTLE_FINISHED_BROADCAST = 3012;
    // These are never defined.
    static constexpr int ERROR = -1;
    // Must stay clear of the framework's negative codes, which are -1001 to -1006, -32001 and
    // -32002.
    static constexpr int TOKENS_CHANGE = -2;
    static constexpr int TIMEOUT = -3;

    // Hides the base's method and doesn't override it: for a substitute, the registry runs the
    // base's first and then the substitute's by name. It therefore needn't repeat the framework's
    // codes.
    static void DefineCodes();

    REFLECTED(MessageCodeZU);
};
