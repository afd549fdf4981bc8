#include "backend/hub/MatchRecord.h"
#include "drive/Driver.h"
#include "drive/MatchByHand.h"
#include "home/HomeWorld.h"
#include "matchui/livecall/OfflineToOnlineNotification.h"
#include "records/PlayerStatus.h"
#include "records/Room.h"
#include "records/SoloStats_Node.h"
#include "rooms/friends/PrivateModeManager.h"
#include "shared/CommonUtill.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/PlayerStats.h"

namespace {

using enum GameTypeEnum;
using enum GameModeEnum;
using enum GameVSTypeEnum;

constexpr const char* RoomId = "12345678";
constexpr int64_t Hour = 3600'000;

/// The home screen of a player with coins. The time is 16:00 UTC, when the gold room is open.
struct WaysIntoAMatch : HomeWorld {
    WaysIntoAMatch() {
        utc += 16 * Hour - utc % (24 * Hour);
        setServerValue("default/Y/" + game.uid() + "/m/c", 500'000);
        hub().isfirstSessionDone = false; // prevents popups
        wait(1);
        soloStats().total_PowerAim = 99; // prevents the offer of a video for a power aim
        Prefs::IsBetRoomActive = true;
        Prefs::Is2VS2Active = true;
        Prefs::BetsCityActiveFreestyle2VS2 = R"({"7":"France"})";
        Prefs::BetsCityActive = R"({"6":"India"})";
        Prefs::BetsCityActive2VS2 = R"({"6":"India"})";
        Prefs::Bets_Private_Active = "4";
        Prefs::Bets_Private_Active_2VS2 = "10";
        Prefs::Default_Bet = 3;
        for (auto* hours : {&Prefs::FreestyleConfig2, &Prefs::CarromConfig2})
            *hours = R"({"Active":true,"Live":true})";
    }

    /// Returns a function that presses the named controls in order.
    static std::function<void(WaysIntoAMatch&)> pressing(std::vector<std::string> names) {
        return [names](WaysIntoAMatch& world) {
            for (auto& name : names) {
                EXPECT_EQ(Driver(app()).run("press " + name)["ok"], true) << name;
                world.wait(1);
            }
        };
    }
    static void open(const std::string& scene) {
        EXPECT_EQ(Driver(app()).run("open " + scene)["ok"], true) << scene;
    }
};

struct Way {
    const char* name;
    std::function<void(WaysIntoAMatch&)> go;
    ChosenMatch match;
};

const std::vector<Way> ways = {
    {"a live match, without bet rooms",
     [](auto& world) {
         Prefs::IsBetRoomActive = false;
         world.pressing({"OnlineMatchBtn"})(world);
         Prefs::IsBetRoomActive = true;
     },
     {.Selected_BetID = 3}},
    {"a live match of four, by its city",
     WaysIntoAMatch::pressing({"OnlineMatchBtn", "Tab_2", "FreeStyleBtn", "betBtn"}),
     {.GameMode = FREESTYLE, .GameVsType = VS2, .Selected_BetID = 7}},
    {"the gold room",
     WaysIntoAMatch::pressing({"GoldModeBtn", "PlayBtn"}),
     {.GameType = GOLD, .Selected_BetID = 12}},
    {"no opponent found: a match with the computer",
     [](auto& world) {
         sceneManager().startMatch({.GameMode = DISCPOOL, .GameVsType = VS2, .Selected_BetID = 6});
         world.wait(Prefs::SearchTime + 2.);
         world.pressing({"PlayWithBots"})(world);
     },
     {.GameType = TEAM_UP, .GameMode = DISCPOOL}},
    {"back into a running match",
     [](auto& world) {
         ReConnectToOldGame({.seatCount = 4, .matchId = "m1", .ownSeat = "k", .variant = 1, .betId = 9});
         world.wait(0.1);
     },
     {.GameMode = FREESTYLE, .GameVsType = VS2, .Selected_BetID = 9}},
    {"against the computer",
     WaysIntoAMatch::pressing({"PracticeBtn", "DiscPoolBtn", "StartBtn"}),
     {.GameType = COMPUTER, .GameMode = DISCPOOL}},
    {"from a match with the computer to an online match",
     [](auto& world) {
         WaysIntoAMatch::open("Game_Local GameType=COMPUTER GameMode=BW");
         app().scenes().root()->template make<OfflineToOnlineNotification>(OfflineToOnlinePojo{});
         world.wait(1);
         world.pressing({"PlayBtn"})(world);
     },
     {.Selected_BetID = 6, .isMatchStartFromOfflineToOnlineNotify = true}},
    {"two at one device",
     WaysIntoAMatch::pressing({"LocalMatchBtn", "FreeStyleBtn", "StartBtn"}),
     {.GameType = LOCAL, .GameMode = FREESTYLE}},
    {"teams at one device",
     WaysIntoAMatch::pressing({"LocalMatchBtn", "Tab_2", "VSSOLO", "CarromBWBtn", "StartBtn"}),
     {.GameType = TEAM_UP, .TeamUpType = TeamUpEnum::VSSOLO}},
    {"home's disc pool button",
     WaysIntoAMatch::pressing({"StartDiscPoolBtn", "computerBtn"}),
     {.GameType = COMPUTER, .GameMode = DISCPOOL}},
    {"a room of one's own",
     WaysIntoAMatch::pressing({"PrivateMatchBtn", "CarromBWBtn", "createBtn"}),
     {.GameType = PRIVATE, .Selected_BetID = 4, .PrivateRoom = true, .Creator = true}},
    {"a friend's room",
     [](auto& world) {
         Room room{.creator = "ravi", .betId = 10, .variant = int(FREESTYLE)};
         room.uids[0] = "ravi";
         world.setServerValue(std::string("lobby/") + Room::nodeOf(Room::Teams) + "/" + RoomId,
                              recordJson(room));
         privateModeManager().Join(RoomId, nullptr, {}, Room::Teams);
         world.wait(1);
     },
     {.GameType = PRIVATE,
      .GameMode = FREESTYLE,
      .GameVsType = VS2,
      .Selected_BetID = 10,
      .PrivateRoom = true,
      .PrivateRoomType = Room::Teams,
      .RoomId = RoomId}},
    {"a match of four with random players",
     WaysIntoAMatch::pressing({"TeamUpModeBtn", "CarromBWBtn", "quickBtn"}),
     {.GameVsType = VS2, .Selected_BetID = 6}},
    {"a level",
     WaysIntoAMatch::pressing({"LevelMatchBtn", "CurrentLevelBtn", "saveBtn"}),
     {.GameType = CHALLENGE, .SelectedLevel = 2}},
    {"the lesson", [](auto&) { WaysIntoAMatch::open("Tutorial"); }, {.GameType = TUTORIAL}},
};

// Starts all matches of `ways`, and then again in reverse order. No match may depend on the settings of the
// previous match.
TEST_F(WaysIntoAMatch, EachLeadsToTheSameMatchWhateverWasPlayedBefore) {
    const ChosenMatch unlikely[] = {
        {.GameType = PRIVATE,
         .GameMode = FREESTYLE,
         .GameVsType = VS2,
         .TeamUpType = TeamUpEnum::DUO,
         .SelectedLevel = 7,
         .Selected_BetID = 11,
         .isMatchStartFromOfflineToOnlineNotify = true,
         .IsKestroMode = true,
         .PrivateRoom = true,
         .Creator = true,
         .PrivateRoomType = Room::Pair,
         .RoomId = "87654321"},
        {.GameType = GOLD, .GameMode = DISCPOOL, .TeamUpType = TeamUpEnum::VSDUO}};
    auto order = ways;
    for (auto& before : unlikely) {
        for (auto& way : order) {
            SCOPED_TRACE(way.name);
            localStorage().setPsNodeData();
            setCurrentMatch(before);
            sceneManager().matchToBetOn = before;
            while (sceneManager().isLeaving()) frame();
            visit();
            way.go(*this);
            auto match = chosenMatch();
            EXPECT_EQ(scene(), SceneManager::sceneOf(way.match));
            if (match.Creator) {
                EXPECT_EQ(std::exchange(match.RoomId, "").size(), 8u) << "a new one";
            }
            if (auto fee = std::exchange(match.Fee, 0); match.IsOnlineMode()) {
                EXPECT_EQ(fee, CommonUtill::getCoinFromBetId(match.Selected_BetID));
            }
            EXPECT_TRUE(match == way.match);
            if (!match.IsOnlineMode()) continue;
            EXPECT_EQ(Prefs::Selected_BetID, match.Selected_BetID);
            EXPECT_EQ(Prefs::IsGold, match.GameType == GOLD);
        }
        std::ranges::reverse(order);
    }
}

} // namespace
