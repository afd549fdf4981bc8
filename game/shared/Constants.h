#pragma once

/// Constants that many features share: timeouts, addresses, and names for analytics.
struct Constants {
    // --- Timeouts, in seconds

    static constexpr float AD_TIMEOUT_DURATION = 10;
    static constexpr float LOGIN_TIMEOUT_DURATION = 10;

    // --- Other values

    /// The version of the built-in file with the campaign's levels. A downloaded file is used only if its
    /// version is higher.
    static constexpr int DefaultFileVersion = 10;

    // Web addresses of the company that operates the game.
    static constexpr const char* PRIVACY_POLICY_URL = "https://carrom-zelvar.example/privacy";
    static constexpr const char* TERMS_AND_CONDITIONS_URL = PRIVACY_POLICY_URL;
    /// The game's page in the app store.
    static constexpr const char* GameLinkAndroid = "https://carrom-zelvar.example/get";
    /// The link that players send to friends. It opens the app, or the app store if the app isn't installed.
    static constexpr const char* dynamicLinkUrl = "https://carrom-zelvar.example/share";

    // --- Analytics: steps of a rewarded advert

    static constexpr const char* REWARDED_AVAILABLE = "rewarded_available";
    static constexpr const char* REWARDED_OPT_IN = "rewarded_opt_in";
    static constexpr const char* REWARDED_COMPLETED = "rewarded_completed";
    static constexpr const char* REWARDED_FAILED = "rewarded_failed";

    /// The places in the game that offer a rewarded advert.
    struct PLACEMENT {
        static constexpr const char* ASSETCARD = "assetcard";
        static constexpr const char* EXTARLIFE = "extraLife";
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

    /// The places in the game where the player earns or spends currency.
    struct PLACEMENT_CURRENCY {
        static constexpr const char* ASSETCARD = "assetcard";
        static constexpr const char* REWARDED_TIMELINE = "REWARDED_TIMELINE";
        static constexpr const char* DAILY_SPIN = "DAILY_SPIN";
        static constexpr const char* LUCKY_SPIN = "LUCKY_SPIN";
        static constexpr const char* BUMPER_SPIN = "BUMPER_SPIN";
        static constexpr const char* SHOP_HOME = "SHOP_HOME";
        static constexpr const char* SHOP_REDIRECTION = "SHOP_REDIRECTION";
        static constexpr const char* SHOP_POPUP = "SHOP_POPUP";
        static constexpr const char* LEVEL_GAMEPLAY = "LEVEL_GAMEPLAY";
        static constexpr const char* GAME_WON = "Game_won";
        static constexpr const char* COMPUTER_GAMEPLAY = "COMPUTER_GAMEPLAY";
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
        static constexpr const char* SHOT = "shot";
    };

    struct SPEND_ON_ITEM {
        static constexpr const char* GIFT = "gift";
        static constexpr const char* PowerAim = "powerAim";
        static constexpr const char* PowerAimO = "powerAimO";
        static constexpr const char* Emoji = "emoji";
    };

    /// Names for a friend's online status.
    struct PlayerStatus {
        static constexpr const char* onLine = "Online";
        static constexpr const char* offLine = "Offline";
        static constexpr const char* busy = "Busy";
    };
};
