#pragma once

#include "records/MultiplayerStats_Node.h"

/// Data of another player in a match, sent before the match starts.
struct UserInPs {
    std::string a; ///< avatar id
    std::string c; ///< country id
    std::string n; ///< name
    int s = 0;     ///< win streak
    int l = 0;     ///< level
    MultiplayerStats_Node m;
    TextMap<int> z; ///< equipped assets, "a0" to "a4"
    std::string u;  ///< user id

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"a", &Me::a}, {"c", &Me::c}, {"n", &Me::n}, {"s", &Me::s},
        {"l", &Me::l}, {"m", &Me::m}, {"z", &Me::z}, {"u", &Me::u, WhenEmpty::LeftOut},
    };
};

/// The result of a match that ended while the player was away.
struct Winners {
    std::string w1; ///< seat letter of the winner
    std::string w2;
    int c1 = 0; ///< coins won by `w1`
    int c2 = 0;
    int d = 0;
    long long e1 = 0;
    long long e2 = 0;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"w1", &Me::w1}, {"w2", &Me::w2}, {"c1", &Me::c1}, {"c2", &Me::c2},
        {"d", &Me::d},   {"e1", &Me::e1}, {"e2", &Me::e2},
    };
};

/// The online match that a player is in. The server writes this record. The player's app can delete it,
/// except during a running match.
struct PlayerStatus {
    int tt = 0;      ///< 1: a private match, no matter what `t` contains
    int c = 0;       ///< 4: four seats; any other value: two seats
    bool m = false;  ///< true while a pair is being formed for a team match; there is no match yet
    std::string id;  ///< match id, see `hasMatch`
    std::string w;   ///< own seat letter
    long long s = 0; ///< shard of the match: the server on which it runs
    int e = 0;
    int gm = 0;                ///< rule variant, a GameModeEnum
    std::optional<UserInPs> o; ///< two seats: the opponent; four seats: the partner, if already found
    TextMap<UserInPs> ao;      ///< match of four: the other players by seat letter
    long long t = 0;           ///< game type, a GameTypeEnum
    int mt = 0;                ///< protocol 0: the shooter's device writes the board; 1: the server does
    int b = 0;                 ///< id of the bet, if above 0
    int gst = 0;               ///< 0: the match is running, 4: it is over
    std::optional<Winners> gr;
    int st = 0; ///< progress in forming a pair; 2: complete

    /// Returns whether the record contains the id of a match.
    bool hasMatch() const { return !id.empty() && id != "-1" && id != "1"; }
    bool isRunning() const { return hasMatch() && gst == 0; }
    /// Returns the `Room::Kind` of the private room from which the match was started, or 0 if there was none.
    int privateRoomType() const;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"tt", &Me::tt}, {"c", &Me::c},     {"m", &Me::m},   {"id", &Me::id}, {"w", &Me::w}, {"s", &Me::s},
        {"e", &Me::e},   {"gm", &Me::gm},   {"o", &Me::o},   {"ao", &Me::ao}, {"t", &Me::t}, {"mt", &Me::mt},
        {"b", &Me::b},   {"gst", &Me::gst}, {"gr", &Me::gr}, {"st", &Me::st},
    };
};
