#pragma once

#include "records/MultiplayerStats_Node.h"

/// Data of another player in a match, sent before the match starts.
struct UserInPs {
    std::string avatarId;  ///< avatar id
    std::string countryId; ///< country id
    std::string name;      ///< name
    int streak = 0;        ///< win streak
    int level = 0;         ///< level
    MultiplayerStats_Node multiplayerStats;
    TextMap<int> equippedAssets; ///< equipped assets, "a0" to "a4"
    std::string uid;             ///< user id

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"a", &Me::avatarId},       {"c", &Me::countryId},
        {"n", &Me::name},           {"s", &Me::streak},
        {"l", &Me::level},          {"m", &Me::multiplayerStats},
        {"z", &Me::equippedAssets}, {"u", &Me::uid, WhenEmpty::LeftOut},
    };
};

/// The result of a match that ended while the player was away.
struct Winners {
    std::string winner; ///< seat letter of the winner
    std::string w2;
    int winnerCoins = 0; ///< coins won by `winner`
    int c2 = 0;
    int d = 0;
    long long e1 = 0;
    long long e2 = 0;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"w1", &Me::winner}, {"w2", &Me::w2}, {"c1", &Me::winnerCoins}, {"c2", &Me::c2},
        {"d", &Me::d},       {"e1", &Me::e1}, {"e2", &Me::e2},
    };
};

/// The online match that a player is in. The server writes this record. The player's app can delete it,
/// except during a running match.
struct PlayerStatus {
    int isPrivateMatch = 0; ///< 1: a private match, no matter what `gameType` contains
    int seatCount = 0;      ///< 4: four seats; any other value: two seats
    bool isPairing = false; ///< true while a pair is being formed for a team match; there is no match yet
    std::string matchId;    ///< match id, see `hasMatch`
    std::string ownSeat;    ///< own seat letter
    long long shard = 0;    ///< shard of the match: the server on which it runs
    int e = 0;
    int variant = 0; ///< rule variant, a GameModeEnum
    std::optional<UserInPs>
        opponentOrPartner;          ///< two seats: the opponent; four seats: the partner, if already found
    TextMap<UserInPs> otherPlayers; ///< match of four: the other players by seat letter
    long long gameType = 0;         ///< game type, a GameTypeEnum
    int protocol = 0;               ///< protocol 0: the shooter's device writes the board; 1: the server does
    int betId = 0;                  ///< id of the bet, if above 0
    int matchState = 0;             ///< 0: the match is running, 4: it is over
    std::optional<Winners> result;
    int pairingState = 0; ///< progress in forming a pair; 2: complete

    /// Returns whether the record contains the id of a match.
    bool hasMatch() const { return !matchId.empty() && matchId != "-1" && matchId != "1"; }
    bool isRunning() const { return hasMatch() && matchState == 0; }
    /// Returns the `Room::Kind` of the private room from which the match was started, or 0 if there was none.
    int privateRoomType() const;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"tt", &Me::isPrivateMatch},
        {"c", &Me::seatCount},
        {"m", &Me::isPairing},
        {"id", &Me::matchId},
        {"w", &Me::ownSeat},
        {"s", &Me::shard},
        {"e", &Me::e},
        {"gm", &Me::variant},
        {"o", &Me::opponentOrPartner},
        {"ao", &Me::otherPlayers},
        {"t", &Me::gameType},
        {"mt", &Me::protocol},
        {"b", &Me::betId},
        {"gst", &Me::matchState},
        {"gr", &Me::result},
        {"st", &Me::pairingState},
    };
};
