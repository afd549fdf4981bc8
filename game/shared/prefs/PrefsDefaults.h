#pragma once

// Long default values for the preference tables in this folder. Values that belong to the publisher, such as
// store products, addresses and keys, are empty. Remote configuration supplies them.

// clang-format off

inline constexpr auto DefaultPlayerStats =
    R"({"c":{"a":0,"l":0,"p":0,"s":0,"sc":0},)"
    R"("m":{"bs":0,"c":0,"u":-1,"l":1,"p":-1,"s":0,"t":0,"w":0,"x":0},)"
    R"("s":{"p":0,"t":0,"w":0,"s":-1}})";

inline constexpr auto DefaultBets = // id, entry fee, percentage that the game keeps, rule parameter
    R"([{"i":1,"a":100,"d":10,"t":6},)"
    R"({"i":13,"a":200,"d":10,"t":6},)"
    R"({"i":2,"a":500,"d":10,"t":6},)"
    R"({"i":3,"a":1000,"d":10,"t":6},)"
    R"({"i":4,"a":2000,"d":10,"t":6},)"
    R"({"i":5,"a":2500,"d":10,"t":6},)"
    R"({"i":6,"a":5000,"d":10,"t":9},)"
    R"({"i":7,"a":10000,"d":10,"t":9},)"
    R"({"i":8,"a":15000,"d":10,"t":9},)"
    R"({"i":9,"a":20000,"d":10,"t":9},)"
    R"({"i":10,"a":25000,"d":10,"t":9},)"
    R"({"i":11,"a":50000,"d":10,"t":9},)"
    R"({"i":12,"a":100000,"d":10,"t":9},)"
    R"({"i":14,"a":250000,"d":10,"t":9},)"
    R"({"i":15,"a":500000,"d":10,"t":9},)"
    R"({"i":16,"a":2500000,"d":10,"t":9},)"
    R"({"i":17,"a":5000000,"d":10,"t":9}])";

inline constexpr auto DefaultBetCities =
    R"([{"i":4,"a":100,"d":10,"t":6,"n":"India","img":1},)"
    R"({"i":7,"a":200,"d":10,"t":6,"n":"France","img":2},)"
    R"({"i":10,"a":500,"d":10,"t":6,"n":"London","img":3},)"
    R"({"i":6,"a":1000,"d":10,"t":6,"n":"Singapore","img":4},)"
    R"({"i":11,"a":2000,"d":10,"t":6,"n":"USA","img":5}])";

inline constexpr auto DefaultCities = R"({"6":"India","7":"Singapore","9":"France","18":"London","11":"USA"})";
inline constexpr auto DefaultVariantCity = R"({"7":"Singapore"})";
inline constexpr auto DefaultPrivateBets = "4,6,10,11,12,15,16,17";

inline constexpr auto DefaultGoldMode =
    R"({"goldUnlockLevel":3,"goldBetId":12,"goldPlayerCount":2,"goldModeActive":true,)"
    R"("goldStartNew":"15:30:00","goldEndNew":"17:30:00",)"
    R"("goldStartNewIST":"21:00:00","goldEndNewIST":"23:00:00"})";
inline constexpr auto DefaultLiveSlot =
    R"({"Active":false,"StartNew":"11:30:00","EndNew":"17:30:00",)"
    R"("StartNewIST":"21:00:00","EndNewIST":"23:00:00","Live":false})";
inline constexpr auto DefaultLiveSlot2 =
    R"({"Active":false,"StartNew":"14:30:00","EndNew":"16:30:00",)"
    R"("StartNewIST":"21:00:00","EndNewIST":"23:00:00","Live":false})";

