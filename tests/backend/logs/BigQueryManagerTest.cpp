#include "backend/cloud/Cloud.h"
#include "backend/hub/Addresses.h"
#include "backend/hub/LaunchRows.h"
#include "drive/MatchByHand.h"
#include "platform/Scenes.h"
#include "records/Room.h"
#include "records/UserStats_Node.h"
#include "server/World.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/session/PlayerIdentity.h"
#include "shared/session/PlayerStats.h"

using testing::ElementsAre;
using enum GameTypeEnum;
using enum GameModeEnum;
using enum GameVSTypeEnum;

namespace {

/// Fixture with a player whose app sends rows to the developers' log on the server.
struct MatchLogTest : World {
    /// A row of the log: its type, and its fields in their order.
    using Row = std::pair<std::string, Json>;
    static constexpr const char *LevelRow = "4", *LaunchOrMatchRow = "6";

    Game& game = guest();
    Game::In in{game};
    MatchLog& log = *find<MatchLog>();

    /// Returns the rows that have reached the server since the last call.
    std::vector<Row> newRows() {
        wait(0.5);
        std::vector<Row> rows;
        for (auto& line : std::exchange(database->logs["matches"], {})) {
            auto row = Json::parse(line);
            rows.emplace_back(row["infoType"], Json::parse(row["data"].get<std::string>()));
        }
        return rows;
    }
    /// Returns what each new row is about, such as "app_launch". For a level, returns its event.
    std::vector<Json> newEvents() {
        std::vector<Json> events;
        for (auto& [type, fields] : newRows())
            events.push_back(fields.at(type == LevelRow ? "event" : "tx_detail"));
        return events;
    }
    void logMatch(bool isStart) {
        constexpr int Players = 2;
        log.SendOnlineMatchData(Players, int(chosenMatch().GameMode), int(chosenMatch().GameType), isStart);
    }
    void logMatchStart() { logMatch(true); }
    void logMatchEnd() { logMatch(false); }
};

TEST_F(MatchLogTest, RowsReachTheServerWithTheirFieldsInOrder) {
    app().device().country = "in";
    app().device().utcOffsetNow = 5 * 3600 + 1800;
    utc = 1767225661007 - int64_t(Frame * 1000); // in the next frame, it is 05:31:01.007 in India
    frame();
    auto& stats = PlayerStats();
    stats.multiplayerStats = {.totalCoins = 5'000'000'000, .totalPlayed = 3, .totalGems = 8};
    stats.soloStats.playedCount = 4;

    matchByHand().GameType = COMPUTER;
    launchRows().SendGameLaunchBigQueryData();
    logMatchEnd();
    log.SendLevelStats(12, "FLC");
    SetPlayerStats({}); // the last row has no statistics
    log.SendGameLaunchData("fb_login");

    auto row = [](const char* type, const std::string& fields) { return Row(type, Json::parse(fields)); };
    const std::string player = R"({"uid":")" + game.uid() + R"(",)";
    const std::string origin = R"("app_versioncode":749,"country":")" + PlayerIdentity::PlayerCountry() +
                               R"(","actual_country":"in",)";
    EXPECT_THAT(
        newRows(),
        ElementsAre(
            row(LaunchOrMatchRow, player + origin +
                                      R"("tx_detail":"app_launch","total_coins_after":5000000000,)"
                                      R"("total_gems_after":8,"offline_games":4,"online_games":3})"),
            // The event is the end of a match against one computer player, in the classic variant.
            row(LaunchOrMatchRow, player + R"("match_player":2,)" + origin +
                                      R"("tx_detail":"GE_C1C","timestamp":"202601010531010070",)"
                                      R"("total_coins_after":5000000000,"offline_games":4,)"
                                      R"("online_games":3})"),
            row(LevelRow, player + R"("level":12,"event":"FLC"})"),
            row(LaunchOrMatchRow, player + origin +
                                      R"("tx_detail":"fb_login","total_coins_after":0,)"
                                      R"("total_gems_after":0,"offline_games":0,"online_games":0})")));
}

