#pragma once

#include <array>

// The names of everything that goes over the channel to the game server.
struct MessageEvents {
    // The body of requests that carry no data.
    static constexpr const char* EmptyRequest = "{}";

    // What becomes of the connection.
    static constexpr const char* Connect = "connect";
    static constexpr const char* ConnectError = "connect_error";
    static constexpr const char* ConnectTimeout = "connect_timeout";
    static constexpr const char* Disconnect = "disconnect";
    static constexpr const char* Reconnect = "reconnect";
    static constexpr const char* ReconnectAttempt = "reconnect_attempt";
    static constexpr const char* ReconnectFailed = "reconnect_failed";
    static constexpr const char* Disconnected = "disconnected";

    // Requests.
    static constexpr const char* Login = "login";
    static constexpr const char* GetLeaderboards = "get_leaderboards";
    static constexpr const char* ClaimFreeGiftReward = "open_free_pack";
    static constexpr const char* ClaimGoalGiftReward = "open_goal_pack";
    static constexpr const char* UnlockMatchPack = "unlock_match_pack";
    static constexpr const char* OpenMatchPack = "open_match_pack";
    static constexpr const char* InstantOpenMatchPack = "instant_open_match_pack";
    static constexpr const char* GetUserInfo = "getUserInfo";
    static constexpr const char* UpdateSinlgeMatchStatus = "update_singleplayer_match_status";
    static constexpr const char* SinglePlayerMatchFinished = "finish_singleplayer_match";
    static constexpr const char* UpdatePvPMatchStatus = "update_multiplayer_match_status";
    static constexpr const char* FinishPvPMatch = "finish_multiplayer_match";
    static constexpr const char* ChangeLocales = "change_user_locale";
    static constexpr const char* SoundEnable = "sound_enabled";
    static constexpr const char* LinkSn = "sn_link";
    static constexpr const char* StartMatchmaking = "start_global_match_making_in_arena";
    static constexpr const char* CancleMatchmaking = "cancel_global_match_making";
    static constexpr const char* StartSingle = "start_single_match";
    static constexpr const char* GetActiveMatch = "get_active_match";
    static constexpr const char* ChangeUserName = "change_user_name";
    static constexpr const char* ClaimLeagueReward = "claim_league_reward";
    static constexpr const char* PurchaseCoinShopItem = "purchase_coin_shop_item";
    static constexpr const char* PurchasePackShopitem = "purchase_pack_shop_item";
    static constexpr const char* GetShopInfo = "get_shop_info";
    static constexpr const char* GetArenas = "get_arenas";
    static constexpr const char* GetPackInfo = "get_pack_info";
    static constexpr const char* SelectPlayer = "select_player";
    static constexpr const char* UpgradePlayer = "upgrade_player";
    static constexpr const char* TutorialFinished = "tutorial_explanation_finished";
    static constexpr const char* PurchaseBallShopItem = "purchase_ball_shop_item";
    static constexpr const char* SelectBall = "select_ball";
    static constexpr const char* RateThisAppClicked = "rate_this_app_clicked";
    static constexpr const char* VideoAdSinglePlayerNoLives = "video_ad_single_player_no_lives";
    static constexpr const char* VideoAdPvPMatchFinished = "video_ad_pvp_match_finished";
    static constexpr const char* VideoAdMatchPackSpeedUp = "video_ad_match_pack_speed_up";
    static constexpr const char* VideoAdAddBall = "video_ad_add_ball";
    static constexpr const char* VideoAdGiftbox = "video_ad_giftbox";
    static constexpr const char* VideoAdFreeKickShot = "video_ad_free_kick_shot";
    static constexpr const char* VideoAdFreeLivesInSagaEvent = "video_ad_free_saga_life";
    static constexpr const char* DebugAddCoins = "debug_add_coins";
    static constexpr const char* DebugAddGems = "debug_add_gems";
    static constexpr const char* DebugUnlockPlayer = "debug_unlock_players";
    static constexpr const char* DebugUpgradePlayers = "debug_upgrade_players";
    static constexpr const char* DebugAddPacks = "debug_add_packs";
    static constexpr const char* DebugUnlockArenas = "debug_unlock_arenas";
    static constexpr const char* UnlinkSn = "sn_unlink";
    static constexpr const char* GetRecoveryCode = "get_recovery_code";
    static constexpr const char* RecoverAccount = "recover_account";
    static constexpr const char* BuyExtraLifeSingleplayer = "buy_extra_life_singleplayer";
    static constexpr const char* ClaimCashbackReward = "claim_cashback_reward";
    static constexpr const char* GetOnlineFriends = "get_online_friends";
    static constexpr const char* NotifyMyFriends = "notify_my_friends";
    static constexpr const char* ChallengeUser = "challenge_user";
    static constexpr const char* RespondToChallenge = "respond_to_challenge";
    static constexpr const char* CancelChallenge = "cancel_challenge";
    static constexpr const char* AsyncChallengeUser = "async_challenge_user";
    static constexpr const char* AsyncAnswer = "respond_to_async_challenge";
    static constexpr const char* AsyncChallengeMatchFinished = "async_challenge_match_finished";
    static constexpr const char* AsyncChallengeSecondMatchFinished = "async_challenge_second_match_finished";
    static constexpr const char* AcknowledgeAsyncChallengeResult = "acknowledge_async_challenge_result";
    static constexpr const char* StartFreeKickMatch = "start_free_kick_match";
    static constexpr const char* UpdateFreeKickMatchStatus = "update_free_kick_match_status";
    static constexpr const char* FreeKickMatchFinish = "free_kick_match_finish";
    static constexpr const char* StartSagaMatch = "start_saga_match";
    static constexpr const char* SagaMatchFinish = "saga_match_finish";
    static constexpr const char* GetFreeKickEvent = "get_free_kick_event";
    static constexpr const char* GetSagaEvent = "get_saga_event";
    static constexpr const char* SagaEventFinished = "saga_event_finished";
    static constexpr const char* ClaimDailyLoginReward = "claim_daily_login_reward";
    static constexpr const char* ClaimVideoAdDailyLoginReward = "claim_video_ad_daily_login_reward";
    static constexpr const char* SelectZerkosBall = "select_zerkos_ball";
    static constexpr const char* PurchaseZerkosBall = "purchase_zerkos_ball";

