#pragma once

#include "records/ChallengeStats_Node.h"
#include "records/CurrentLeagueData.h"
#include "records/MultiplayerStats_Node.h"
#include "records/PurchaseableItems.h"
#include "records/SoloStats_Node.h"
#include "records/StrikerAttributes.h"
#include "records/VoiceChatPojo.h"

/// The statistics of one seat's player, in the same format as a player's own `UserStats_Node`.
struct Node_S {
    MultiplayerStats_Node multiplayerStats;
    SoloStats_Node soloStats;
    ChallengeStats_Node challengeStats;
    std::optional<CurrentLeagueData> league;
    std::optional<PurchaseableItems> extras;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"m", &Me::multiplayerStats}, {"s", &Me::soloStats}, {"c", &Me::challengeStats},
        {"Z", &Me::league},           {"P", &Me::extras},
    };
};

/// The players of an online match, with their strikers and statistics. The server writes this record.
///
/// Fields that exist four times belong to the seats "i", "j", "k" and "l", in this order. A match of two has
/// only "i" and "j".
struct Users_Node {
    TextMap<Node_S> users_Player_Stats; ///< by seat letter
    int total_token = 0;                ///< number of tokens of each player
    int bet_id = 0;
    int isPrivateMatch = 0; ///< 1: a private match
    int g = 0;
    int striker1_id = 0, striker2_id = 0, striker3_id = 0, striker4_id = 0;
    /// Properties of the strikers in this match, copied from the catalogue. So a change of the catalogue
    /// doesn't affect the match.
    std::optional<StrikerAttributes> striker1, striker2, striker3, striker4;
    std::optional<Node_S> Player1_Stats, Player2_Stats, Player3_Stats, Player4_Stats;
    std::string curP_Name, opponent_name, Player3Name, Player4Name;
    std::string curP_avatarid, opp_avatar_id, Player3_avatarid, Player4_avatarid;
    std::string curP_countryid, opp_country_id, Player3_countryid, Player4_countryid;
    int curP_chat_status = 0, opp_chat_status = 0, Player3_chat_status = 0,
        Player4_chat_status = 0; ///< 1: allows chat
    std::string curP_loginStaus, opp_loginStatus, opp3_loginStaus, opp4_loginStatus;
    int curP_vcode = 0, opp_vcode = 0, opp3_vcode = 0, opp4_vcode = 0; ///< each player's version of the app
    std::optional<VoiceChatPojo> voiceCall;

    /// The data of one player in this record.
    struct Player {
        int striker_id;
        const std::optional<StrikerAttributes>& striker;
        const std::optional<Node_S>& stats;
        const std::string& name;
        const std::string& avatarid;
        const std::string& countryid;
        int chat_status;
        const std::string& loginStatus;
        int vcode;
    };
    /// Returns the player of a seat, counted from 0 ("i") to 3 ("l"). The result contains references into
    /// this record.
    Player player(int key) const;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"aps", &Me::users_Player_Stats},
        {"c", &Me::total_token},
        {"b", &Me::bet_id},
        {"t", &Me::isPrivateMatch},
        {"g", &Me::g},
        {"i", &Me::striker1_id},
        {"j", &Me::striker2_id},
        {"k", &Me::striker3_id},
        {"l", &Me::striker4_id},
        {"st1", &Me::striker1},
        {"st2", &Me::striker2},
        {"st3", &Me::striker3},
        {"st4", &Me::striker4},
        {"s1", &Me::Player1_Stats},
        {"s2", &Me::Player2_Stats},
        {"s3", &Me::Player3_Stats},
        {"s4", &Me::Player4_Stats},
        {"n1", &Me::curP_Name},
        {"n2", &Me::opponent_name},
        {"n3", &Me::Player3Name},
        {"n4", &Me::Player4Name},
        {"a1", &Me::curP_avatarid},
        {"a2", &Me::opp_avatar_id},
        {"a3", &Me::Player3_avatarid},
        {"a4", &Me::Player4_avatarid},
        {"c1", &Me::curP_countryid},
        {"c2", &Me::opp_country_id},
        {"c3", &Me::Player3_countryid},
        {"c4", &Me::Player4_countryid},
        {"ch1", &Me::curP_chat_status},
        {"ch2", &Me::opp_chat_status},
        {"ch3", &Me::Player3_chat_status},
        {"ch4", &Me::Player4_chat_status},
        {"p1", &Me::curP_loginStaus},
        {"p2", &Me::opp_loginStatus},
        {"p3", &Me::opp3_loginStaus},
        {"p4", &Me::opp4_loginStatus},
        {"v1", &Me::curP_vcode},
        {"v2", &Me::opp_vcode},
        {"v3", &Me::opp3_vcode},
        {"v4", &Me::opp4_vcode},
        {"vc", &Me::voiceCall},
    };
};
