#pragma once

#include "records/DailySpinWheelConfig.h"
#include "records/GameTypes.h"
#include "records/GoldRoomData.h"
#include "records/LeagueRecords.h"
#include "records/LiveMatchConfig.h"
#include "records/StrikerAttributes.h"

struct Price {
    int64_t amount = 0;
    bool isInGems = false;
};

/// configuration.json: the remote configuration of the clients. This struct has only the values that the
/// server uses itself.
struct ConfiguredData {
    int fbGem = -1, total_buddy = -1, max_buddy_count = -1, max_recent_count = -1;
    int serach_time = 0;
    bool active_asset = false; ///< players can equip items, and others see them
    GoldRoomData goldCnf;
    LiveMatchConfig freestyleCnf, discpoolCnf, carromCnf2vs2, freestyleCnf2vs2, discpoolCnf2vs2;
    Strikers strikers;
    TextMap<int> XpMap;          ///< experience points needed to reach each level
    TextMap<int64_t> giftConfig; ///< prices of gifts in coins, by their ids
    struct VoiceCalls {
        bool status = false;
        int vc_rc = 0; ///< how often a player can be rung in a match
        int calls = 0; ///< limit for simultaneous calls

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"status", &Me::status}, {"vc_rc", &Me::vc_rc}, {"calls", &Me::calls}};
    } voice_call;
    int daily_bonus = 0; ///< in coins
    bool isDailyTaskActive = false;
    int DTLevelLock = 0; ///< lowest level at which players get daily tasks
    LeagueGemConfig League_config_data;
    DailySpinWheelConfig bData;
    /// The cities in which each kind of match is played: one map for each kind, from ids of bet rooms to
    /// names of cities. A kind that isn't in the file is played in all cities.
    TextMap<std::string> bet_city, bet_carrom2vs2, bet_freestyle, bet_freestyle2vs2, bet_discpool,
        bet_discpool2vs2;
    const TextMap<std::string>& citiesOf(GameModeEnum variant, bool isMatchOfFour) const {
        if (variant == GameModeEnum::FREESTYLE) return isMatchOfFour ? bet_freestyle2vs2 : bet_freestyle;
        if (variant == GameModeEnum::DISCPOOL) return isMatchOfFour ? bet_discpool2vs2 : bet_discpool;
        return isMatchOfFour ? bet_carrom2vs2 : bet_city;
    }

    /// A hash of all values that clients load once and cache, such as fees and prices. It changes when one of
    /// these values changes.
    std::string version;

    /// Prices of paid emojis by their ids, "c1" to "c6". The result screen has its own prices.
    TextMap<Price> emoji, resultEmoji;
    /// Prices in gems for the first power aim of a match, the second, and so on. All further ones cost as
    /// much as the last.
    std::vector<int64_t> powerAims;
    /// Rewards for watched videos. The first video of a day pays the first reward, and so on.
    std::vector<Price> timeline;

    template <class Me>
    static inline const Field<Me> fields[] = {{"fbGem", &Me::fbGem},
                                              {"total_buddy", &Me::total_buddy},
                                              {"max_buddy_count", &Me::max_buddy_count},
                                              {"max_recent_count", &Me::max_recent_count},
                                              {"serach_time", &Me::serach_time},
                                              {"active_asset", &Me::active_asset},
                                              {"goldCnf", &Me::goldCnf},
                                              {"freestyleCnf", &Me::freestyleCnf},
                                              {"discpoolCnf", &Me::discpoolCnf},
                                              {"carromCnf2vs2", &Me::carromCnf2vs2},
                                              {"freestyleCnf2vs2", &Me::freestyleCnf2vs2},
                                              {"discpoolCnf2vs2", &Me::discpoolCnf2vs2},
                                              {"strikers", &Me::strikers},
                                              {"XpMap", &Me::XpMap},
                                              {"giftConfig", &Me::giftConfig},
                                              {"voice_call", &Me::voice_call},
                                              {"daily_bonus", &Me::daily_bonus},
                                              {"isDailyTaskActive", &Me::isDailyTaskActive},
                                              {"DTLevelLock", &Me::DTLevelLock},
                                              {"League_config_data", &Me::League_config_data},
                                              {"bData", &Me::bData},
                                              {"bet_city", &Me::bet_city},
                                              {"bet_carrom2vs2", &Me::bet_carrom2vs2},
                                              {"bet_freestyle", &Me::bet_freestyle},
                                              {"bet_freestyle2vs2", &Me::bet_freestyle2vs2},
                                              {"bet_discpool", &Me::bet_discpool},
                                              {"bet_discpool2vs2", &Me::bet_discpool2vs2}};
};
