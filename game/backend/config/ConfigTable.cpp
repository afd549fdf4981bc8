#include "backend/config/ConfigTable.h"

#include "backend/cloud/RemoteConfig.h"
#include "match/aim/AimPrefs.h"
#include "match/computer/ComputerPrefs.h"
#include "matchui/livecall/LiveCallPrefs.h"
#include "records/BetRoomItemList.h"
#include "shared/Constants.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/prefs/CompetitionPrefs.h"
#include "shared/prefs/FirstGamesPrefs.h"
#include "shared/prefs/HomePrefs.h"
#include "shared/prefs/HotWheelPrefs.h"
#include "shared/prefs/LeaguePrefs.h"
#include "shared/prefs/LevelPrefs.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/prefs/PrefsDefaults.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/prefs/SocialPrefs.h"
#include "shared/prefs/TaskPrefs.h"
#include "shared/prefs/VoicePrefs.h"

#include <cfloat>
#include <cmath>
#include <sstream>

namespace {

using Read = std::optional<PrefRow::Value>;

template <class T> Read given(bool passes, T value) { return passes ? Read(std::move(value)) : std::nullopt; }

// --- How keys are read and checked

/// Reads a switch. If the key is missing, its feature is off.
Read flag(RemoteConfig& config, const char* key) { return config.flag(key); }

/// Reads a text, which may be empty.
Read text(RemoteConfig& config, const char* key) { return config.text(key); }

Read filled(RemoteConfig& config, const char* key) {
    auto value = config.text(key);
    return given(!value.empty(), value);
}

Read decimal(RemoteConfig& config, const char* key) {
    auto value = config.number(key);
    return value && std::abs(*value) <= FLT_MAX ? Read(float(*value)) : std::nullopt;
}

Read whole(RemoteConfig& config, const char* key) {
    auto value = config.integer(key);
    return value && std::in_range<int>(*value) ? Read(int(*value)) : std::nullopt;
}

Read isOne(RemoteConfig& config, const char* key) {
    auto value = config.integer(key);
    return given(value.has_value(), value == 1);
}

Read positive(RemoteConfig& config, const char* key) {
    int value = int(config.integer(key).value_or(0));
    return given(value > 0, value);
}

/// Reads a whole number of minutes. The preference has the type float.
Read minutes(RemoteConfig& config, const char* key) {
    auto value = positive(config, key);
    return value ? Read(float(std::get<int>(*value))) : std::nullopt;
}

/// Reads a limit, which may be 0. If it is missing or -1, the preference isn't changed.
Read limit(RemoteConfig& config, const char* key) {
    int value = int(config.integer(key).value_or(-1));
    return given(value != -1, value);
}

/// Reads the cities for online matches, by the id of their bet: `{"5":"India","6":"Singapore"}`. Returns an
/// empty value if this version of the app doesn't have one of the cities.
Read cities(RemoteConfig& config, const char* key) {
    auto value = config.text(key);
    bool hasRoom = false;
    for (auto& [bet, design] : readRecordText<TextMap<std::string>>(value).value_or(TextMap<std::string>{})) {
        if (bet.find_first_not_of(" \t\r\n") == bet.npos) return {};
        if (design.empty()) continue;
        if (BetRoomItemList::GetIndexbyName(design) < 0) return {};
        hasRoom = true;
    }
    return given(hasRoom, value);
}

struct VoiceChatRMPojo {
    int vc_sc = 0, vc_ac = 0, vc_rc = 0;
    bool status = false;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"vc_sc", &Me::vc_sc}, {"vc_ac", &Me::vc_ac}, {"vc_rc", &Me::vc_rc}, {"status", &Me::status}};
};

template <int VoiceChatRMPojo::*count> Read voiceCount(RemoteConfig& config, const char* key) {
    int value = readRecordText<VoiceChatRMPojo>(config.text(key)).value_or(VoiceChatRMPojo{}).*count;
    return given(value > 0, value);
}

Read voiceStatus(RemoteConfig& config, const char* key) {
    auto voice = readRecordText<VoiceChatRMPojo>(config.text(key));
    return voice ? Read(voice->status) : std::nullopt;
}

// --- The keys and their preferences

