#include "records/MoveResponse.h"
#include "records/Node_P.h"
#include "records/PlayerStatus.h"
#include "records/Room.h"
#include "records/TokensFinalPosition.h"
#include "records/Users_Node.h"
#include "rules/ConstantsMp.h"

#include <gtest/gtest.h>

namespace {

/// Reads a record from JSON text, and expects that writing it again gives the same text. So all members are
/// read and written, with the keys that the server stores.
template <class R> R readAndWriteAgain(const std::string& text) {
    const auto reading = readRecordText<R>(text);
    EXPECT_TRUE(reading) << reading.problem;
    if (!reading) return {};
    EXPECT_EQ(recordText(*reading), text);
    return *reading;
}

// The server and games of all versions use these short keys. The key "n" is a player's name, "ao" has the
// other players by their seat, and "gr" is the result: the coins of its first winner are "c1".
TEST(PlayerStatus, AllMembersAreReadAndWritten) {
    const std::string ravi =
        R"({"a":"12","c":"IN","n":"Ravi","s":2,"l":9,"m":{"lu":"","l":9,"x":0,"t":0,"c":0,"p":8,"w":4,"s":0,)"
        R"("bs":0,"u":0,"pa":0,"lt":""},"z":{"a4":77,"a0":73}})";
    const auto status = readAndWriteAgain<PlayerStatus>(
        R"({"tt":0,"c":4,"m":false,"id":"m1","w":"k","s":3,"e":0,"gm":1,"o":)" + ravi + R"(,"ao":{"l":)" +
        ravi +
        R"(},"t":7,"mt":1,"b":12,"gst":4,"gr":{"w1":"k","w2":"","c1":12500,"c2":0,"d":0,"e1":0,"e2":0},)"
        R"("st":2})");
    EXPECT_TRUE(status.hasMatch());
    EXPECT_EQ(status.otherPlayers.find("l")->name, "Ravi");
    EXPECT_EQ(status.result->winnerCoins, 12500);
}

// For example, the server writes "-1" if a search has ended without a match.
TEST(PlayerStatus, SomeMatchIdsMeanNoMatch) {
    for (const char* id : {"", "-1", "1"}) EXPECT_FALSE(PlayerStatus{.matchId = id}.hasMatch()) << id;
    EXPECT_TRUE(PlayerStatus{.matchId = "11"}.hasMatch());
}

// In a room for teams, four friends play a private match. In a room for a pair, two friends search online for
// two opponents. All other matches count as duels.
TEST(PlayerStatus, PrivateRoomFollowsFromSeatsAndKindOfMatch) {
    constexpr int Online = 0, Private = 1, Gold = 7; // the server stores these numbers of `GameTypeEnum`
    const struct {
        PlayerStatus match;
        Room::Kind room;
    } cases[] = {
        {.match = {.isPrivateMatch = 0, .seatCount = 4, .gameType = Private}, .room = Room::Teams},
        {.match = {.isPrivateMatch = 1, .seatCount = 2, .gameType = Private}, .room = Room::Duel},
        {.match = {.isPrivateMatch = 1, .seatCount = 4, .gameType = Online}, .room = Room::Pair},
        {.match = {.isPrivateMatch = 0, .seatCount = 4, .gameType = Online}, .room = Room::Duel},
        {.match = {.isPrivateMatch = 1, .seatCount = 2, .gameType = Online}, .room = Room::Duel},
        {.match = {.isPrivateMatch = 1, .seatCount = 4, .gameType = Gold}, .room = Room::Duel},
    };
    for (const auto& [match, room] : cases) EXPECT_EQ(match.privateRoomType(), room) << recordText(match);
}

// Most members exist four times, once for each player. Their keys end with the player's number, such as "n1"
// to "n4" for the names. In this record, the value of each such member is the number of its player.
TEST(UsersNode, EachPlayerHasTheirOwnMembers) {
    std::string numberedMembers;
    for (const char* key : {"n", "a", "c", "ch", "p", "v"})
        for (char player : {'1', '2', '3', '4'})
            numberedMembers += '"' + std::string(key) + player + "\":" + player + ',';
    const std::string strikers = R"("i":1,"j":2,"k":3,"l":4,)";
    const std::string levelsOfTwoPlayers = R"("s1":{"m":{"l":1}},"s2":{"m":{"l":2}},)";
    const auto users = readRecordText<Users_Node>("{" + numberedMembers + strikers + levelsOfTwoPlayers +
                                                  R"("b":12,"c":9})");
    ASSERT_TRUE(users) << users.problem;

    for (int seat = 0; seat < 4; ++seat) {
        const Users_Node::Player player = users->player(seat);
        const int number = seat + 1;
        for (auto& text : {player.name, player.avatarid, player.countryid, player.loginStatus})
            EXPECT_EQ(text, std::to_string(number));
        for (int value : {player.striker_id, player.chat_status, player.vcode}) EXPECT_EQ(value, number);
        EXPECT_EQ(player.stats ? player.stats->multiplayerStats.level : 0, number <= 2 ? number : 0);
    }
    EXPECT_EQ(users->bet_id, 12);
    EXPECT_EQ(users->total_token, 9);
}

// The record has entries for the seats "i" and "l": who plays the seat ("s", 2 for an automatic player), and
// the lost hearts ("c"). The list "T" says who has left: the player of seat "j".
TEST(NodeP, HasHeartsAndThePlayersWhoLeft) {
    const auto node = readAndWriteAgain<Node_P>(R"({"i":{"s":1,"c":2},"l":{"s":2,"c":0},"T":{"j":1,"k":0}})");
    EXPECT_EQ(node.player(0)->total_heart, 2);
    EXPECT_EQ(node.player(3)->status, ConstantsMp::P_NODE_STATUS_BOT);
    EXPECT_FALSE(node.player(1)) << "seat j has no entry";
    EXPECT_FALSE(node.player(-1)) << "there is no such seat";
    EXPECT_TRUE(node.hasLeft("j"));
    EXPECT_FALSE(node.hasLeft("k"));
    EXPECT_FALSE(node.hasLeft("i"));
}

TEST(NodeP, WritesOnlySeatsWithAPlayer) {
    const Node_P matchOfTwo{.player1 = {{.status = 1, .total_heart = 0}},
                            .player2 = {{.status = 3, .total_heart = 0}}};
    EXPECT_EQ(recordText(matchOfTwo), R"({"i":{"s":1,"c":0},"j":{"s":3,"c":0}})");
}

TEST(MoveResponse, AllMembersAreReadAndWritten) {
    const auto shot = readAndWriteAgain<MoveResponse>(
        R"({"c":4,"u":"j","mi":"0","p":0.25,"r":-12.3,"t":1.1,"s":0.4,"iF":true})");
    EXPECT_EQ(shot.yaw, -12.3f) << "the key of the yaw is \"r\"";
}

// The keys "f0" to "f18" are the positions of the tokens. This record has only three of them, and the scores
// of two players.
TEST(TokensFinalPosition, MissingTokensAndScoresAreEmpty) {
    const auto board = readRecordText<TokensFinalPosition>(
        R"({"c":5,"t":1800000000000,"u":"j","st":"-1","sfct":0,"i":"12:3:1:0","j":"0:0:0:0","d":"1",)"
        R"("si":"5:1:0","f0":"1.5,0,-2.25","f10":"-10,-10,-10","f18":"0,0,0","mi":"0"})");
    ASSERT_TRUE(board) << board.problem;
    EXPECT_TRUE(board->hasShooter());
    EXPECT_EQ(board->firstContactTime, "0") << "a number is accepted as text";
    EXPECT_EQ(board->tokens[0], "1.5,0,-2.25");
    EXPECT_EQ(board->tokens[10], "-10,-10,-10");
    EXPECT_EQ(board->tokens[18], "0,0,0");
    EXPECT_EQ(board->tokens[1], "");
    EXPECT_EQ(board->score3, "");
}

TEST(TokensFinalPosition, HasNoShooterWhileASkippedTurnWaitsOrAfterTheMatch) {
    const std::string skippedTurnWaits = "-", matchIsOver;
    EXPECT_FALSE(TokensFinalPosition{.shooter = skippedTurnWaits}.hasShooter());
    EXPECT_FALSE(TokensFinalPosition{.shooter = matchIsOver}.hasShooter());
}

} // namespace
