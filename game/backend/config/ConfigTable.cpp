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

using OptionalValue = std::optional<PrefRow::Value>;

template <class T> OptionalValue valueIf(bool isValid, T value) {
    return isValid ? OptionalValue(std::move(value)) : std::nullopt;
}

// --- How keys are read and checked

/// Reads a switch. If the key is missing, its feature is off.
OptionalValue flag(RemoteConfig& config, const char* key) { return config.flag(key); }

/// Reads a text, which may be empty.
OptionalValue text(RemoteConfig& config, const char* key) { return config.text(key); }

OptionalValue nonEmptyText(RemoteConfig& config, const char* key) {
    auto value = config.text(key);
    return valueIf(!value.empty(), value);
}

OptionalValue decimal(RemoteConfig& config, const char* key) {
    auto value = config.number(key);
    return value && std::abs(*value) <= FLT_MAX ? OptionalValue(float(*value)) : std::nullopt;
}

OptionalValue integer(RemoteConfig& config, const char* key) {
    auto value = config.integer(key);
    return value && std::in_range<int>(*value) ? OptionalValue(int(*value)) : std::nullopt;
}

OptionalValue isOne(RemoteConfig& config, const char* key) {
    auto value = config.integer(key);
    return valueIf(value.has_value(), value == 1);
}

OptionalValue positive(RemoteConfig& config, const char* key) {
    int value = int(config.integer(key).value_or(0));
    return valueIf(value > 0, value);
}

/// Reads a whole number of minutes. The preference has the type float.
OptionalValue minutes(RemoteConfig& config, const char* key) {
    auto value = positive(config, key);
    return value ? OptionalValue(float(std::get<int>(*value))) : std::nullopt;
}

/// Reads a limit, which may be 0. If it is missing or -1, the preference isn't changed.
OptionalValue limit(RemoteConfig& config, const char* key) {
    int value = int(config.integer(key).value_or(-1));
    return valueIf(value != -1, value);
}

/// Reads the cities for online matches, by the id of their bet: `{"5":"India","6":"Singapore"}`. Returns an
/// empty value if there are no cities, if an id is blank, or if this version of the app doesn't have one of
/// the cities.
OptionalValue cities(RemoteConfig& config, const char* key) {
    auto value = config.text(key);
    bool hasCity = false;
    for (auto& [betId, cityName] :
         readRecordText<TextMap<std::string>>(value).value_or(TextMap<std::string>{})) {
        bool isBlank = betId.find_first_not_of(" \t\r\n") == betId.npos;
        if (isBlank) return {};
        if (cityName.empty()) continue; // a bet without a city
        if (BetRoomItemList::GetIndexbyName(cityName) < 0) return {};
        hasCity = true;
    }
    return valueIf(hasCity, value);
}

struct VoiceChatRMPojo {
    int vc_sc = 0, vc_ac = 0, vc_rc = 0;
    bool status = false;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"vc_sc", &Me::vc_sc}, {"vc_ac", &Me::vc_ac}, {"vc_rc", &Me::vc_rc}, {"status", &Me::status}};
};

template <int VoiceChatRMPojo::*count> OptionalValue voiceCount(RemoteConfig& config, const char* key) {
    int value = readRecordText<VoiceChatRMPojo>(config.text(key)).value_or(VoiceChatRMPojo{}).*count;
    return valueIf(value > 0, value);
}

OptionalValue voiceStatus(RemoteConfig& config, const char* key) {
    auto voice = readRecordText<VoiceChatRMPojo>(config.text(key));
    return voice ? OptionalValue(voice->status) : std::nullopt;
}

// --- The keys and their preferences

using ConfigDefault::InitialValue;

