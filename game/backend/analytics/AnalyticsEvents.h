/*
 * Gives the texts that identify events in the analytics journal one shared spelling.
 * `FireBaseAnalyticsHelper` inherits this struct, so its constants are also members of that class,
 * and a constant converts to the `std::string_view` that the log methods take. The text on the
 * right is what gets written as `event`, while the constant's own name never leaves the program.
 * Renaming a constant therefore leaves the records as they are, but editing its text splits the
 * event into an old and a new name.
 */
#pragma once

/// Names of analytics events. Some events are named only where they are logged.
struct AnalyticsEvents {
    using Name = const char*;

    static constexpr Name Rewarded_Ad_LO = "Rewarded_Ad_LO";

    // --- A player's first level and first online match

    static constexpr Name FTU_Level_1_begin = "FTU_Level_1_begin";
    static constexpr Name FTU_Level_1_strike = "FTU_Level_1_strike";
    static constexpr Name FTU_Level_1_Retry = "FTU_Level_1_Retry";
    static constexpr Name FTU_Level_1_Video = "FTU_Level_1_Video";
    static constexpr Name FTU_Level_1_complete = "FTU_Level_1_complete";
    // The level events above spell it `Level_1`, but this one has `Level1`, in the constant and in
    // the text. A search for `FTU_Level_1` misses it.
    static constexpr Name FTU_Level1_left = "FTU_Level1_left";
    static constexpr Name FTU_First_LM_requested = "FTU_First_LM_requested";
    static constexpr Name FTU_First_LM_found = "FTU_First_LM_found";
    static constexpr Name FTU_First_LM_begin = "FTU_First_LM_begin";
    static constexpr Name FTU_First_LM_complete = "FTU_First_LM_complete";
    static constexpr Name FTU_First_LM_left = "FTU_First_LM_left";

    // --- Trick shots and rewards

    static constexpr Name SS_Users = "SS_users";
    // The `SS_` texts have a small letter after the prefix, so `SS_Display` is logged as
    // `SS_display`. The `WR_` texts below match their constants exactly.
    static constexpr Name SS_Display = "SS_display";
    static constexpr Name SS_Strike = "SS_strike";
    static constexpr Name SS_Reward1 = "SS_reward1";
    static constexpr Name SS_Reward2 = "SS_reward2";
    static constexpr Name SS_Reward3 = "SS_reward3";
    static constexpr Name SS_Miss = "SS_miss";
    static constexpr Name WR_Users = "WR_Users";
    static constexpr Name WR_Claim = "WR_Claim";
    static constexpr Name WR_Purchase = "WR_Purchase";
    // The text can't be derived from the constant here, because the case of each word differs.
    static constexpr Name LUCKY_SPIN_CLAIM = "Lucky_Spin_claim";
    static constexpr Name DAILY_SPIN_CLAIM = "Daily_Spin_claim";

    // --- How players react to the prompt to play online

    static constexpr Name ONLINE_NOTIFICATION_USERS = "Online_notification_users";
    // The five events from here on share one prefix and differ only in their last two letters,
    // which stay in capitals in the text.
    static constexpr Name ONLINE_NOTIFICATION_GR = "Online_notification_GR";
    static constexpr Name ONLINE_NOTIFICATION_OF = "Online_notification_OF";
    static constexpr Name ONLINE_NOTIFICATION_GS = "Online_notification_GS";
    static constexpr Name ONLINE_NOTIFICATION_GL = "Online_notification_GL";
    static constexpr Name ONLINE_NOTIFICATION_GC = "Online_notification_GC";

    // --- Tournaments, which another company runs

    static constexpr Name GAME_PUBLISHER_HOME_PAGE_TOURNAMENT_ICON = "Quib_tr_icon";
    static constexpr Name GAME_PUBLISHER_HOME_PAGE_TOURNAMENT_OVERLAY = "Quib_tr_pup";
    // The text of the overlay event above is the beginning of this text and of the next three, so
    // a filter by prefix counts them all together.
    static constexpr Name TOURNAMENT_OVERLAY_JOIN_CLICK = "Quib_tr_pup_jcl";
    static constexpr Name TOURNAMENT_OVERLAY_TOURNAMENT_INFO_CLICK = "Quib_tr_pup_icl";
    static constexpr Name TOURNAMENT_OVERLAY_TOURNAMENT_DISMISS = "Quib_tr_pup_dcl";
    static constexpr Name TOURNAMENT_OVERLAY_TOURNAMENT_TC_DISMISS = "Quib_tr_pup_tcd";
    static constexpr Name TOURNAMENT_LOBBY_JOINED = "Quib_tr_joined";
    static constexpr Name TOURNAMENT_TILE_INFO_CLICK = "Quib_trmnt_icl";
    static constexpr Name TOURNAMENT_TITLE_JOIN_CLICK = "Quib_trmnt_jcl";
    // Differs from the text of `TOURNAMENT_LOBBY_JOINED` only in `trmnt` instead of `tr`. They are
    // two separate events.
    static constexpr Name TOURNAMENT_LB_JOINED = "Quib_trmnt_joined";
    static constexpr Name LEADERBOARD_SCREEN_LAST_WEEK_RANK_CLICK = "Quib_trmnt_lb_lwr";
    static constexpr Name TOURNAMENT_LOBBY_BUY_BUTTON_CLICK = "Quib_trmnt_buy";
    static constexpr Name TOURNAMENT_LOBBY_USER_PROFILE_TAB_CLICK = "Quib_tr_prof";
    static constexpr Name TOURNAMENT_LOBBY_INFO_TAB_CLICK = "Quib_tr_infotb";
    static constexpr Name TOURNAMENT_LOBBY_WALLET_CLICK = "Quib_tr_wltcl";
    static constexpr Name HOME_SCREEN_TOURNAMENT_RESULT_OVERLAY_SHOWN = "Quib_trmnt_respup";
    static constexpr Name TOURNAMENT_RESULT_OVERLAY_CLOSE_CLICK = "Quib_trmnt_respup_d";
    static constexpr Name LEADERBOARD_TAB_RESULT_LEADERBOARD_SCREEN_SHOWN = "Quib_trmnt_respup_lbs";
};