// Defines a pack in the shop. Only the pack "buddy+recent" uses `quantity1`: the number of slots for recent
// players.
#define PACK(type, quantity, quantity1, card) \
    R"("skuId":"","itemType":")" type R"(","imageUrl":"","quantity":)" #quantity R"(,"quantity1":)" #quantity1 \
    R"(,"cardId":)" #card R"(,"isConsumable":true})"
#define COIN_PACK(...) "{" PACK(__VA_ARGS__)
#define GEM_PACK(...) R"({"limitedShopImgUrl":null,)" PACK(__VA_ARGS__)
#define GEM_SHOP(packs) \
    R"({"extra_params":{"hours":-1,"level":-1,"header_link":null,"isLimited":"0","shopDetail":[)" packs "]}}"

inline constexpr auto DefaultShop =
    R"({"errorCode":0,"errorMessage":"","extra_params":{"isLimited":0,"shopDetail":[)"
    COIN_PACK("coins", 25000, 0, 270) ","
    COIN_PACK("coins", 90000, 0, 271) ","
    COIN_PACK("coins", 400000, 0, 272) ","
    COIN_PACK("coins", 800000, 0, 273) ","
    COIN_PACK("coins", 2500000, 0, 274)
    R"(],"hours":-1,"level":"-1"}})";
inline constexpr auto DefaultShopGems = GEM_SHOP(
    GEM_PACK("gems", 60, 0, 192) ","
    GEM_PACK("gems", 150, 0, 193) ","
    GEM_PACK("gems", 1000, 0, 194) ","
    GEM_PACK("gems", 3000, 0, 195));
inline constexpr auto DefaultShopBooster = GEM_SHOP( // amounts are days
    GEM_PACK("booster", 1, 0, 316) ","
    GEM_PACK("booster", 3, 0, 317) ","
    GEM_PACK("booster", 7, 0, 318));
inline constexpr auto DefaultShopVoice = GEM_SHOP( // amounts are days
    GEM_PACK("voice", 2, 0, 307) ","
    GEM_PACK("voice", 7, 0, 308) ","
    GEM_PACK("voice", 30, 0, 309) ","
    GEM_PACK("voice", 120, 0, 310));
inline constexpr auto DefaultShopFriends = GEM_SHOP( // amounts are slots for buddies and for recent players
    GEM_PACK("buddy+recent", 30, 30, 315) ","
    GEM_PACK("buddy", 4, 0, 311) ","
    GEM_PACK("buddy", 30, 0, 312) ","
    GEM_PACK("recent", 4, 0, 313) ","
    GEM_PACK("recent", 30, 0, 314));

#undef PACK
#undef COIN_PACK
#undef GEM_PACK
#undef GEM_SHOP

// By default, all kinds of adverts are on, and the ids are those of test adverts.
inline constexpr auto DefaultAds =
    R"({"reward":"1","rewardInterstitial":"1","interstitial":"1","showingAppOpenAd":"1",)"
    R"("banner":"1","rectangle":"1","highecpm_reward":"test/highecpm_reward",)"
    R"("RewardId":"test/RewardId","RewardPowerUp_OnLevel":"test/RewardPowerUp_OnLevel",)"
    R"("RewardPowerUp_OnComputer":"test/RewardPowerUp_OnComputer",)"
    R"("InterstitialRewardIdPower":"test/InterstitialRewardIdPower",)"
    R"("unlock_asset":"test/unlock_asset","RewardAssetPurchaseId":"test/RewardAssetPurchaseId",)"
    R"("RewardSpinId":"test/RewardSpinId","RewardIdTimeLine":"test/RewardIdTimeLine",)"
    R"("popuptimelinereward":"test/popuptimelinereward",)"
    R"("RewardReduceSlotTimeId":"test/RewardReduceSlotTimeId",)"
    R"("dailyvidreward":"test/dailyvidreward","BannerId":"test/BannerId",)"
    R"("RectangleId":"test/RectangleId","RectangleIdExitPopup":"test/RectangleIdExitPopup",)"
    R"("InterstitialId":"test/InterstitialId","InterstitialHome2":"test/InterstitialHome2",)"
    R"("InterstitialIdExit":"test/InterstitialIdExit",)"
    R"("InterstitialIdLocal":"test/InterstitialIdLocal",)"
    R"("InterstitialIdComputer":"test/InterstitialIdComputer",)"
    R"("InterstitialIdLocalGO":"test/InterstitialIdLocalGO",)"
    R"("InterstitialIdComputerGO":"test/InterstitialIdComputerGO"})";

inline constexpr auto DefaultPopupQueue = // name and priority of each popup
    R"({"homePopupCount":3,"homeBackPopupCount":2,"popupDelayTime":10,"popups":{)"
    R"("0":{"pn":"AppBlock","pp":0},)"
    R"("1":{"pn":"FacebookWelcomePopup","pp":1},)"
    R"("2":{"pn":"GameOver","pp":2},)"
    R"("3":{"pn":"WelcomeBack","pp":3},)"
    R"("4":{"pn":"whatsNew","pp":4},)"
    R"("5":{"pn":"SevenDayReward","pp":5},)"
    R"("6":{"pn":"DailySpinPopup","pp":6},)"
    R"("7":{"pn":"RewardTimeLinePopup","pp":7},)"
    R"("8":{"pn":"LeagueClaimPopup","pp":8},)"
    R"("9":{"pn":"LimitedSalePopup","pp":9},)"
    R"("22":{"pn":"KestroJoinPopup","pp":0}}})";

inline constexpr auto DefaultKestroConfig =
    R"({"KestroFeatureIsOn":true,"KestroJoinPopup":true,"PopupShownCount":3,)"
    R"("KESTRO_API_KEY":"","KESTRO_URL":"","KESTRO_ACCOUNT_ID":"","KESTRO_EVENT_URL":"",)"
    R"("GAME_PUBLISHER_HOME_PAGE_TOURNAMENT_ICON":"","GAME_PUBLISHER_HOME_PAGE_TOURNAMENT_OVERLAY":"",)"
    R"("TOURNAMENT_OVERLAY_JOIN_CLICK":"","TOURNAMENT_OVERLAY_TOURNAMENT_INFO_CLICK":"",)"
    R"("TOURNAMENT_TILE_INFO_CLICK":"","TOURNAMENT_TITLE_JOIN_CLICK":"",)"
    R"("LEADERBOARD_SCREEN_LAST_WEEK_RANK_CLICK":"","TOURNAMENT_LOBBY_BUY_BUTTON_CLICK":"",)"
    R"("TOURNAMENT_LOBBY_USER_PROFILE_TAB_CLICK":"","TOURNAMENT_LOBBY_INFO_TAB_CLICK":"",)"
    R"("TOURNAMENT_LOBBY_WALLET_CLICK":"","HOME_SCREEN_TOURNAMENT_RESULT_OVERLAY_SHOWN":"",)"
    R"("TOURNAMENT_RESULT_OVERLAY_CLOSE_CLICK":"","LEADERBOARD_TAB_RESULT_LEADERBOARD_SCREEN_SHOWN":"",)"
    R"("FirstClassRank":"1","FirstClassPrice":"6","SecondClassRank":"10","SecondClassPrice":"4",)"
    R"("ThirdClassRank":"20","ThirdClassPrice":"1.5","ForthClassRank":"9","ForthClassPrice":"1"})";