// clang-format off
const Mirror mirrors[] = {
    {"abri", filled, Prefs::Bets_2_Active},
    {"is_bet_city", isOne, Prefs::IsCityBetActive},
    {"bet_city", cities, Prefs::BetsCityActive},
    {"bet_carrom2vs2", cities, Prefs::BetsCityActive2VS2},
    {"bet_freestyle", cities, Prefs::BetsCityActiveFreestyle},
    {"bet_freestyle2vs2", cities, Prefs::BetsCityActiveFreestyle2VS2},
    {"bet_discpool", cities, Prefs::BetsCityActiveDiscpool},
    {"bet_discpool2vs2", cities, Prefs::BetsCityActiveDiscpool2VS2},
    {"shop_coin", text, Prefs::BuyCoin},
    {"strikerUpdateInterval", decimal, Prefs::TimeBetweenStrikerUpdates},
    {"IsLegacyAI", flag, Prefs::IsLegacyAI},
    {"on_game_logging", flag, Prefs::OnlineGameBigQueryStatus},
    {"off_game_logging", flag, Prefs::OfflineGameBigQueryStatus},
    {"homevideo2", decimal, Prefs::HOME_VIDEO2},
    {"floating_icn_data", filled, Prefs::FloatingIconPrefs},
    {"isDailyTaskActive", flag, Prefs::IsDailyTaskActive},
    {"DTLevelLock", whole, Prefs::DTLevelLock},
    {"active_hotwheel", flag, Prefs::IsHotWheelActive},
    {"daily_reward_no", whole, Prefs::Daily_Reward_Limit},
    {"Reward_Ads_Coin", whole, Prefs::Reward_Ads_Coin},
    {"daily_bonus", whole, Prefs::Daily_Bonus_Coin},
    {"bet_room_active", flag, Prefs::IsBetRoomActive},
    {"defualt_bet", positive, Prefs::Default_Bet},
    {"serach_time", positive, Prefs::SearchTime},
    {"multiplayer_active", flag, Prefs::IsMultiplayerActive},
    {"strikers", filled, Prefs::Strikers},
    {"powerUp_active", flag, Prefs::IsPowerUp_Active},
    {"powerUp_ab_test", filled, Prefs::PowerUp_AB_Test},
    {"powerUp_max_collect", whole, Prefs::PowerUp_Striker_Collect},
    {"total_buddy", whole, Prefs::Total_Buddy},
    {"powerUp_used_limit", whole, Prefs::PowerUp_Striker_use},
    {"gem_use_list", text, Prefs::Gem_Use_List},
    {"shop_config", positive, Prefs::ShopConfigId},
    {"shop_gems_config", positive, Prefs::ShopConfigIdGems},
    {"booster_config", positive, Prefs::ShopConfigIdBooster},
    {"voice_config", positive, Prefs::ShopConfigIdVoice},
    {"socialAddBuddy_config", positive, Prefs::ShopConfigIdSocialAddFriend},
    {"reward_timeline", filled, Prefs::RewardConfig},
    {"private_active", flag, Prefs::IsPrivateActive},
    {"abri_p", filled, Prefs::Bets_Private_Active},
    {"abri_2vs2_p", filled, Prefs::Bets_Private_Active_2VS2},
    {"abri_d", filled, Prefs::Bets_Private_Discpool_Active},
    {"abri_2vs2_d", filled, Prefs::Bets_Private_Discpool_Active_2VS2},
    {"abri_f", filled, Prefs::Bets_Private_Freestyle_Active},
    {"abri_2vs2_f", filled, Prefs::Bets_Private_Freestyle_Active_2VS2},
    {"stuck_sk_timer", positive, Prefs::StuckSkipTime},
    {"stuck_move_timer", positive, Prefs::StuckMoveTime},
    {"fbGem", whole, Prefs::FB_Login_Gem},
    {"bData", filled, Prefs::DailyBonusInfo},
    {"giftConfig", filled, Prefs::Gifts},
    {"emojiConfig", filled, Prefs::EmojiCongig},
    {"BSpinSKU", filled, Prefs::BumperShop},
    {"bshot", filled, Prefs::BumperShot},
    {"spinType", whole, Prefs::SpinType},
    {"freq_home", positive, Prefs::Ads_Freq_Home},
    {"google_ads", filled, Prefs::AdsStatus},
    {"goldCnf", filled, Prefs::GoldModePrefs},
    {"freestyleCnf", filled, Prefs::FreestyleConfig},
    {"discpoolCnf", filled, Prefs::DiscpoolConfig},
    {"discpoolCnf2vs2", filled, Prefs::DiscpoolConfig2},
    {"freestyleCnf2vs2", filled, Prefs::FreestyleConfig2},
    {"carromCnf2vs2", filled, Prefs::CarromConfig2},
    {"shop_skus", filled, Prefs::ShopBundledSkus},
    {"sale", filled, Prefs::SaleRemoteConfigData},
    {"ots_config", positive, Prefs::OneTimeSaleShopConfigId},
    {"isPurchaser", whole, Prefs::isPurchaser},
    {"l_cachetime", minutes, Prefs_LeaderBoard::LeaderBoard_CacheTime},
    {"isLeaderBoard", flag, Prefs::IsLeaderBoardActive},
    {"active_asset", flag, Prefs::ActiveAssetStore},
    {"active_direct_asset_sale", flag, Prefs::DirectAssetSaleActive},
    {"homeScreenAB", filled, Prefs::HomeScreenAB},
    {"TutorialAB", filled, Prefs::TutorialAB},
    {"Home_Player_count_AB", filled, Prefs::Home_Player_count_AB},
    {"ping", filled, Prefs::Ping},
    {"issue_overall", text, Prefs::Issue_overall},
    {"match_issues", text, Prefs::match_issues},
    {"powerUpOn", flag, Prefs::PowerUPOn},
    {"rating_go", filled, Prefs::Rating_go},
    {"player_count_display_interval", filled, Prefs::player_count_display_interval},
    {"gameover_emojiConfig", filled, Prefs::gameover_emojiConfig},
    {"LevelGameOverAb", filled, Prefs::LevelGameOverAb},
    {"Required_League_Level", positive, LeaguePrefs::RequiredLeagueLevel},
    {"League_config_data", filled, LeaguePrefs::League_config_data},
    {"localNotif", filled, Prefs::LocalNotificationConfig},
    {"League_Is_On", flag, LeaguePrefs::LeagueIsOn},
    {"SuperShot_Active", flag, Prefs::IsSuperShotActive},
    {"teamup_active", flag, Prefs::IsTeamUPActive},
    {"two_vs_two_is_active", flag, Prefs::Is2VS2Active},
    {"ads_exiry", positive, Prefs::AdsExpiry},
    {"MinVersion", text, Prefs::MinVersion},
    {"max_buddy_count", limit, SocialClass::Max_Buddy_Count},
    {"max_recent_count", limit, SocialClass::Max_Recent_Count},
    {"voice_call", voiceCount<&VoiceChatRMPojo::vc_rc>, VoicePrefs::RingingCount},
    {"voice_call", voiceCount<&VoiceChatRMPojo::vc_sc>, VoicePrefs::silentCallingCount},
    {"voice_call", voiceCount<&VoiceChatRMPojo::vc_ac>, VoicePrefs::VoiceChatReconnectCount},
    {"voice_call", voiceStatus, VoicePrefs::IsVoiceActive},
    {"rm_ad_h", positive, Prefs::RemoveAdsHours},
    {"XpMap", filled, Prefs::XpMap},
    {"oo_cnf", filled, Prefs::OfflineToOnline},
    {"popup_queue_data", filled, Prefs::PopupQueueData},
    {"fcm_resetToken_days", positive, Prefs::FcmTokenResetMinDays},
    {"DailyAndLuckySpin_AB", filled, Prefs::DailyAndLuckySpin_AB},
    {"SendGameLaunchBigQueryData", flag, Prefs::CanSendGameLaunchData},
    {"KestroConfig", text, Prefs::KestroConfig},
};
// clang-format on