// For example, "GS_C1P" stands for: game started, one computer opponent, disc pool. The opponents' codes are:
// C1, C2: computer players, in a match of two or four
// FF1, FF2: friends on the same device
// LM1: one random online opponent
// TMR2, TMF2: two random online opponents, with a random partner (R) or a friend (F)
// FO1, FO2: only friends, online
// The variants are C (classic), P (disc pool) and F (freestyle).
TEST_F(MatchLogTest, EachKindOfMatchHasItsCode) {
    using enum Room::Kind;
    const struct {
        GameTypeEnum type;
        GameModeEnum variant = BW;
        GameVSTypeEnum seats = NONE;
        Room::Kind room = Duel;
        TeamUpEnum team = TeamUpEnum::SOLO;
        int players;
        Json code;
    } cases[] = {
        {.type = COMPUTER, .variant = DISCPOOL, .players = 2, .code = "GS_C1P"},
        {.type = COMPUTER, .seats = VS2, .players = 2, .code = "GS_C1C"}, // `VS2` is left over
        {.type = LOCAL, .variant = FREESTYLE, .players = 2, .code = "GS_FF1F"},
        {.type = TEAM_UP, .players = 4, .code = "GS_C2C"},
        {.type = TEAM_UP, .team = TeamUpEnum::DUO, .players = 4, .code = "GS_FF2C"},
        {.type = CHALLENGE, .seats = VS2, .players = 1, .code = "GS_Levels"},
        {.type = MULTIPLAYER, .seats = VS1, .players = 2, .code = "GS_LM1C"},
        {.type = MULTIPLAYER, .variant = DISCPOOL, .seats = VS2, .players = 4, .code = "GS_TMR2P"},
        {.type = MULTIPLAYER,
         .variant = FREESTYLE,
         .seats = VS2,
         .room = Pair,
         .players = 4,
         .code = "GS_TMF2F"},
        {.type = PRIVATE, .variant = FREESTYLE, .seats = VS2, .room = Teams, .players = 4, .code = "GS_FO2F"},
        {.type = PRIVATE, .seats = VS1, .players = 2, .code = "GS_FO1C"},
        {.type = GOLD, .seats = VS1, .players = 2, .code = nullptr}, // the gold room has no code
    };
    for (auto& match : cases) {
        SCOPED_TRACE(match.code.dump());
        auto& chosen = matchByHand();
        chosen.GameType = match.type;
        chosen.GameMode = match.variant;
        chosen.GameVsType = match.seats;
        chosen.PrivateRoomType = match.room;
        chosen.TeamUpType = match.team;
        logMatchStart();
        auto [type, fields] = newRows().at(0);
        EXPECT_EQ(fields.at("tx_detail"), match.code);
        EXPECT_EQ(fields["match_player"], match.players);
    }
}

TEST_F(MatchLogTest, EachSwitchStopsItsOwnRows) {
    const Json offlineMatch = "GS_C1C", onlineMatch = "GS_LM1C", launch = "app_launch", level = "LS";
    const std::pair<const Pref<bool>&, Json> switches[] = {{Prefs::OfflineGameBigQueryStatus, offlineMatch},
                                                           {Prefs::OnlineGameBigQueryStatus, onlineMatch},
                                                           {Prefs::CanSendGameLaunchData, launch}};
    for (auto& [isLogged, event] : switches) {
        isLogged = false;
        for (auto type : {COMPUTER, MULTIPLAYER}) {
            matchByHand().GameType = type;
            logMatchStart();
        }
        log.SendGameLaunchData("app_launch");
        log.SendLevelStats(1, "LS");
        std::vector otherEvents{offlineMatch, onlineMatch, launch, level};
        std::erase(otherEvents, event);
        EXPECT_EQ(newEvents(), otherEvents);
        isLogged = true;
    }
}

TEST_F(MatchLogTest, MatchSendsARowButTutorialAndTrickShotDoNot) {
    matchByHand().GameType = LOCAL;
    app().scenes().load("Game_Local");
    EXPECT_THAT(newEvents(), ElementsAre("GS_FF1C"));
    for (auto* scene : {"Tutorial", "SuperShot"}) {
        app().scenes().add(scene, [](Object&) {});
        app().scenes().load(scene);
        frame();
        logMatchStart();
        EXPECT_THAT(newRows(), testing::IsEmpty()) << scene;
    }
}

TEST_F(MatchLogTest, ARowMadeOfflineIsNotSentLater) {
    game.connector().isOffline = true;
    wait(1);
    log.SendLevelStats(1, "LS");
    wait(1);
    game.connector().isOffline = false;
    wait(10);
    ASSERT_TRUE(cloud().session.isConnected());
    EXPECT_THAT(newRows(), testing::IsEmpty());
}

} // namespace
