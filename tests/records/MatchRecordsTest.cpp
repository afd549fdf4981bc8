#include "records/MoveResponse.h"
#include "records/Node_P.h"
#include "records/PlayerStatus.h"
#include "records/TokensFinalPosition.h"
#include "records/Users_Node.h"

#include <gtest/gtest.h>

namespace {

/// Reads a record from text, and expects it to write the same text again.
template <class R> R roundTrip(const std::string& text) {
    const auto reading = readRecordText<R>(text);
    EXPECT_TRUE(reading) << reading.problem;
    if (!reading) return {};
    EXPECT_EQ(recordText(*reading), text);
    return *reading;
}

TEST(PlayerStatus, KeepsARunningMatchThroughText) {
    const std::string opponent =
        R"({"a":"12","c":"IN","n":"Ravi","s":2,"l":9,"m":{"lu":"","l":9,"x":0,"t":0,"c":0,"p":8,"w":4,"s":0,)"
        R"("bs":0,"u":0,"pa":0,"lt":""},"z":{"a4":77,"a0":73}})";
    const auto status = roundTrip<PlayerStatus>(
        R"({"tt":0,"c":4,"m":false,"id":"m1","w":"k","s":3,"e":0,"gm":1,"o":)" + opponent + R"(,"ao":{"l":)" +
        opponent +
        R"(},"t":7,"mt":1,"b":12,"gst":4,"gr":{"w1":"k","w2":"","c1":12500,"c2":0,"d":0,"e1":0,"e2":0},)"
        R"("st":2})");
    EXPECT_TRUE(status.hasMatch());
    EXPECT_EQ(status.otherPlayers.find("l")->name, "Ravi");
    EXPECT_EQ(status.result->winnerCoins, 12500);
}

TEST(PlayerStatus, KnowsWhetherItNamesAMatch) {
    for (const char* id : {"", "-1", "1"}) EXPECT_FALSE(PlayerStatus{.matchId = id}.hasMatch()) << id;
    EXPECT_TRUE(PlayerStatus{.matchId = "11"}.hasMatch());
}

TEST(PlayerStatus, KnowsThePrivateRoomBehindTheMatch) {
    struct Case {
        long long t;
        int c, tt, type;
    };
    for (const auto& [t, c, tt, type] :
         {Case{1, 4, 0, 2}, {1, 2, 1, 0}, {0, 4, 1, 1}, {0, 4, 0, 0}, {0, 2, 1, 0}, {7, 4, 1, 0}})
        EXPECT_EQ((PlayerStatus{.isPrivateMatch = tt, .seatCount = c, .gameType = t}.privateRoomType()), type)
            << t << ' ' << c << ' ' << tt;
}

TEST(UsersNode, GivesEachPlayerTheirOwnMembers) {
    std::string text;
    // Each player's fields contain the player's number, such as `"n2":2`.
    for (const char* key : {"n", "a", "c", "ch", "p", "v"})
        for (char player : {'1', '2', '3', '4'})
            text += '"' + std::string(key) + player + "\":" + player + ',';
    const auto users = readRecordText<Users_Node>(
        "{" + text + R"("i":1,"j":2,"k":3,"l":4,"s1":{"m":{"l":1}},"s2":{"m":{"l":2}},"b":12,"c":9})");
    ASSERT_TRUE(users) << users.problem;
    for (int key = 0; key < 4; ++key) {
        const Users_Node::Player player = users->player(key);
        const std::string own = std::to_string(key + 1);
        EXPECT_EQ(player.name + player.avatarid + player.countryid + player.loginStatus,
                  own + own + own + own);
        EXPECT_EQ(player.striker_id * 100 + player.chat_status * 10 + player.vcode, (key + 1) * 111);
        EXPECT_EQ(player.stats ? player.stats->multiplayerStats.level : 0, key < 2 ? key + 1 : 0);
    }
    EXPECT_EQ(users->bet_id, 12);
    EXPECT_EQ(users->total_token, 9);
}

TEST(NodeP, HasHeartsAndThePlayersWhoLeft) {
    const auto node = roundTrip<Node_P>(R"({"i":{"s":1,"c":2},"l":{"s":2,"c":0},"T":{"j":1,"k":0}})");
    EXPECT_EQ(node.player(0)->total_heart, 2);
    EXPECT_EQ(node.player(3)->status, 2);
    EXPECT_FALSE(node.player(1));
    EXPECT_FALSE(node.player(-1));
    EXPECT_TRUE(node.hasLeft("j"));
    EXPECT_FALSE(node.hasLeft("k"));
    EXPECT_FALSE(node.hasLeft("i"));
}

TEST(NodeP, WritesOnlyTheSeatsThatItHas) {
    EXPECT_EQ(recordText(Node_P{.player1 = {{1, 0}}, .player2 = {{3, 0}}}),
              R"({"i":{"s":1,"c":0},"j":{"s":3,"c":0}})");
}

TEST(MoveResponse, WritesAllMembers) {
    const auto shot =
        roundTrip<MoveResponse>(R"({"c":4,"u":"j","mi":"0","p":0.25,"r":-12.3,"t":1.1,"s":0.4,"iF":true})");
    EXPECT_EQ(shot.yaw, -12.3f);
}

TEST(TokensFinalPosition, ReadsABoardOfTwo) {
    const auto board = readRecordText<TokensFinalPosition>(
        R"({"c":5,"t":1800000000000,"u":"j","st":"-1","sfct":0,"i":"12:3:1:0","j":"0:0:0:0","d":"1","si":"5:1:0",)"
        R"("f0":"1.5,0,-2.25","f10":"-10,-10,-10","f18":"0,0,0","mi":"0"})");
    ASSERT_TRUE(board) << board.problem;
    EXPECT_TRUE(board->hasShooter());
    EXPECT_EQ(board->firstContactTime, "0");
    EXPECT_EQ(board->tokens[0], "1.5,0,-2.25");
    EXPECT_EQ(board->tokens[10], "-10,-10,-10");
    EXPECT_EQ(board->tokens[18], "0,0,0");
    EXPECT_EQ(board->tokens[1], "");
    EXPECT_EQ(board->score3, "");
}

TEST(TokensFinalPosition, HasNoShooterWhileASkipWaitsOrAfterTheMatch) {
    EXPECT_FALSE(TokensFinalPosition{.shooter = "-"}.hasShooter());
    EXPECT_FALSE(TokensFinalPosition{}.hasShooter());
}

} // namespace
