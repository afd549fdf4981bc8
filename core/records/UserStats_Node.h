#pragma once

#include "platform/Record.h"

/// Online statistics and balances. Only the server writes them.
struct MultiplayerStats_Node {
    std::string levelUp; ///< level-up marker
    int level = 0;
    int xp = 0;
    long long totalWinAmount = 0; ///< coins won online
    long long totalCoins = 0;
    int totalPlayed = 0; ///< -1: never loaded from the server
    int totalWon = 0;
    int streak = 0;
    int bestStreak = 0;
    long long totalGems = 0;
    int PowerAim = 0;  ///< free power aims for online matches
    std::string Ranks; ///< as shown on player cards

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"lu", &Me::levelUp},    {"l", &Me::level},       {"x", &Me::xp},        {"t", &Me::totalWinAmount},
        {"c", &Me::totalCoins},  {"p", &Me::totalPlayed}, {"w", &Me::totalWon},  {"s", &Me::streak},
        {"bs", &Me::bestStreak}, {"u", &Me::totalGems},   {"pa", &Me::PowerAim}, {"lt", &Me::Ranks},
    };
    bool operator==(const MultiplayerStats_Node&) const = default;
};

/// Statistics of matches against the computer.
struct SoloStats_Node {
    int total_Pot = 0; ///< tokens pocketed
    int playedCount = 0;
    int total_win = 0;
    int total_PowerAim = 0; ///< power aims in stock; a negative count means none

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"t", &Me::total_Pot},
        {"p", &Me::playedCount},
        {"w", &Me::total_win},
        {"s", &Me::total_PowerAim},
    };
    bool operator==(const SoloStats_Node&) const = default;
};

/// Statistics of the level campaign.
struct ChallengeStats_Node {
    int totalPottedToken = 0;
    int totalStrikeHit = 0;
    int level = 0; ///< highest level reached
    int starCollected = 0;
    int awsome = 0;
    std::vector<int> starList; ///< stars won, by level; a level beyond its end has none

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"c", &Me::totalPottedToken}, {"s", &Me::totalStrikeHit}, {"l", &Me::level},
        {"sc", &Me::starCollected},   {"a", &Me::awsome},         {"m", &Me::starList},
    };
    bool operator==(const ChallengeStats_Node&) const = default;
};

/// How many friends a player may keep, and how many the server last counted.
struct SocialBuddies {
    int bb = 0; ///< extra buddies allowed
    int br = 0; ///< extra recent players allowed
    int fb = 0; ///< free buddies allowed
    int fr = 0; ///< free recent players allowed
    int fc = 0; ///< social-network friends counted
    int bc = 0; ///< buddies counted

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"bb", &Me::bb}, {"br", &Me::br}, {"fb", &Me::fb}, {"fr", &Me::fr}, {"fc", &Me::fc}, {"bc", &Me::bc},
    };
    bool operator==(const SocialBuddies&) const = default;
};

/// Power-up boosters.
struct booster {
    int pu = 0; ///< boosters held
    long long put = 0;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"pu", &Me::pu},
        {"put", &Me::put},
    };
    bool operator==(const booster&) const = default;
};

/// What the server credits besides coins and gems.
struct PurchaseableItems {
    std::optional<SocialBuddies> sf;
    std::optional<booster> b;
    OtherMembers others;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"sf", &Me::sf},
        {"b", &Me::b},
        {&Me::others},
    };
    bool operator==(const PurchaseableItems&) const = default;
};

/// The player's place in the leagues.
struct CurrentLeagueData {
    int w = 0;
    int t = 0; ///< tier, from 1 to 6
    int c = 0;
    int h = 0;
    int k = 0;       ///< crystal badges
    int o = 0;       ///< id of the last week whose reward the server has settled
    long long e = 0; ///< league coins

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"w", &Me::w}, {"t", &Me::t}, {"c", &Me::c}, {"h", &Me::h},
        {"k", &Me::k}, {"o", &Me::o}, {"e", &Me::e},
    };
};

/// The stats record of a player.
struct UserStats_Node {
    MultiplayerStats_Node multiplayerStats;
    SoloStats_Node soloStats;
    ChallengeStats_Node challengeStats;
    TextMap<int> UserAssets; ///< ids of the equipped assets, "a0" striker to "a4" frame
    std::string l;           ///< not empty in records of the old layout, which the server must rewrite first
    std::string version;     ///< empty before the upgrade of old records, then "1"
    int whatsNew = 0;        ///< counts the what's-new popups
    std::optional<PurchaseableItems> P;
    std::optional<CurrentLeagueData> Z;

    /// Takes over what a freshly loaded record knows better: always what the server writes and the equipped
    /// assets, the client's own statistics only where they are ahead, the stars level by level. Parts that
    /// the loaded record lacks stay.
    void merge(const UserStats_Node& loaded);

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"m", &Me::multiplayerStats},
        {"s", &Me::soloStats},
        {"c", &Me::challengeStats},
        {"a", &Me::UserAssets},
        {"l", &Me::l, WhenEmpty::LeftOut},
        {"v", &Me::version},
        {"wn", &Me::whatsNew},
        {"P", &Me::P},
        {"Z", &Me::Z},
    };
};
