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

    auto uid = game.uid(), country = PlayerIdentity::PlayerCountry();
    const std::vector<Row> expected = {
        {LaunchOrMatchRow,
         {{"uid", uid},
          {"app_versioncode", 749},
          {"country", country},
          {"actual_country", "in"},
          {"tx_detail", "app_launch"},
          {"total_coins_after", 5'000'000'000},
          {"total_gems_after", 8},
          {"offline_games", 4},
          {"online_games", 3}}},
        {LaunchOrMatchRow,
         {{"uid", uid},
          {"match_player", 2},
          {"app_versioncode", 749},
          {"country", country},
          {"actual_country", "in"},
          {"tx_detail", "GE_C1C"},             // game ended, one computer opponent, classic
          {"timestamp", "202601010531010070"}, // the local time, to a tenth of a millisecond
          {"total_coins_after", 5'000'000'000},
          {"offline_games", 4},
          {"online_games", 3}}},
        {LevelRow, {{"uid", uid}, {"level", 12}, {"event", "FLC"}}},
        {LaunchOrMatchRow,
         {{"uid", uid},
          {"app_versioncode", 749},
          {"country", country},
          {"actual_country", "in"},
          {"tx_detail", "fb_login"},
          {"total_coins_after", 0},
          {"total_gems_after", 0},
          {"offline_games", 0},
          {"online_games", 0}}},
    };
    EXPECT_EQ(newRows(), expected);
}

// For example, "GS_C1P" stands for: game started, one computer opponent, disc pool. The opponents' codes are:
// C1, C2: computer players, in a match of two or four
// FF1, FF2: friends on the same device
// LM1: one random online opponent
// TMR2, TMF2: two random online opponents, with a random partner (R) or a friend (F)
// FO1, FO2: only friends, online
// The variants are C (classic), P (disc pool) and F (freestyle).
TEST_F(MatchLogTest, EachKindOfMatchHasItsCode) {
    struct Match {
        GameTypeEnum type;
        GameModeEnum variant = BW;
        GameVSTypeEnum seats = NONE;
        Room::Kind room = Room::Duel;
        TeamUpEnum team = TeamUpEnum::SOLO;
    };
    const struct {
        Match match;
        int players;
        Json code;
    } cases[] = {
        {.match = {.type = COMPUTER, .variant = DISCPOOL}, .players = 2, .code = "GS_C1P"},
        {.match = {.type = COMPUTER, .seats = VS2}, // `VS2` is left over from an online match
         .players = 2,
         .code = "GS_C1C"},
        {.match = {.type = LOCAL, .variant = FREESTYLE}, .players = 2, .code = "GS_FF1F"},
        {.match = {.type = TEAM_UP}, .players = 4, .code = "GS_C2C"},
        {.match = {.type = TEAM_UP, .team = TeamUpEnum::DUO}, .players = 4, .code = "GS_FF2C"},
        {.match = {.type = CHALLENGE, .seats = VS2}, .players = 1, .code = "GS_Levels"},
        {.match = {.type = MULTIPLAYER, .seats = VS1}, .players = 2, .code = "GS_LM1C"},
        {.match = {.type = MULTIPLAYER, .variant = DISCPOOL, .seats = VS2}, .players = 4, .code = "GS_TMR2P"},
        {.match = {.type = MULTIPLAYER, .variant = FREESTYLE, .seats = VS2, .room = Room::Pair},
         .players = 4,
         .code = "GS_TMF2F"},
        {.match = {.type = PRIVATE, .variant = FREESTYLE, .seats = VS2, .room = Room::Teams},
         .players = 4,
         .code = "GS_FO2F"},
        {.match = {.type = PRIVATE, .seats = VS1}, .players = 2, .code = "GS_FO1C"},
        {.match = {.type = GOLD, .seats = VS1}, .players = 2, .code = nullptr}, // the gold room has no code
    };
    for (auto& [match, players, code] : cases) {
        SCOPED_TRACE(code.dump());
        auto& chosen = matchByHand();
        chosen.GameType = match.type;
        chosen.GameMode = match.variant;
        chosen.GameVsType = match.seats;
        chosen.PrivateRoomType = match.room;
        chosen.TeamUpType = match.team;
        logMatchStart();
        auto [type, fields] = newRows().at(0);
        EXPECT_EQ(fields.at("tx_detail"), code);
        EXPECT_EQ(fields["match_player"], players);
    }
}

TEST_F(MatchLogTest, EachSwitchStopsItsOwnRows) {
    const Json offlineMatch = "GS_C1C", onlineMatch = "GS_LM1C", launch = "app_launch", level = "LS";
    const struct {
        const Pref<bool>& isLogged;
        std::vector<Json> otherEvents; ///< are logged although the switch is off
    } switches[] = {
        {.isLogged = Prefs::OfflineGameBigQueryStatus, .otherEvents = {onlineMatch, launch, level}},
        {.isLogged = Prefs::OnlineGameBigQueryStatus, .otherEvents = {offlineMatch, launch, level}},
        {.isLogged = Prefs::CanSendGameLaunchData, .otherEvents = {offlineMatch, onlineMatch, level}},
    };
    for (auto& [isLogged, otherEvents] : switches) {
        isLogged = false;
        for (auto type : {COMPUTER, MULTIPLAYER}) {
            matchByHand().GameType = type;
            logMatchStart();
        }
        log.SendGameLaunchData("app_launch");
        log.SendLevelStats(1, "LS");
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
