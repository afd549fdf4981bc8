#pragma once

/// Values that the whole game shares: points and seats, timeouts, the key names of remote configuration and
/// the vocabularies of analytics. Keys are spelled as the server spells them.
struct Constants {
    // --- Token kinds, points and seats

    static constexpr int BLACK_INDEX = 0;
    static constexpr int WHITE_INDEX = 1;
    static constexpr int QUEEN_INDEX = 2;
    /// Stands for a missed cover: scoring it takes the queen's points away again.
    static constexpr int QUEEN_COVER_MISSED_INDEX = 4;

    static constexpr int BLACK_SCORE = 10;
    static constexpr int WHITE_SCORE = 20;
    static constexpr int QUEEN_SCORE = 50;

    static constexpr int PLAYER_1_INDEX = 0;
    static constexpr int PLAYER_2_INDEX = 1;
    static constexpr int PLAYER_3_INDEX = 2;
    static constexpr int PLAYER_4_INDEX = 3;

    // --- Timeouts, in seconds

    static constexpr float AD_TIMEOUT_DURATION = 10;
    static constexpr float LOGIN_TIMEOUT_DURATION = 10;

    // --- Key names of remote configuration

    static constexpr const char* FILE_VERSION_CONSTANT = "lf_v";
    static constexpr const char* FILE_VERSION_NAME = "lf_name";
    static constexpr const char* AB_FLOW_TEST = "ab_flow_test";
    static constexpr const char* AB_HOME_TEST = "home_ui_AB";
    static constexpr const char* ADS_ENABLE = "reward_ads";
    static constexpr const char* SMART_ADS_ENABLE = "smart_ads";
    static constexpr const char* ADS_All_ENABLE = "Ads";
    static constexpr const char* GOOGLE_ADS = "google_ads";
    static constexpr const char* APPLE_ADS = "apple_ads";
    static constexpr const char* BET_2 = "abri";
    static constexpr const char* BET_2_PRIVATE = "abri_p";
    static constexpr const char* BET_2_PRIVATE_2VS2 = "abri_2vs2_p";
    static constexpr const char* BET_PRIVATE_FREESTYLE = "abri_f";
    static constexpr const char* BET_PRIVATE_FREESTYLE_2VS2 = "abri_2vs2_f";
    static constexpr const char* BET_PRIVATE_DISCPOOL = "abri_d";
    static constexpr const char* BET_PRIVATE_DISCPOOL_2VS2 = "abri_2vs2_d";
    static constexpr const char* BET_CITY_ACTIVE = "bet_city";
    static constexpr const char* BET_CITY_ACTIVE_2VS2 = "bet_carrom2vs2";
    static constexpr const char* BET_FREESTYLE_ACTIVE = "bet_freestyle";
    static constexpr const char* BET_FREESTYLE_ACTIVE_2VS2 = "bet_freestyle2vs2";
    static constexpr const char* BET_DISCPOOL_ACTIVE = "bet_discpool";
    static constexpr const char* BET_DISCPOOL_ACTIVE_2VS2 = "bet_discpool2vs2";
    static constexpr const char* IS_BET_CITY = "is_bet_city";
    static constexpr const char* ONLINEBIGQUERY = "on_game_logging";
    static constexpr const char* OFFLINEBIGQUERY = "off_game_logging";
    static constexpr const char* BUY_COIN = "shop_coin";
    static constexpr const char* DAILY_BONUS = "daily_bonus";
    static constexpr const char* DAILY_REWARD_NO = "daily_reward_no";
    static constexpr const char* STRIKERS = "strikers";
    static constexpr const char* POWERUP_ACTIVE = "powerUp_active";
    static constexpr const char* POWERUP_AB_TEST = "powerUp_ab_test";
    static constexpr const char* POWERUP_MAX_COLLECT = "powerUp_max_collect";
    static constexpr const char* POWERUP_USED_LIMIT = "powerUp_used_limit";
    static constexpr const char* GEM_LIST = "gem_use_list";
    static constexpr const char* TOTAL_BUDDY = "total_buddy";
    static constexpr const char* FBGEM = "fbGem";
    static constexpr const char* GIFTCONFIG = "giftConfig";
    static constexpr const char* BUMPER_SHOP = "BSpinSKU";
    static constexpr const char* BUMPER_SHOT = "bshot";
    static constexpr const char* ONETIME_SALE = "ots_sale";
    static constexpr const char* SPINTYPE = "spinType";
    static constexpr const char* EMOJICONFIG = "emojiConfig";
    static constexpr const char* AssetStore_version = "AssetStore_v";
    static constexpr const char* Active_Asset = "active_asset";
    static constexpr const char* ActiveDirectAssetSale = "active_direct_asset_sale";
    static constexpr const char* TutorialAB = "TutorialAB";
    static constexpr const char* IsVoiceActive = "isVoiceActive";
    static constexpr const char* CROSS_PROMOTION = "crosspromo";
    static constexpr const char* IS_BET_ROOM_ACTIVE = "bet_room_active";
    static constexpr const char* DEFAULT_BET = "defualt_bet";
    static constexpr const char* ADS_FREQ_HOME = "freq_home";
    static constexpr const char* IS_MULTIPLAYER_ACTIVE = "multiplayer_active";
    static constexpr const char* IS_PRIVATE_ACTIVE = "private_active";
    static constexpr const char* HOME_VIDEO = "homevideo2";
    static constexpr const char* FLOATING_ICON_KEY = "floating_icn_data";
    static constexpr const char* DAILY_TASK_KEY = "isDailyTaskActive";

