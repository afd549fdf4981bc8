#pragma once

#include "platform/Record.h"

#include <algorithm>

// The weekly leagues: tiers from 1, bronze, to 6, crystal; in each, groups of players who race for a week.

/// The switch of the leagues.
enum class LeagueState { ON = 1, HIDDEN, OFF };

/// How a request went: `m` of a join, `code` of a board.
struct LeagueCode {
    enum {
        SUCCESS = 200,
        NO_RECORD_OF_USER = 201, ///< he is in no league; of a claim: it was paid before
        FAIL_EXCEPTION = 202,
        NO_LAST_WEEK = 300,
        MUST_JOIN = 400, ///< of the coins: the player is in no league of this week
        TIMEOUT = 500,
        NO_AUTH = 501,
        FAIL = -1, ///< a `LeagueSubCode` says why
        FAIL_VERSION = -2,
    };
};
struct LeagueSubCode {
    enum { PREARING_RESULT = 401, BLACKLISTED, OFF, MAINTAINENCE, INACTIVE, NO_RECORD_OF_USER };
};

/// The player's place in this week's leagues. All instants are Unix milliseconds.
struct JoinResponse {
    int m = 0;  ///< `LeagueCode`; 0 in a reply for somebody else
    int ms = 0; ///< `LeagueSubCode`
    bool s = false;
    std::string u;  ///< whose it is
    std::string tz; ///< stays empty
    int w = 0;      ///< week
    int t = 0;      ///< tier
    int c = 0;      ///< group
    std::string lw; ///< the last week's group, as its week, tier and number with "_" between; empty without
    int lr = 0;     ///< rank there; below 1 without
    std::optional<int> lg; ///< gems that it brings, once
    int64_t ct = 0;        ///< when the server said this
    int64_t et = 0;        ///< when the week ends
    int64_t st = 0;        ///< when the next one starts; until then its results are prepared

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"m", &Me::m},   {"ms", &Me::ms}, {"s", &Me::s},   {"u", &Me::u},   {"tz", &Me::tz},
        {"w", &Me::w},   {"t", &Me::t},   {"c", &Me::c},   {"lw", &Me::lw}, {"lr", &Me::lr},
        {"lg", &Me::lg}, {"ct", &Me::ct}, {"et", &Me::et}, {"st", &Me::st}};
};

/// What the server says of the leagues as a whole.
struct LegaueStatus {
    LeagueState s = LeagueState::ON;
    int64_t t = 0; ///< while they are not on: an instant to show, such as the end of maintenance
    int id = 0;    ///< when it changes, devices forget what they have stored

    template <class Me>
    static inline const Field<Me> fields[] = {{"s", &Me::s}, {"t", &Me::t}, {"id", &Me::id}};
};

/// Asks for a group's list, or for the player's rank there.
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

/// A row of such a list.
struct LeaderboardObject {
    std::string coins; ///< a whole number
    std::string name;
    std::string avtaar; ///< id of an avatar, or the player's at the social network
    std::string uid;
    std::string country;
    int rank = 0; ///< from 1

    template <class Me>
    static inline const Field<Me> fields[] = {{"coins", &Me::coins},     {"name", &Me::name},
                                              {"avtaar", &Me::avtaar},   {"uid", &Me::uid},
                                              {"country", &Me::country}, {"rank", &Me::rank}};
};

/// A group's list; not to be taken for `LeaderBoardResponse`.
struct LeaderboardResponse {
    bool status = false;
    int64_t endAt = 0, startAt = 0, currentAt = 0; ///< of that week; and now
    int code = 0;                                  ///< `LeagueCode`
    int ms = 0;                                    ///< `LeagueSubCode`
    std::vector<LeaderboardObject> list;           ///< whoever has won coins, the best first
    int v = 0;

    template <class Me>
    static inline const Field<Me> fields[] = {{"status", &Me::status},   {"endAt", &Me::endAt},
                                              {"startAt", &Me::startAt}, {"currentAt", &Me::currentAt},
                                              {"code", &Me::code},       {"ms", &Me::ms},
                                              {"list", &Me::list},       {"v", &Me::v}};
};

struct LeaderboardRankResponse {
    bool status = false; ///< the rank could be told
    int rank = 0;        ///< in the player's group; below 1 without one

    template <class Me>
    static inline const Field<Me> fields[] = {{"status", &Me::status}, {"rank", &Me::rank}};
};

/// What a week's result brings.
struct LeagueGemConfig {
    static constexpr int Tiers = 6, LowestRankWithGems = 10;
    /// With fewer players who have won coins, a group pays and moves nobody.
    static constexpr int FewestRanked = 10;

    int badge = 0;                     ///< the last rank that earns a badge in the highest tier
    int top = 0, same = 0, bottom = 0; ///< percent of a group that go up, stay and go down
    TextMap<int> c, d, e, g, s, b;     ///< gems of a tier, crystal first, by ranks: "1", "2-5", "6-10"

    /// Where a rank among so many leads: to the tier above or below, or nowhere.
    int tierAfter(int tier, int rank, int ranked) const {
        if (rank < 1 || ranked < FewestRanked) return tier;
        if (rank * 100 <= top * ranked) return std::min(tier + 1, Tiers);
        if ((ranked + 1 - rank) * 100 <= bottom * ranked) return std::max(tier - 1, 1);
        return tier;
    }
    int gemsFor(int tier, int rank) const { // in a group that pays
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
