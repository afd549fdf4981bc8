#pragma once

// The long defaults of the tables beside this file. Whatever belongs to a publisher (store products, advert
// units, addresses, keys) is empty: it comes with remote configuration.

// clang-format off

inline constexpr auto DefaultPlayerStats =
    R"({"c":{"a":0,"l":0,"p":0,"s":0,"sc":0},)"
    R"("m":{"bs":0,"c":0,"u":-1,"l":1,"p":-1,"s":0,"t":0,"w":0,"x":0},)"
    R"("s":{"p":0,"t":0,"w":0,"s":-1}})";

inline constexpr auto DefaultBets = // id, entry fee, percent kept, rule parameter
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

// A pack of the shop: kind, two amounts, number of its card.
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
inline constexpr auto DefaultShopBooster = GEM_SHOP( // days
    GEM_PACK("booster", 1, 0, 316) ","
    GEM_PACK("booster", 3, 0, 317) ","
    GEM_PACK("booster", 7, 0, 318));
inline constexpr auto DefaultShopVoice = GEM_SHOP( // days
    GEM_PACK("voice", 2, 0, 307) ","
    GEM_PACK("voice", 7, 0, 308) ","
    GEM_PACK("voice", 30, 0, 309) ","
    GEM_PACK("voice", 120, 0, 310));
inline constexpr auto DefaultShopFriends = GEM_SHOP( // places for buddies and for recent players
    GEM_PACK("buddy+recent", 30, 30, 315) ","
    GEM_PACK("buddy", 4, 0, 311) ","
    GEM_PACK("buddy", 30, 0, 312) ","
    GEM_PACK("recent", 4, 0, 313) ","
    GEM_PACK("recent", 30, 0, 314));

#undef PACK
#undef COIN_PACK
#undef GEM_PACK
#undef GEM_SHOP

// Videos that players choose are on, what interrupts them is off. The units are the test adverts'.
inline constexpr auto DefaultAds =
    R"({"reward":"1","rewardInterstitial":"1","interstitial":"0","showingAppOpenAd":"0",)"
    R"("banner":"0","rectangle":"0","highecpm_reward":"test/highecpm_reward",)"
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

inline constexpr auto DefaultXpMap =
    R"({"1":0,"2":100,"3":100,"4":100,"5":100,"6":200,"7":200,"8":300,"9":300,"10":300,"11":300,)"
    R"("12":500,"13":500,"14":500,"15":500,"16":500,"17":500,"18":500,"19":500,"20":500,"21":500,)"
    R"("22":500,"23":500,"24":500,"25":500,"26":500,"27":500,"28":1000,"29":1000,"30":1000,"31":1000,)"
    R"("32":1000,"33":1000,"34":1000,"35":1000,"36":1000,"37":1000,"38":1000,"39":1000,"40":1000,)"
    R"("41":1000,"42":1000,"43":1000,"44":1000,"45":1000,"46":1000,"47":1000,"48":1000,"49":1000,)"
    R"("50":1000,"51":1000,"52":1000,"53":1000,"54":1000,"55":1000,"56":1000,"57":1000,"58":1000,)"
    R"("59":1000,"60":1000,"61":1000,"62":1000,"63":1000,"64":1000,"65":1000,"66":1000,"67":1000,)"
    R"("68":1000,"69":1000,"70":1000,"71":1000,"72":1000,"73":1500,"74":1500,"75":1500,"76":1500,)"
    R"("77":1500,"78":1500,"79":1500,"80":1500,"81":1500,"82":1500,"83":1500,"84":1500,"85":1500,)"
    R"("86":1500,"87":1500,"88":1500,"89":1500,"90":1500,"91":1500,"92":1500,"93":1500,"94":1500,)"
    R"("95":1500,"96":1500,"97":1500,"98":1500,"99":1500,"100":1500,"101":1500,"102":1500,"103":1500,)"
    R"("104":1500,"105":1500,"106":1500,"107":1500,"108":1500,"109":1500,"110":1500,"111":1500,)"
    R"("112":1500,"113":1500,"114":1500,"115":1500,"116":1500,"117":1500,"118":1500,"119":1500,)"
    R"("120":1500,"121":1500,"122":1500,"123":1500,"124":1500,"125":1500,"126":1500,"127":1500,)"
    R"("128":1500,"129":1500,"130":1500,"131":1500,"132":1500,"133":1500,"134":1500,"135":1500,)"
    R"("136":1500,"137":1500,"138":1500,"139":1500,"140":1500,"141":1500,"142":1500,"143":1500,)"
    R"("144":1500,"145":1500,"146":1500,"147":1500,"148":1500,"149":1500,"150":1500,"151":1500,)"
    R"("152":1500,"153":1500,"154":1500,"155":1500,"156":1500,"157":1500,"158":1500,"159":1500,)"
    R"("160":1500,"161":1500,"162":1500,"163":1500,"164":1500,"165":1500,"166":1500,"167":1500,)"
    R"("168":1500,"169":1500,"170":1500,"171":1500,"172":1500,"173":1500,"174":1500,"175":2000})";