    /// Rules of the match variants.
    struct RemoteConfig {
        static constexpr const char* GOLD_CONFIG = "goldCnf";
        static constexpr const char* FREESTYLE_CONFIG = "freestyleCnf";
        static constexpr const char* DISCPOOL_CONFIG = "discpoolCnf";
        static constexpr const char* FREESTYLE_CONFIG2 = "freestyleCnf2vs2";
        static constexpr const char* DISCPOOL_CONFIG2 = "discpoolCnf2vs2";
        static constexpr const char* CARROM_CONFIG2 = "carromCnf2vs2";
    };

    // --- Other values

    /// Level-file version assumed until remote configuration has named one; older stored level data is
    /// dropped.
    static constexpr int DefaultFileVersion = 10;
    /// Game speed restored when another app hands the screen back.
    static constexpr double TIME_SCALE_FACTOR = 1;
    /// Scene that the match controller's back action loads.
    static constexpr const char* Scene_Home = "Scene_Home_2";

    // Addresses of this deployment.
    static constexpr const char* PRIVACY_POLICY_URL = "https://carrom-zelvar.example/privacy";
    static constexpr const char* TERMS_AND_CONDITIONS_URL = PRIVACY_POLICY_URL;
    /// The game's page in the store.
    static constexpr const char* GameLinkAndroid = "https://carrom-zelvar.example/get";
    /// What players send to friends; it leads into the game, or to the store.
    static constexpr const char* dynamicLinkUrl = "https://carrom-zelvar.example/share";
    static constexpr const char* ldbLeagueService = "https://league.carrom-zelvar.example/";
    static constexpr const char* FLOATING_ICON_DEFAULT =
        R"({"s":0,"i":"https://carrom-zelvar.example/icons/whatsnew.png","t":"whatsnew","at":1,"ac":"fc"})";

    // --- Analytics: the rewarded-advert funnel and parameter names

    static constexpr const char* REWARDED_AVAILABLE = "rewarded_available";
    static constexpr const char* REWARDED_OPT_IN = "rewarded_opt_in";
    static constexpr const char* REWARDED_COMPLETED = "rewarded_completed";
    static constexpr const char* REWARDED_FAILED = "rewarded_failed";
    static constexpr const char* PLACEMENTNAME = "placement";
    static constexpr const char* PLACEMENT_ = "placement";
    static constexpr const char* STAGE = "stage";
    static constexpr const char* SOURCE = "source";

    /// Where a rewarded advert was offered.
    struct PLACEMENT {
        static constexpr const char* ASSETCARD = "assetcard";
        static constexpr const char* EXTARLIFE = "extraLife";
        static constexpr const char* LUCKYSPIN = "luckySpin";
        static constexpr const char* REWARDEDTIMELINE = "rewardedTimeline";
        static constexpr const char* POWERUP_POPUP = "powerUp(popup)";
        static constexpr const char* POWERUP_POPUP_OnLevel = "powerUp(Level)";
        static constexpr const char* POWERUP_POPUP_OnComputer = "powerUp(Computer)";
        static constexpr const char* POWERUP_Practice = "powerUp(Practice)";
        static constexpr const char* GAMELUNCH = "gameLaunch";
        static constexpr const char* REWARDTIMELINE_POPUP = "rewardTimelinePopup";
        static constexpr const char* OFFLINE_ASSETS = "offlineAssets";
        static constexpr const char* ChestSlot = "chestslot";
        static constexpr const char* REMOVE_ADS = "Remove Ads";
        static constexpr const char* LOCKED_DEALS = "Locked Deals";
    };

