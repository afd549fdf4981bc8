#include "backend/hub/MatchRecord.h"
#include "backend/links/DeepLinks.h"
#include "backend/push/PushMessages.h"
#include "drive/Driver.h"
#include "drive/MatchByHand.h"
#include "home/HomeWorld.h"
#include "matchui/livecall/OfflineToOnlineNotification.h"
#include "platform/Json.h"
#include "records/PlayerStatus.h"
#include "records/Room.h"
#include "records/SoloStats_Node.h"
#include "rooms/friends/PrivateModeManager.h"
#include "shared/CommonUtill.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/PlayerStats.h"
#include "time/Spans.h"

namespace {

using enum GameTypeEnum;
using enum GameModeEnum;
using enum GameVSTypeEnum;

/// Fixture with the home screen of a player with coins. The time is 16:00 UTC, when the gold room is open.
struct WaysIntoAMatch : HomeWorld {
    static constexpr const char* FriendsRoom = "12345678";
    /// Ids of bets, which decide the entry fee. Bets for online matches have the names of cities.
    static constexpr int DefaultBet = 3, India = 6, France = 7, GoldBet = 12, PrivateBet = 4,
                         PrivateBetOfFour = 10;

    WaysIntoAMatch() {
        utc += 16 * Span::Hour - utc % Span::Day;
        setCoinsOnServer(game.uid(), 500'000);
        hub().isfirstSessionDone = false; // prevents popups
        wait(1);
        soloStats().total_PowerAim = 99; // prevents the offer of a video for a power aim
        Prefs::IsBetRoomActive = true;   // players choose a bet before an online match
        Prefs::Is2VS2Active = true;      // matches of four are available
        // The bets on offer. For each kind of match, there is only one, so the app must choose it.
        Prefs::BetsCityActiveFreestyle2VS2 = R"({"7":"France"})";
        Prefs::BetsCityActive = R"({"6":"India"})";
        Prefs::BetsCityActive2VS2 = R"({"6":"India"})";
        Prefs::Bets_Private_Active = std::to_string(PrivateBet);
        Prefs::Bets_Private_Active_2VS2 = std::to_string(PrivateBetOfFour);
        Prefs::Default_Bet = DefaultBet;
        for (auto* goldRoom : {&Prefs::FreestyleConfig2, &Prefs::CarromConfig2})
            *goldRoom = R"({"Active":true,"Live":true})";
    }

    void pressInOrder(const std::vector<std::string>& controls) {
        for (auto& control : controls) {
            EXPECT_EQ(Driver(app()).run("press " + control)["ok"], true) << control;
            wait(1);
        }
    }
    static void openScene(const std::string& scene) {
        EXPECT_EQ(Driver(app()).run("open " + scene)["ok"], true) << scene;
    }
};

/// A way to start a match, and the settings that the match must have.
struct WayIntoAMatch {
    const char* name;
    std::function<void(WaysIntoAMatch&)> start; ///< called on the home screen
    ChosenMatch match;
};

/// Returns a function that presses these controls, beginning with a button of the home screen.
std::function<void(WaysIntoAMatch&)> pressing(std::vector<std::string> controls) {
    return [controls](WaysIntoAMatch& world) { world.pressInOrder(controls); };
}

const std::vector<WayIntoAMatch> ways = {
    {.name = "a live match, without bet rooms",
     .start =
         [](WaysIntoAMatch& world) {
             Prefs::IsBetRoomActive = false;
             world.pressInOrder({"OnlineMatchBtn"});
             Prefs::IsBetRoomActive = true;
         },
     .match = {.Selected_BetID = WaysIntoAMatch::DefaultBet}},
    {.name = "a live match of four, by its city",
     .start = pressing({"OnlineMatchBtn", "Tab_2", "FreeStyleBtn", "betBtn"}),
     .match = {.GameMode = FREESTYLE, .GameVsType = VS2, .Selected_BetID = WaysIntoAMatch::France}},
    {.name = "the gold room",
     .start = pressing({"GoldModeBtn", "PlayBtn"}),
     .match = {.GameType = GOLD, .Selected_BetID = WaysIntoAMatch::GoldBet}},
    {.name = "no opponent found: a match with the computer",
     .start =
         [](WaysIntoAMatch& world) {
             sceneManager().startMatch(
                 {.GameMode = DISCPOOL, .GameVsType = VS2, .Selected_BetID = world.India});
             world.wait(Prefs::SearchTime + 2.);
             world.pressInOrder({"PlayWithBots"});
         },
     .match = {.GameType = TEAM_UP, .GameMode = DISCPOOL}}, // also has four seats
    {.name = "back into a running match",
     .start =
         [](WaysIntoAMatch& world) {
             ReConnectToOldGame(
                 {.seatCount = 4, .matchId = "m1", .ownSeat = "k", .variant = int(FREESTYLE), .betId = 9});
             world.wait(0.1);
         },
     .match = {.GameMode = FREESTYLE, .GameVsType = VS2, .Selected_BetID = 9}},
    {.name = "against the computer",
     .start = pressing({"PracticeBtn", "DiscPoolBtn", "StartBtn"}),
     .match = {.GameType = COMPUTER, .GameMode = DISCPOOL}},
    {.name = "from a match with the computer to an online match",
     .start =
         [](WaysIntoAMatch& world) {
             world.openScene("Game_Local GameType=COMPUTER GameMode=BW");
             app().scenes().root()->make<OfflineToOnlineNotification>(OfflineToOnlinePojo{});
             world.wait(1);
             world.pressInOrder({"PlayBtn"});
         },
     .match = {.Selected_BetID = WaysIntoAMatch::India, .isMatchStartFromOfflineToOnlineNotify = true}},
    {.name = "two at one device",
     .start = pressing({"LocalMatchBtn", "FreeStyleBtn", "StartBtn"}),
     .match = {.GameType = LOCAL, .GameMode = FREESTYLE}},
    {.name = "teams at one device",
     .start = pressing({"LocalMatchBtn", "Tab_2", "VSSOLO", "CarromBWBtn", "StartBtn"}),
     .match = {.GameType = TEAM_UP, .TeamUpType = TeamUpEnum::VSSOLO}},
    {.name = "home's disc pool button",
     .start = pressing({"StartDiscPoolBtn", "computerBtn"}),
     .match = {.GameType = COMPUTER, .GameMode = DISCPOOL}},
    {.name = "a room of one's own",
     .start = pressing({"PrivateMatchBtn", "CarromBWBtn", "createBtn"}),
     .match = {.GameType = PRIVATE,
               .Selected_BetID = WaysIntoAMatch::PrivateBet,
               .PrivateRoom = true,
               .Creator = true}},
    {.name = "a friend's room",
     .start =
         [](WaysIntoAMatch& world) {
             Room room{.creator = "ravi", .betId = world.PrivateBetOfFour, .variant = int(FREESTYLE)};
             room.uids[0] = "ravi";
             world.setServerValue(std::string("lobby/") + Room::nodeOf(Room::Teams) + "/" + world.FriendsRoom,
                                  recordJson(room));
             privateModeManager().Join(world.FriendsRoom, nullptr, {}, Room::Teams);
             world.wait(1);
         },
     .match = {.GameType = PRIVATE,
               .GameMode = FREESTYLE,
               .GameVsType = VS2,
               .Selected_BetID = WaysIntoAMatch::PrivateBetOfFour,
               .PrivateRoom = true,
               .PrivateRoomType = Room::Teams,
               .RoomId = WaysIntoAMatch::FriendsRoom}},
    {.name = "a match of four with random players",
     .start = pressing({"TeamUpModeBtn", "CarromBWBtn", "quickBtn"}),
     .match = {.GameVsType = VS2, .Selected_BetID = WaysIntoAMatch::India}},
    {.name = "a level",
     .start = pressing({"LevelMatchBtn", "CurrentLevelBtn", "saveBtn"}),
     .match = {.GameType = CHALLENGE, .SelectedLevel = 2}}, // the player has won the levels 0 and 1
    {.name = "the lesson",
     .start = [](WaysIntoAMatch& world) { world.openScene("Tutorial"); },
     .match = {.GameType = TUTORIAL}},
};

// Starts all matches of `ways`, and then again in reverse order. No match may depend on the settings of the
// previous match.
TEST_F(WaysIntoAMatch, EachLeadsToTheSameMatchWhateverWasPlayedBefore) {
    // Settings that would be noticed if a new match kept them.
    const ChosenMatch previousMatches[] = {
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
    for (auto& previous : previousMatches) {
        for (auto& way : order) {
            SCOPED_TRACE(way.name);
            localStorage().setPsNodeData(); // forgets the running match
            setCurrentMatch(previous);
            sceneManager().matchToBetOn = previous;
            while (sceneManager().isLeaving()) frame();
            openHome();

            way.start(*this);
            EXPECT_EQ(scene(), SceneManager::sceneOf(way.match));
            auto match = chosenMatch();
            // The fee and the number of a new room aren't in the table.
            auto fee = std::exchange(match.Fee, 0);
            if (match.Creator) {
                EXPECT_EQ(std::exchange(match.RoomId, "").size(), 8u);
            }
            EXPECT_TRUE(match == way.match);

            if (!match.IsOnlineMode()) continue;
            EXPECT_EQ(fee, CommonUtill::getCoinFromBetId(match.Selected_BetID));
            // These two settings are also stored on the device.
            EXPECT_EQ(Prefs::Selected_BetID, match.Selected_BetID);
            EXPECT_EQ(Prefs::IsGold, match.GameType == GOLD);
        }
        std::ranges::reverse(order);
    }
}

// The player has touched a friend's message while the game was about to open the running match again.
TEST_F(WaysIntoAMatch, ClosingHomeKeepsTheRecordOfTheRunningMatch) {
    auto& home = openHome();
    PlayerStatus running{.matchId = "m1", .ownSeat = "i"};
    auto record = recordText(running);
    localStorage().setPsNodeData(record);
    ReConnectToOldGame(running);
    EXPECT_TRUE(sceneManager().isLeaving());
    deepLinks().open(PushMessage{.type = PushMessage::CameOnline});
    home.popups.handleLaunch();
    EXPECT_EQ(localStorage().getPsNodeData(), record) << "the scene of the match needs it";
}

} // namespace
