#pragma once

#include "platform/Record.h"

#include <algorithm>

// The weekly leagues have six tiers, from 1 (bronze) to 6 (crystal). In each tier, groups of players compete
// for a week.

/// State of the leagues, set by the server's operators. `HIDDEN` pauses the leagues only in the app, `OFF`
/// also on the server.
enum class LeagueState { ON = 1, HIDDEN, OFF };

/// Result codes in the server's answers about leagues.
struct LeagueCode {
    enum {
        SUCCESS = 200,
        NO_RECORD_OF_USER = 201, ///< the player is in no league; for a claim: the reward was paid before
        FAIL_EXCEPTION = 202,
        NO_LAST_WEEK = 300,
        MUST_JOIN = 400, ///< when reading the league coins: the player is in no league this week
        TIMEOUT = 500,
        NO_AUTH = 501,
        FAIL = -1, ///< `LeagueSubCode` contains the reason
        FAIL_VERSION = -2,
    };
};
struct LeagueSubCode {
    enum { PREARING_RESULT = 401, BLACKLISTED, OFF, MAINTAINENCE, INACTIVE, NO_RECORD_OF_USER };
};

/// The player's position in this week's leagues, and last week's result. All times are in Unix milliseconds.
struct JoinResponse {
    int code = 0;    ///< `LeagueCode`; 0 in a reply for another player
    int subCode = 0; ///< `LeagueSubCode`
    bool isSuccess = false;
    std::string uid;             ///< the player's user id
    std::string tz;              ///< always empty
    int week = 0;                ///< week
    int tier = 0;                ///< tier
    int group = 0;               ///< group
    std::string lastGroup;       ///< last week's group, as "<week>_<tier>_<number>"; empty if there was none
    int lastRank = 0;            ///< rank in last week's group; below 1: no rank
    std::optional<int> lastGems; ///< gems that last week's rank earns, paid only once
    int64_t currentTime = 0;     ///< time of this answer
    int64_t weekEnd = 0;         ///< end of the week
    int64_t nextWeekStart = 0;   ///< start of the next week; the results are prepared until then

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"m", &Me::code},       {"ms", &Me::subCode},      {"s", &Me::isSuccess}, {"u", &Me::uid},
        {"tz", &Me::tz},        {"w", &Me::week},          {"t", &Me::tier},      {"c", &Me::group},
        {"lw", &Me::lastGroup}, {"lr", &Me::lastRank},     {"lg", &Me::lastGems}, {"ct", &Me::currentTime},
        {"et", &Me::weekEnd},   {"st", &Me::nextWeekStart}};
};

/// State of all leagues, sent by the server.
struct LegaueStatus {
    LeagueState state = LeagueState::ON;
    int64_t until = 0; ///< if the leagues aren't on: a time to display, such as the end of maintenance
    int clearId = 0;   ///< when this number changes, devices delete their stored league data

    template <class Me>
    static inline const Field<Me> fields[] = {{"s", &Me::state}, {"t", &Me::until}, {"id", &Me::clearId}};
};

/// Requests the list of players in a league group, or a player's rank in the group.
struct LeagueRequest {
    struct DataObject {
        std::string uid;
        int week = 0, tier = 0, group = 0; ///< week, tier, group
        std::string versionCode;           ///< version code

        template <class Me>
        static inline const Field<Me> fields[] = {{"uid", &Me::uid},
                                                  {"w", &Me::week},
                                                  {"t", &Me::tier},
                                                  {"c", &Me::group},
                                                  {"v", &Me::versionCode}};
    } data;

    template <class Me> static inline const Field<Me> fields[] = {{"data", &Me::data}};
};

/// A row in the list of a league group.
struct LeaderboardObject {
    std::string coins; ///< number of coins, a whole number
    std::string name;
    std::string avtaar; ///< an avatar's id, or the player's id at the social network
    std::string uid;
    std::string country;
    int rank = 0; ///< rank in the group, from 1

    template <class Me>
    static inline const Field<Me> fields[] = {{"coins", &Me::coins},     {"name", &Me::name},
                                              {"avtaar", &Me::avtaar},   {"uid", &Me::uid},
                                              {"country", &Me::country}, {"rank", &Me::rank}};
};

/// The list of a league group. `LeaderBoardResponse` is a different record: a leaderboard of all players or
/// of friends.
struct LeaderboardResponse {
    bool status = false;
    int64_t endAt = 0, startAt = 0, currentAt = 0; ///< end and start of the week; current time
    int code = 0;                                  ///< `LeagueCode`
    int subCode = 0;                               ///< `LeagueSubCode`
    std::vector<LeaderboardObject> list;           ///< players who have won coins, the best first
    int v = 0;

    template <class Me>
    static inline const Field<Me> fields[] = {{"status", &Me::status},   {"endAt", &Me::endAt},
                                              {"startAt", &Me::startAt}, {"currentAt", &Me::currentAt},
                                              {"code", &Me::code},       {"ms", &Me::subCode},
                                              {"list", &Me::list},       {"v", &Me::v}};
};

struct LeaderboardRankResponse {
    bool status = false; ///< whether the rank is known
    int rank = 0;        ///< rank in the player's group; below 1: no rank

    template <class Me>
    static inline const Field<Me> fields[] = {{"status", &Me::status}, {"rank", &Me::rank}};
};

/// Rewards and changes of tiers at the end of a league week.
struct LeagueGemConfig {
    static constexpr int Tiers = 6, LowestRankWithGems = 10;
    /// If fewer players of a group have won coins, the group gets no gems, and all its players stay in their
    /// tier.
    static constexpr int MinRankedPlayers = 10;

    int lowestRankWithBadge = 0; ///< lowest rank that earns a badge in the highest tier
    int promotedPercent = 0, stayingPercent = 0,
        relegatedPercent = 0; ///< percentage of a group's players who move up, stay or move down
    TextMap<int> crystal, diamond, emerald, gold, silver,
        bronze; ///< gems by rank ("1", "2-5", "6-10") for each tier, crystal first

    /// Returns a player's next tier. `rankedPlayers` is the number of players in the group who have won
    /// coins. `rank` is the player's rank among them.
    int nextTier(int tier, int rank, int rankedPlayers) const {
        if (rank < 1 || rankedPlayers < MinRankedPlayers) return tier;
        if (rank * 100 <= promotedPercent * rankedPlayers) return std::min(tier + 1, Tiers);
        if ((rankedPlayers + 1 - rank) * 100 <= relegatedPercent * rankedPlayers)
            return std::max(tier - 1, 1);
        return tier;
    }
    int gemsFor(int tier, int rank) const { // if the group is large enough to pay gems
        const TextMap<int>* const gemsByTier[Tiers] = {&bronze, &silver, &gold, &emerald, &diamond, &crystal};
        if (tier < 1 || tier > Tiers || rank < 1 || rank > LowestRankWithGems) return 0;
        auto* gems = gemsByTier[tier - 1]->find(rank == 1 ? "1" : rank <= 5 ? "2-5" : "6-10");
        return gems ? *gems : 0;
    }

    template <class Me>
    static inline const Field<Me> fields[] = {{"badge", &Me::lowestRankWithBadge},
                                              {"top", &Me::promotedPercent},
                                              {"same", &Me::stayingPercent},
                                              {"bottom", &Me::relegatedPercent},
                                              {"c", &Me::crystal},
                                              {"d", &Me::diamond},
                                              {"e", &Me::emerald},
                                              {"g", &Me::gold},
                                              {"s", &Me::silver},
                                              {"b", &Me::bronze}};
};