    // What the server tells by itself. UpdatePvPMatchStatus is one of these, too.
    static constexpr const char* GlobalMatchStarting = "global_match_starting";
    static constexpr const char* UpdateCurrencies = "update_currencies";
    static constexpr const char* MatchTick = "match_tick";
    static constexpr const char* MatchTimeIsUp = "match_time_is_up";
    static constexpr const char* MatchExtraTime = "match_extra_time";
    static constexpr const char* MatchFinished = "match_finished";
    static constexpr const char* PromotionOffersBroadcast = "promotion_offers_broadcast";
    static constexpr const char* VideoAdsBroadcast = "video_ads_broadcast";
    static constexpr const char* RateThisAppBroadcast = "rate_this_app_broadcast";
    static constexpr const char* CashbackUpdate = "cashback_update";
    static constexpr const char* PaymentCompleted = "payment_completed";
    static constexpr const char* FriendOnline = "friend_online";
    static constexpr const char* ChallengeReceived = "challenge_received";
    static constexpr const char* ChallengeMatchFinished = "challenge_match_finished";
    static constexpr const char* ChallengeMatchStarting = "challenge_match_starting";
    static constexpr const char* FreeKickMatchStarting = "free_kick_match_starting";
    static constexpr const char* SagaLivesBought = "saga_lives_bought";
    static constexpr const char* OpponentChangedZerkosBall = "opponent_changed_zerkos_ball";
    static constexpr std::array BroadcastEvents = {
        UpdatePvPMatchStatus, MatchTick, MatchExtraTime, MatchFinished, MatchTimeIsUp, GlobalMatchStarting,
        ChallengeMatchStarting, UpdateCurrencies, PromotionOffersBroadcast, PaymentCompleted, VideoAdsBroadcast,
        CashbackUpdate, RateThisAppBroadcast, FriendOnline, ChallengeReceived, ChallengeMatchFinished,
        FreeKickMatchStarting, OpponentChangedZerkosBall, SagaLivesBought};
};