// clang-format off
const ConfigMapping mappings[] = {
    {"abri", nonEmptyText, Prefs::Bets_2_Active, InitialValue},
    {"is_bet_city", isOne, Prefs::IsCityBetActive, InitialValue},
    {"bet_city", cities, Prefs::BetsCityActive},
    {"bet_carrom2vs2", cities, Prefs::BetsCityActive2VS2},
    {"bet_freestyle", cities, Prefs::BetsCityActiveFreestyle},
    {"bet_freestyle2vs2", cities, Prefs::BetsCityActiveFreestyle2VS2},
    {"bet_discpool", cities, Prefs::BetsCityActiveDiscpool},
    {"bet_discpool2vs2", cities, Prefs::BetsCityActiveDiscpool2VS2},
    {"shop_coin", text, Prefs::BuyCoin},
    {"strikerUpdateInterval", decimal, Prefs::TimeBetweenStrikerUpdates, InitialValue},
    {"IsLegacyAI", flag, Prefs::IsLegacyAI},
    {"on_game_logging", flag, Prefs::OnlineGameBigQueryStatus},
    {"off_game_logging", flag, Prefs::OfflineGameBigQueryStatus},
    {"homevideo2", decimal, Prefs::HOME_VIDEO2, InitialValue},
    {"floating_icn_data", nonEmptyText, Prefs::FloatingIconPrefs, InitialValue},
    {"isDailyTaskActive", flag, Prefs::IsDailyTaskActive},
    {"DTLevelLock", integer, Prefs::DTLevelLock, InitialValue},
    {"active_hotwheel", flag, Prefs::IsHotWheelActive},
    {"daily_reward_no", integer, Prefs::Daily_Reward_Limit},
    {"Reward_Ads_Coin", integer, Prefs::Reward_Ads_Coin},
    {"daily_bonus", integer, Prefs::Daily_Bonus_Coin},
    {"bet_room_active", flag, Prefs::IsBetRoomActive, InitialValue},
    {"defualt_bet", positive, Prefs::Default_Bet, InitialValue},
    {"serach_time", positive, Prefs::SearchTime, InitialValue},
    {"multiplayer_active", flag, Prefs::IsMultiplayerActive, InitialValue},
    {"strikers", nonEmptyText, Prefs::Strikers},
    {"powerUp_active", flag, Prefs::IsPowerUp_Active},
    {"powerUp_ab_test", nonEmptyText, Prefs::PowerUp_AB_Test, InitialValue},
    {"powerUp_max_collect", integer, Prefs::PowerUp_Striker_Collect},
    {"total_buddy", integer, Prefs::Total_Buddy, InitialValue},
    {"powerUp_used_limit", integer, Prefs::PowerUp_Striker_use},
    {"gem_use_list", text, Prefs::Gem_Use_List, InitialValue},
    {"shop_config", positive, Prefs::ShopConfigId, InitialValue},
    {"shop_gems_config", positive, Prefs::ShopConfigIdGems, InitialValue},
    {"booster_config", positive, Prefs::ShopConfigIdBooster, InitialValue},
    {"voice_config", positive, Prefs::ShopConfigIdVoice, InitialValue},
    {"socialAddBuddy_config", positive, Prefs::ShopConfigIdSocialAddFriend, InitialValue},
    {"reward_timeline", nonEmptyText, Prefs::RewardConfig, InitialValue},
    {"private_active", flag, Prefs::IsPrivateActive, InitialValue},
    {"abri_p", nonEmptyText, Prefs::Bets_Private_Active},
    {"abri_2vs2_p", nonEmptyText, Prefs::Bets_Private_Active_2VS2},
    {"abri_d", nonEmptyText, Prefs::Bets_Private_Discpool_Active, InitialValue},
    {"abri_2vs2_d", nonEmptyText, Prefs::Bets_Private_Discpool_Active_2VS2},
    {"abri_f", nonEmptyText, Prefs::Bets_Private_Freestyle_Active, InitialValue},
    {"abri_2vs2_f", nonEmptyText, Prefs::Bets_Private_Freestyle_Active_2VS2},
    {"stuck_sk_timer", positive, Prefs::StuckSkipTime, InitialValue},
    {"stuck_move_timer", positive, Prefs::StuckMoveTime, InitialValue},
    {"fbGem", integer, Prefs::FB_Login_Gem, InitialValue},
    {"bData", nonEmptyText, Prefs::DailyBonusInfo, InitialValue},
    {"giftConfig", nonEmptyText, Prefs::Gifts, InitialValue},
    {"emojiConfig", nonEmptyText, Prefs::EmojiCongig, InitialValue},
    {"BSpinSKU", nonEmptyText, Prefs::BumperShop},
    {"bshot", nonEmptyText, Prefs::BumperShot},
    {"spinType", integer, Prefs::SpinType, InitialValue},
    {"freq_home", positive, Prefs::Ads_Freq_Home, InitialValue},
    {"google_ads", nonEmptyText, Prefs::AdsStatus, InitialValue},
    {"goldCnf", nonEmptyText, Prefs::GoldModePrefs},
    {"freestyleCnf", nonEmptyText, Prefs::FreestyleConfig},
    {"discpoolCnf", nonEmptyText, Prefs::DiscpoolConfig},
    {"discpoolCnf2vs2", nonEmptyText, Prefs::DiscpoolConfig2},
    {"freestyleCnf2vs2", nonEmptyText, Prefs::FreestyleConfig2},
    {"carromCnf2vs2", nonEmptyText, Prefs::CarromConfig2},
    {"shop_skus", nonEmptyText, Prefs::ShopBundledSkus},
    {"sale", nonEmptyText, Prefs::SaleRemoteConfigData},
    {"ots_config", positive, Prefs::OneTimeSaleShopConfigId},
    {"isPurchaser", integer, Prefs::isPurchaser},
    {"l_cachetime", minutes, Prefs_LeaderBoard::LeaderBoard_CacheTime, InitialValue},
    {"isLeaderBoard", flag, Prefs::IsLeaderBoardActive},
    {"active_asset", flag, Prefs::ActiveAssetStore},
    {"active_direct_asset_sale", flag, Prefs::DirectAssetSaleActive},
    {"homeScreenAB", nonEmptyText, Prefs::HomeScreenAB},
    {"TutorialAB", nonEmptyText, Prefs::TutorialAB},
    {"Home_Player_count_AB", nonEmptyText, Prefs::Home_Player_count_AB},
    {"ping", nonEmptyText, Prefs::Ping},
    {"issue_overall", text, Prefs::Issue_overall},
    {"match_issues", text, Prefs::match_issues},
    {"powerUpOn", flag, Prefs::PowerUPOn},
    {"rating_go", nonEmptyText, Prefs::Rating_go},
    {"player_count_display_interval", nonEmptyText, Prefs::player_count_display_interval},
    {"gameover_emojiConfig", nonEmptyText, Prefs::gameover_emojiConfig},
    {"LevelGameOverAb", nonEmptyText, Prefs::LevelGameOverAb},
    {"Required_League_Level", positive, LeaguePrefs::RequiredLeagueLevel},
    {"League_config_data", nonEmptyText, LeaguePrefs::League_config_data},
    {"localNotif", nonEmptyText, Prefs::LocalNotificationConfig},
    {"League_Is_On", flag, LeaguePrefs::LeagueIsOn},
    {"SuperShot_Active", flag, Prefs::IsSuperShotActive},
    {"teamup_active", flag, Prefs::IsTeamUPActive},
    {"two_vs_two_is_active", flag, Prefs::Is2VS2Active},
    {"ads_exiry", positive, Prefs::AdsExpiry, InitialValue},
    {"MinVersion", text, Prefs::MinVersion},
    {"max_buddy_count", limit, SocialClass::Max_Buddy_Count},
    {"max_recent_count", limit, SocialClass::Max_Recent_Count},
    {"voice_call", voiceCount<&VoiceChatRMPojo::vc_rc>, VoicePrefs::RingingCount},
    {"voice_call", voiceCount<&VoiceChatRMPojo::vc_sc>, VoicePrefs::silentCallingCount},
    {"voice_call", voiceCount<&VoiceChatRMPojo::vc_ac>, VoicePrefs::VoiceChatReconnectCount},
    {"voice_call", voiceStatus, VoicePrefs::IsVoiceActive},
    {"rm_ad_h", positive, Prefs::RemoveAdsHours},
    {"XpMap", nonEmptyText, Prefs::XpMap},
    {"oo_cnf", nonEmptyText, Prefs::OfflineToOnline},
    {"popup_queue_data", nonEmptyText, Prefs::PopupQueueData},
    {"fcm_resetToken_days", positive, Prefs::FcmTokenResetMinDays},
    {"DailyAndLuckySpin_AB", nonEmptyText, Prefs::DailyAndLuckySpin_AB},
    {"SendGameLaunchBigQueryData", flag, Prefs::CanSendGameLaunchData},
    {"KestroConfig", text, Prefs::KestroConfig},
};
// clang-format on