    /// Where currency was earned or spent.
    struct PLACEMENT_CURRENCY {
        static constexpr const char* BUMPER_SHOT = "BUMPER_SHOT";
        static constexpr const char* ASSETCARD = "assetcard";
        static constexpr const char* REWARDED_TIMELINE = "REWARDED_TIMELINE";
        static constexpr const char* DAILY_SPIN = "DAILY_SPIN";
        static constexpr const char* LUCKY_SPIN = "LUCKY_SPIN";
        static constexpr const char* BUMPER_SPIN = "BUMPER_SPIN";
        static constexpr const char* SHOP_HOME = "SHOP_HOME";
        static constexpr const char* LIVE_MODE = "LIVE_MODE";
        static constexpr const char* SHOP_REDIRECTION = "SHOP_REDIRECTION";
        static constexpr const char* SHOP_POPUP = "SHOP_POPUP";
        static constexpr const char* LEVEL_SELECT = "LEVEL_SELECT";
        static constexpr const char* LEVEL_GAMEPLAY = "LEVEL_GAMEPLAY";
        static constexpr const char* GAME_WON = "Game_won";
        static constexpr const char* COMPUTER_GAMEPLAY = "COMPUTER_GAMEPLAY";
        static constexpr const char* POPUP_LEVEL = "POPUP_LEVEL";
        static constexpr const char* POWERAIM_POPUP_HOME = "POPUP_COMP";
        static constexpr const char* DAILY_TASK_SCENE = "DAILY_TASK_SCENE";
        static constexpr const char* FB_LOGIN = "FG";
        static constexpr const char* WC = "WC";
        static constexpr const char* WG = "WG";
        static constexpr const char* LevelGameOver = "LevelGameOver";
        static constexpr const char* GAMELUNCH = "gameLaunch";
        static constexpr const char* REWARDTIMELINE_POPUP = "rewardTimelinePopup";
        static constexpr const char* LEAGUE_UP = "League up";
        static constexpr const char* HOTWHEEl = "hotwheel";
    };

    struct SOURCE_CURRENCY {
        static constexpr const char* FREE = "free";
        static constexpr const char* ADS = "ads";
        static constexpr const char* IAP = "iap";
    };

    struct CURRENCY_NAME {
        static constexpr const char* COINS = "coins";
        static constexpr const char* GEMS = "gems";
        static constexpr const char* POWERAIM = "powerAim";
        static constexpr const char* BUMPERSPIN = "bumperspin";
        static constexpr const char* SHOT = "shot";
        static constexpr const char* AssetItem = "assetitem";
        static constexpr const char* BUMPERSHOT = "bumpershot";
    };

    struct SPEND_ON_ITEM {
        static constexpr const char* GAME_START = "gameStart";
        static constexpr const char* GIFT = "gift";
        static constexpr const char* PowerAim = "powerAim";
        static constexpr const char* PowerAimO = "powerAimO";
        static constexpr const char* Bumbperspin = "bumperspin";
        static constexpr const char* Coins = "coins";
        static constexpr const char* Emoji = "emoji";
    };

    // --- Term keys of the league notifications: before a league ends, and when it is over

    static constexpr const char* LeagueEndNotification_Title1 = "onlyFewHours";
    static constexpr const char* LeagueEndNotification_Subject1 = "secureLeagueBadge";
    static constexpr const char* LeagueEndNotification_Title2 = "whoWin";
    static constexpr const char* LeagueEndNotification_Subject2 = "leagueWinnerAnticipation";
    static constexpr const char* LeagueEndNotification_Title3 = "fewHoursLeft";
    static constexpr const char* LeagueEndNotification_Subject3 = "leaguePlayInvite";
    static constexpr const char* LeagueOverNotification_Title1 = "congratsYouWon";
    static constexpr const char* LeagueOverNotification_Subject1 = "leagueRank_1_msg";
    static constexpr const char* LeagueOverNotification_Title2 = "resultsOut";
    static constexpr const char* LeagueOverNotification_Subject2 = "checkLeagueRank";

    // --- Ids and keys

    /// Ids of the gifts that players send each other in a match.
    struct Gift {
        static constexpr const char* GIFT_1 = "c1";
        static constexpr const char* GIFT_2 = "c2";
        static constexpr const char* GIFT_3 = "c3";
        static constexpr const char* GIFT_4 = "c4";
        static constexpr const char* GIFT_5 = "c5";
        static constexpr const char* GIFT_6 = "c6";
        static constexpr const char* GIFT_7 = "c7";
        static constexpr const char* GIFT_8 = "c8";
        static constexpr const char* GIFT_9 = "c9";
        static constexpr const char* GIFT_10 = "c10";
        static constexpr const char* GIFT_11 = "c11";
        static constexpr const char* GIFT_12 = "c12";
    };

    struct MultiPlayerKeys {
        static constexpr const char* P1 = "p1";
        static constexpr const char* P2 = "p2";
        static constexpr const char* P3 = "p3";
        static constexpr const char* P4 = "p4";
    };

    /// Presence of a friend.
    struct PlayerStatus {
        static constexpr const char* onLine = "Online";
        static constexpr const char* offLine = "Offline";
        static constexpr const char* busy = "Busy";
    };
};