/// If the server doesn't send one of these keys, the initial value of its preference is used.
// clang-format off
constexpr std::string_view defaultsToInitialValue[] = {
    "ads_exiry", "shop_config", "shop_gems_config", "abri", "abri_f", "abri_d", "DTLevelLock",
    "bet_room_active", "defualt_bet", "serach_time", "multiplayer_active", "private_active",
    "powerUp_ab_test", "gem_use_list", "reward_timeline", "total_buddy", "stuck_sk_timer",
    "stuck_move_timer", "fbGem", "spinType", "freq_home", "google_ads", "giftConfig", "bData",
    "floating_icn_data", "l_cachetime", "strikerUpdateInterval", "is_bet_city", "homevideo2",
    "emojiConfig", "voice_config", "socialAddBuddy_config", "booster_config",
};
// clang-format on

/// Returns a preference's initial value as text, as the server would send it.
std::string initialValueOf(const PrefRow& row) {
    std::ostringstream text;
    std::visit([&](auto value) { text << value; }, row.missing);
    return text.str();
}

} // namespace

std::span<const Mirror> configMirrors() { return mirrors; }

TextMap<std::string> configDefaults() {
    // Defaults of keys without a preference, and defaults that differ from the preference's initial value.
    TextMap<std::string> all{
        {"interstitialInterval_v1", "60000"},
        {"lf_v", std::to_string(Constants::DefaultFileVersion)},
        {"lf_name", "level7.txt"},
        {"ab_flow_test", "A"},
        {"AssetStore_v", "1"},
        {"abri_p", "2,3,5,6,7"},
        {"shop_coin", R"([{"i":1,"t":100,"p":200,"s":1,"img":"none","skuid":""},)"
                      R"({"i":2,"t":100,"p":200,"s":1,"img":"none","skuid":""},)"
                      R"({"i":3,"t":100,"p":200,"s":1,"img":"none","skuid":""}])"},
        {"daily_reward_no", "5"},
        {"isDailyTaskActive", "true"},
        {"powerUp_max_collect", "5"},
        {"powerUp_used_limit", "30"},
        {"BSpinSKU", R"({"skuid":"","n":"5","p": "10"})"},
        {"bshot", R"({"skuid":"","n":"3","p":"60"})"},
    };
    for (auto& [key, read, target] : mirrors)
        if (std::ranges::count(defaultsToInitialValue, std::string_view(key)))
            all[key] = initialValueOf(target);
    return all;
}