/// Returns a preference's initial value as text, as the server would send it.
std::string initialValueOf(const PrefRow& row) {
    std::ostringstream text;
    std::visit([&](auto value) { text << value; }, row.defaultValue);
    return text.str();
}

} // namespace

std::span<const ConfigMapping> configMappings() { return mappings; }

TextMap<std::string> configDefaults() {
    // Defaults of keys without a preference, and defaults that differ from the preference's initial value.
    TextMap<std::string> defaults{
        {"interstitialInterval_v1", "60000"}, // milliseconds between two full-screen adverts
        {"lf_v", std::to_string(Constants::DefaultFileVersion)}, // version of the file with the levels
        {"lf_name", "level7.txt"},
        {"ab_flow_test", "A"},
        {"AssetStore_v", "1"},   // version of the item catalogue
        {"abri_p", "2,3,5,6,7"}, // ids of the bets in private rooms
        // Stored on the device, but not used: the shop loads its packs of coins separately.
        {"shop_coin", R"([{"i":1,"t":100,"p":200,"s":1,"img":"none","skuid":""},)"
                      R"({"i":2,"t":100,"p":200,"s":1,"img":"none","skuid":""},)"
                      R"({"i":3,"t":100,"p":200,"s":1,"img":"none","skuid":""}])"},
        {"daily_reward_no", "5"},
        {"isDailyTaskActive", "true"},
        {"powerUp_max_collect", "5"},
        {"powerUp_used_limit", "30"},
        // Packs of spins and trick shots: the store's product, the number in the pack, and the price.
        {"BSpinSKU", R"({"skuid":"","n":"5","p": "10"})"},
        {"bshot", R"({"skuid":"","n":"3","p":"60"})"},
    };
    for (auto& mapping : mappings)
        if (mapping.defaultValue == ConfigDefault::InitialValue)
            defaults[mapping.key] = initialValueOf(mapping.preference);
    return defaults;
}
