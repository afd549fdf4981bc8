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
    int m = 0;  ///< `LeagueCode`; 0 in a reply for another player
    int ms = 0; ///< `LeagueSubCode`
    bool s = false;
    std::string u;         ///< the player's user id
    std::string tz;        ///< always empty
    int w = 0;             ///< week
    int t = 0;             ///< tier
    int c = 0;             ///< group
    std::string lw;        ///< last week's group, as "<week>_<tier>_<number>"; empty if there was none
    int lr = 0;            ///< rank in last week's group; below 1: no rank
    std::optional<int> lg; ///< gems that last week's rank earns, paid only once
    int64_t ct = 0;        ///< time of this answer
    int64_t et = 0;        ///< end of the week
    int64_t st = 0;        ///< start of the next week; the results are prepared until then

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"m", &Me::m},   {"ms", &Me::ms}, {"s", &Me::s},   {"u", &Me::u},   {"tz", &Me::tz},
        {"w", &Me::w},   {"t", &Me::t},   {"c", &Me::c},   {"lw", &Me::lw}, {"lr", &Me::lr},
        {"lg", &Me::lg}, {"ct", &Me::ct}, {"et", &Me::et}, {"st", &Me::st}};
};

/// State of all leagues, sent by the server.
struct LegaueStatus {
    LeagueState s = LeagueState::ON;
    int64_t t = 0; ///< if the leagues aren't on: a time to display, such as the end of maintenance
    int id = 0;    ///< when this number changes, devices delete their stored league data

    template <class Me>
    static inline const Field<Me> fields[] = {{"s", &Me::s}, {"t", &Me::t}, {"id", &Me::id}};
};

/// Requests the list of players in a league group, or a player's rank in the group.
struct LeagueRequest {
    struct DataObject {
        std::string uid;
        int w = 0, t = 0, c = 0; ///< week, tier, group
        std::string v;           ///< version code

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"uid", &Me::uid}, {"w", &Me::w}, {"t", &Me::t}, {"c", &Me::c}, {"v", &Me::v}};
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
    int ms = 0;                                    ///< `LeagueSubCode`
    std::vector<LeaderboardObject> list;           ///< players who have won coins, the best first
    int v = 0;

    template <class Me>
    static inline const Field<Me> fields[] = {{"status", &Me::status},   {"endAt", &Me::endAt},
                                              {"startAt", &Me::startAt}, {"currentAt", &Me::currentAt},
                                              {"code", &Me::code},       {"ms", &Me::ms},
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
    static constexpr int FewestRanked = 10;

    int badge = 0;                     ///< lowest rank that earns a badge in the highest tier
    int top = 0, same = 0, bottom = 0; ///< percentage of a group's players who move up, stay or move down
    TextMap<int> c, d, e, g, s, b;     ///< gems by rank ("1", "2-5", "6-10") for each tier, crystal first

    /// Returns a player's next tier. `ranked` is the number of players in the group who have won coins.
    /// `rank` is the player's rank among them.
    int tierAfter(int tier, int rank, int ranked) const {
        if (rank < 1 || ranked < FewestRanked) return tier;
        if (rank * 100 <= top * ranked) return std::min(tier + 1, Tiers);
        if ((ranked + 1 - rank) * 100 <= bottom * ranked) return std::max(tier - 1, 1);
        return tier;
    }
    int gemsFor(int tier, int rank) const { // if the group is large enough to pay gems
        const TextMap<int>* const ofTiers[Tiers] = {&b, &s, &g, &e, &d, &c};
        if (tier < 1 || tier > Tiers || rank < 1 || rank > LowestRankWithGems) return 0;
        auto* gems = ofTiers[tier - 1]->find(rank == 1 ? "1" : rank <= 5 ? "2-5" : "6-10");
        return gems ? *gems : 0;
    }

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"badge", &Me::badge}, {"top", &Me::top}, {"same", &Me::same}, {"bottom", &Me::bottom},
        {"c", &Me::c},         {"d", &Me::d},     {"e", &Me::e},       {"g", &Me::g},
        {"s", &Me::s},         {"b", &Me::b}};
};
