#include "records/Users_Node.h"

#include <cassert>

Users_Node::Player Users_Node::player(int key) const {
    // Each player has separate members: `curP` stands for the first player, and `opp` for the second.
    const Player players[] = {
        {striker1_id, striker1, Player1_Stats, curP_Name, curP_avatarid, curP_countryid, curP_chat_status,
         curP_loginStaus, curP_vcode},
        {striker2_id, striker2, Player2_Stats, opponent_name, opp_avatar_id, opp_country_id, opp_chat_status,
         opp_loginStatus, opp_vcode},
        {striker3_id, striker3, Player3_Stats, Player3Name, Player3_avatarid, Player3_countryid,
         Player3_chat_status, opp3_loginStaus, opp3_vcode},
        {striker4_id, striker4, Player4_Stats, Player4Name, Player4_avatarid, Player4_countryid,
         Player4_chat_status, opp4_loginStatus, opp4_vcode},
    };
    assert(key >= 0 && key < 4);
    return players[key];
}
