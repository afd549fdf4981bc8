#pragma once

#include "records/DailySpinWheelConfig.h"
#include "records/GameTypes.h"
#include "records/GoldRoomData.h"
#include "records/LeagueRecords.h"
#include "records/LiveMatchConfig.h"
#include "records/StrikerAttributes.h"

struct Price {
    int64_t amount = 0;
    bool inGems = false;
};

/// configuration.json: the game's remote configuration. These are the values that the server goes by itself.
struct ConfiguredData {
    int fbGem = -1, total_buddy = -1, max_buddy_count = -1, max_recent_count = -1;
    int serach_time = 0;
    bool active_asset = false; ///< players show what they wear
    GoldRoomData goldCnf;
    LiveMatchConfig freestyleCnf, discpoolCnf, carromCnf2vs2, freestyleCnf2vs2, discpoolCnf2vs2;
    Strikers strikers;
    TextMap<int> XpMap;          ///< experience that leads to a level, by its number
    TextMap<int64_t> giftConfig; ///< coins
    struct VoiceCalls {
        bool status = false;
        int vc_rc = 0; ///< how often a player can be rung for in a match
        int calls = 0; ///< at a time

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"status", &Me::status}, {"vc_rc", &Me::vc_rc}, {"calls", &Me::calls}};
    } voice_call;
    int daily_bonus = 0; ///< coins
    bool isDailyTaskActive = false;
    int DTLevelLock = 0; ///< the lowest level that gets daily tasks
    LeagueGemConfig League_config_data;
    DailySpinWheelConfig bData;
    /// The cities of each kind of match, by their bets: all, unless the file has a list for that kind.
    TextMap<std::string> bet_city, bet_carrom2vs2, bet_freestyle, bet_freestyle2vs2, bet_discpool,
        bet_discpool2vs2;
    const TextMap<std::string>& citiesOf(GameModeEnum variant, bool fourSeats) const {
        if (variant == GameModeEnum::FREESTYLE) return fourSeats ? bet_freestyle2vs2 : bet_freestyle;
        if (variant == GameModeEnum::DISCPOOL) return fourSeats ? bet_discpool2vs2 : bet_discpool;
        return fourSeats ? bet_carrom2vs2 : bet_city;
    }

    /// Changes with what games are told once and keep: fees, prices, switches.
    std::string numbers;

    /// Paid emoji, "c1" to "c6": in a match, and over its result.
    TextMap<Price> emoji, resultEmoji;
    /// Gems for the first power aim of a match, the second, and so on; from the end on the last.
    std::vector<int64_t> powerAims;
    /// What the videos of a day pay on the timeline, step by step.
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
