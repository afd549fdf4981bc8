#pragma once

#include "platform/Record.h"

#include <map>

// Messages between the app and the tournament partner.

/// The player's data in the request to sign in at the tournament partner.
struct KestroSeason {
    std::string UserId, DeviceId, Email = "na", UserName;
    int Level = 0, Rank = 0;
    std::string Name;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"gamer_id", &Me::UserId}, {"device_id", &Me::DeviceId, WhenEmpty::Null},
        {"email", &Me::Email},     {"username", &Me::UserName},
        {"level", &Me::Level},     {"rank", &Me::Rank},
        {"name", &Me::Name},
    };
};

/// A tournament, with only those fields that the app uses.
struct KestroTournamentDataList {
    std::string tournament_uid, game_uid, title;
    int buy_in_price = 0;
    int participants_count = 0;
    std::string starts_at_timestamp, ends_at_timestamp;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"tournament_uid", &Me::tournament_uid},
        {"game_uid", &Me::game_uid},
        {"title", &Me::title},
        {"buy_in_price", &Me::buy_in_price},
        {"participants_count", &Me::participants_count},
        {"starts_at_timestamp", &Me::starts_at_timestamp},
        {"ends_at_timestamp", &Me::ends_at_timestamp},
    };
};

struct KestroTournamentData {
    int joiningStake = 0;
    bool bypassJoiningStakeValidation = true, bypassTournamentStateValidation = true;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"joiningStake", &Me::joiningStake},
        {"bypassJoiningStakeValidation", &Me::bypassJoiningStakeValidation},
        {"bypassTournamentStateValidation", &Me::bypassTournamentStateValidation},
    };
};

struct KestroStatsData {
    std::string name;
    double value = 0;

    template <class Me> static inline const Field<Me> fields[] = {{"name", &Me::name}, {"value", &Me::value}};
};

struct KestroWalletHistoryData {
    std::string type, result, occurredAtText;
    double amountWon = 0;

    template <class Me>
    static inline const Field<Me> fields[] = {{"type", &Me::type},
                                              {"result", &Me::result},
                                              {"occurredAtText", &Me::occurredAtText},
                                              {"amountWon", &Me::amountWon}};
};

struct KestroLeaderboardData {
    std::string uid;      ///< id of the player's account in the app
    std::string username; ///< sent only by some partners
    double coins = 0;     ///< the player's score
    double Reward = 0;    ///< the prize; only in the list of winners

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"user_id", &Me::uid}, {"username", &Me::username}, {"score", &Me::coins}, {"reward", &Me::Reward}};
};

struct KestroLeaderBoardResponse {
    double PricePool = 0;
    std::vector<KestroLeaderboardData> KestroLeaderboardDatas; ///< sorted by rank, best first
    std::vector<KestroLeaderboardData> KestroWinnerDatas;

    /// Returns the prize of each winner, by player id. If a winner is listed twice, the last entry counts.
    std::map<std::string, double> rewards() const {
        std::map<std::string, double> prizes;
        for (auto& winner : KestroWinnerDatas) prizes[winner.uid] = winner.Reward;
        return prizes;
    }

    template <class Me>
    static inline const Field<Me> fields[] = {{"price_pool", &Me::PricePool},
                                              {"leaderboard", &Me::KestroLeaderboardDatas},
                                              {"winners", &Me::KestroWinnerDatas}};
};

// --- The result of a match. The tournament partner accepts more values, but the app sends only the score.

struct KestroValue {
    int value = 0;

    template <class Me> static inline const Field<Me> fields[] = {{"value", &Me::value}};
};

struct Metadata {
    std::string playerId, tournamentId, gameId;
    std::optional<std::string> matchId, lobbyId;
    int level = 0, areaCode = 0, difficulty = 0;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"playerId", &Me::playerId},
        {"tournamentId", &Me::tournamentId},
        {"gameId", &Me::gameId},
        {"matchId", &Me::matchId, WhenEmpty::Null},
        {"lobbyId", &Me::lobbyId, WhenEmpty::Null},
        {"level", &Me::level},
        {"areaCode", &Me::areaCode},
        {"difficulty", &Me::difficulty},
    };
};

struct Payload {
    std::optional<KestroValue> achievement, levelup, score, progress, matchResult, matchJoined,
        tournamentJoined, lobbyJoined;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"achievement", &Me::achievement, WhenEmpty::Null},
        {"levelup", &Me::levelup, WhenEmpty::Null},
        {"score", &Me::score, WhenEmpty::Null},
        {"progress", &Me::progress, WhenEmpty::Null},
        {"matchResult", &Me::matchResult, WhenEmpty::Null},
        {"matchJoined", &Me::matchJoined, WhenEmpty::Null},
        {"tournamentJoined", &Me::tournamentJoined, WhenEmpty::Null},
        {"lobbyJoined", &Me::lobbyJoined, WhenEmpty::Null},
    };
};

struct SubmitScoreClass {
    int timestamp = 0;
    Metadata metadata;
    Payload payload;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"timestamp", &Me::timestamp}, {"metadata", &Me::metadata}, {"payload", &Me::payload}};
};
