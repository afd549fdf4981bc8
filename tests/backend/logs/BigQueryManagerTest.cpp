#include "backend/cloud/Cloud.h"
#include "backend/hub/Addresses.h"
#include "backend/hub/LaunchRows.h"
#include "drive/MatchByHand.h"
#include "platform/Scenes.h"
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

struct MatchLogTest : World {
    Game& game = guest();
    Game::In in{game};
    MatchLog& log = *find<MatchLog>();

    /// Returns the lines of the match log that have reached the server since the last call, each as its type
    /// and text.
    std::vector<std::string> arrived() {
        wait(0.5);
        std::vector<std::string> rows;
        for (auto& text : std::exchange(shelf->logs["matches"], {})) {
            auto line = Json::parse(text);
            rows.push_back(line["infoType"].get<std::string>() + line["data"].get<std::string>());
        }
        return rows;
    }
    void sendMatch(bool running = true) {
        log.SendOnlineMatchData(2, int(chosenMatch().GameMode), int(chosenMatch().GameType), running);
    }
};

TEST_F(MatchLogTest, RowsReachTheServerWithTheirKeysInOrder) {
    app().device().country = "in";
    app().device().utcOffsetNow = 19800;
    utc = 1767225661007 - 50;
    frame();
    auto& stats = PlayerStats();
    stats.multiplayerStats = {.totalCoins = 5'000'000'000, .totalPlayed = 3, .totalGems = 8};
    stats.soloStats.playedCount = 4;
    matchByHand().GameType = COMPUTER;
    launchRows().SendGameLaunchBigQueryData();
    sendMatch(false);
    log.SendLevelStats(12, "FLC");
    SetPlayerStats({});
    log.SendGameLaunchData("fb_login");

    auto who = R"({"uid":")" + game.uid() + R"(",)";
    auto origin = R"("app_versioncode":749,"country":")" + PlayerIdentity::PlayerCountry() +
                  R"(","actual_country":"in",)";
    EXPECT_THAT(arrived(),
                ElementsAre("6" + who + origin +
                                R"("tx_detail":"app_launch","total_coins_after":5000000000,)" +
                                R"("total_gems_after":8,"offline_games":4,"online_games":3})",
                            "6" + who + R"("match_player":2,)" + origin +
                                R"("tx_detail":"GE_C1C","timestamp":"202601010531010070",)" +
                                R"("total_coins_after":5000000000,"offline_games":4,"online_games":3})",
                            "4" + who + R"("level":12,"event":"FLC"})",
                            "6" + who + origin + R"("tx_detail":"fb_login","total_coins_after":0,)" +
                                R"("total_gems_after":0,"offline_games":0,"online_games":0})"));
}

TEST_F(MatchLogTest, EachKindOfMatchHasItsCode) {
    const struct {
        GameTypeEnum type;
        GameModeEnum variant;
        GameVSTypeEnum seats;
        int players;
        Json code;
        int room = 0;
        TeamUpEnum team = TeamUpEnum::SOLO;
    } cases[] = {
        {COMPUTER, DISCPOOL, NONE, 2, "GS_C1P"},
        {COMPUTER, BW, VS2, 2, "GS_C1C"}, // `VS2` is left over from an online match
        {LOCAL, FREESTYLE, NONE, 2, "GS_FF1F"},
        {TEAM_UP, BW, NONE, 4, "GS_C2C"},
        {TEAM_UP, BW, NONE, 4, "GS_FF2C", 0, TeamUpEnum::DUO},
        {CHALLENGE, BW, VS2, 1, "GS_Levels"},
        {MULTIPLAYER, BW, VS1, 2, "GS_LM1C"},
        {MULTIPLAYER, DISCPOOL, VS2, 4, "GS_TMR2P"},
        {MULTIPLAYER, FREESTYLE, VS2, 4, "GS_TMF2F", 1},
        {PRIVATE, FREESTYLE, VS2, 4, "GS_FO2F", 2},
        {PRIVATE, BW, VS1, 2, "GS_FO1C"},
        {GOLD, BW, VS1, 2, nullptr},
    };
    for (auto& match : cases) {
        SCOPED_TRACE(match.code.dump());
        auto& chosen = matchByHand();
        chosen.GameType = match.type;
        chosen.GameMode = match.variant;
        chosen.GameVsType = match.seats;
        chosen.PrivateRoomType = match.room;
        chosen.TeamUpType = match.team;
        sendMatch();
        auto row = Json::parse(arrived().at(0).substr(1));
        EXPECT_EQ(row.at("tx_detail"), match.code);
        EXPECT_EQ(row["match_player"], match.players);
    }
}

TEST_F(MatchLogTest, EachSwitchStopsItsOwnRows) {
    const std::pair<const Pref<bool>&, const char*> switches[] = {
        {Prefs::OfflineGameBigQueryStatus, "GS_C1C"},
        {Prefs::OnlineGameBigQueryStatus, "GS_LM1C"},
        {Prefs::CanSendGameLaunchData, "app_launch"}};
    for (auto& [isOn, stopped] : switches) {
        isOn = false;
        for (auto type : {COMPUTER, MULTIPLAYER}) {
            matchByHand().GameType = type;
            sendMatch();
        }
        log.SendGameLaunchData("app_launch");
        log.SendLevelStats(1, "LS");
        EXPECT_THAT(arrived(), AllOf(testing::SizeIs(3), Each(Not(testing::HasSubstr(stopped))))) << stopped;
        isOn = true;
    }
}

TEST_F(MatchLogTest, MatchSendsARowButTutorialAndTrickShotDoNot) {
    matchByHand().GameType = LOCAL;
    app().scenes().load("Game_Local");
    EXPECT_THAT(arrived(), ElementsAre(testing::HasSubstr("GS_FF1C")));
    for (auto* scene : {"Tutorial", "SuperShot"}) {
        app().scenes().add(scene, [](Object&) {});
        app().scenes().load(scene);
        frame();
        sendMatch();
        EXPECT_THAT(arrived(), testing::IsEmpty()) << scene;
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
    EXPECT_THAT(arrived(), testing::IsEmpty());
}

} // namespace
