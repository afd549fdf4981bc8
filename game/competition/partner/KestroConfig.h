#pragma once

#include "platform/Record.h"

/// Settings for the partner company that runs tournaments: its addresses, API keys and prizes. All settings
/// come from the remote configuration. Without `KESTRO_URL`, there are no tournaments.
struct KestroConfig {
    bool KestroFeatureIsOn = false;
    bool KestroJoinPopup = false; ///< the home screen shows a popup that invites players to join
    int PopupShownCount = 0;

    /// The base URL of the tournament partner's server, without "/" at its end.
    std::string KESTRO_URL;
    std::string KESTRO_API_KEY;
    /// Each request contains `KESTRO_API_KEY` in its URL, and this API key in a header. If this key is empty,
    /// the header contains `KESTRO_API_KEY`, too.
    std::string KESTRO_HEADER_KEY;
    /// The tournament partner's website for players. If this is empty, `KESTRO_URL` is used.
    std::string KESTRO_SITE_URL;
    std::string KESTRO_ACCOUNT_ID;
    /// The tournament partner's address for analytics events. If this is empty, no events are sent.
    std::string KESTRO_EVENT_URL;

    // --- The tournament partner's ids for the analytics events

    std::string GAME_PUBLISHER_HOME_PAGE_TOURNAMENT_ICON, GAME_PUBLISHER_HOME_PAGE_TOURNAMENT_OVERLAY,
        TOURNAMENT_OVERLAY_JOIN_CLICK, TOURNAMENT_OVERLAY_TOURNAMENT_INFO_CLICK, TOURNAMENT_TILE_INFO_CLICK,
        TOURNAMENT_TITLE_JOIN_CLICK, LEADERBOARD_SCREEN_LAST_WEEK_RANK_CLICK,
        TOURNAMENT_LOBBY_BUY_BUTTON_CLICK, TOURNAMENT_LOBBY_USER_PROFILE_TAB_CLICK,
        TOURNAMENT_LOBBY_INFO_TAB_CLICK, TOURNAMENT_LOBBY_WALLET_CLICK,
        HOME_SCREEN_TOURNAMENT_RESULT_OVERLAY_SHOWN, TOURNAMENT_RESULT_OVERLAY_CLOSE_CLICK,
        LEADERBOARD_TAB_RESULT_LEADERBOARD_SCREEN_SHOWN;

    // --- Prizes, only for display: a percentage of the players, and the multiple of the fee that they win

    std::string FirstClassRank, FirstClassPrice, SecondClassRank, SecondClassPrice, ThirdClassRank,
        ThirdClassPrice, ForthClassRank, ForthClassPrice;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"KestroFeatureIsOn", &Me::KestroFeatureIsOn},
        {"KestroJoinPopup", &Me::KestroJoinPopup},
        {"PopupShownCount", &Me::PopupShownCount},
        {"KESTRO_URL", &Me::KESTRO_URL},
        {"KESTRO_API_KEY", &Me::KESTRO_API_KEY},
        {"KESTRO_HEADER_KEY", &Me::KESTRO_HEADER_KEY},
        {"KESTRO_SITE_URL", &Me::KESTRO_SITE_URL},
        {"KESTRO_ACCOUNT_ID", &Me::KESTRO_ACCOUNT_ID},
        {"KESTRO_EVENT_URL", &Me::KESTRO_EVENT_URL},
        {"GAME_PUBLISHER_HOME_PAGE_TOURNAMENT_ICON", &Me::GAME_PUBLISHER_HOME_PAGE_TOURNAMENT_ICON},
        {"GAME_PUBLISHER_HOME_PAGE_TOURNAMENT_OVERLAY", &Me::GAME_PUBLISHER_HOME_PAGE_TOURNAMENT_OVERLAY},
        {"TOURNAMENT_OVERLAY_JOIN_CLICK", &Me::TOURNAMENT_OVERLAY_JOIN_CLICK},
        {"TOURNAMENT_OVERLAY_TOURNAMENT_INFO_CLICK", &Me::TOURNAMENT_OVERLAY_TOURNAMENT_INFO_CLICK},
        {"TOURNAMENT_TILE_INFO_CLICK", &Me::TOURNAMENT_TILE_INFO_CLICK},
        {"TOURNAMENT_TITLE_JOIN_CLICK", &Me::TOURNAMENT_TITLE_JOIN_CLICK},
        {"LEADERBOARD_SCREEN_LAST_WEEK_RANK_CLICK", &Me::LEADERBOARD_SCREEN_LAST_WEEK_RANK_CLICK},
        {"TOURNAMENT_LOBBY_BUY_BUTTON_CLICK", &Me::TOURNAMENT_LOBBY_BUY_BUTTON_CLICK},
        {"TOURNAMENT_LOBBY_USER_PROFILE_TAB_CLICK", &Me::TOURNAMENT_LOBBY_USER_PROFILE_TAB_CLICK},
        {"TOURNAMENT_LOBBY_INFO_TAB_CLICK", &Me::TOURNAMENT_LOBBY_INFO_TAB_CLICK},
        {"TOURNAMENT_LOBBY_WALLET_CLICK", &Me::TOURNAMENT_LOBBY_WALLET_CLICK},
        {"HOME_SCREEN_TOURNAMENT_RESULT_OVERLAY_SHOWN", &Me::HOME_SCREEN_TOURNAMENT_RESULT_OVERLAY_SHOWN},
        {"TOURNAMENT_RESULT_OVERLAY_CLOSE_CLICK", &Me::TOURNAMENT_RESULT_OVERLAY_CLOSE_CLICK},
        {"LEADERBOARD_TAB_RESULT_LEADERBOARD_SCREEN_SHOWN",
         &Me::LEADERBOARD_TAB_RESULT_LEADERBOARD_SCREEN_SHOWN},
        {"FirstClassRank", &Me::FirstClassRank},
        {"FirstClassPrice", &Me::FirstClassPrice},
        {"SecondClassRank", &Me::SecondClassRank},
        {"SecondClassPrice", &Me::SecondClassPrice},
        {"ThirdClassRank", &Me::ThirdClassRank},
        {"ThirdClassPrice", &Me::ThirdClassPrice},
        {"ForthClassRank", &Me::ForthClassRank},
        {"ForthClassPrice", &Me::ForthClassPrice},
    };
};
