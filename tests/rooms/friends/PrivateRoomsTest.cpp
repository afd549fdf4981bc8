#include "FakeAds.h"
#include "OpenScreen.h"
#include "backend/hub/MatchRecord.h"
#include "backend/links/DeepLinks.h"
#include "backend/login/SignInWorld.h"
#include "backend/push/ChallengePopup.h"
#include "backend/push/FriendMessages.h"
#include "backend/push/PushMessages.h"
#include "backend/push/PushToken.h"
#include "drive/Driver.h"
#include "drive/MatchByHand.h"
#include "match/roles.h"
#include "online/hud/MatchExit.h"
#include "online/link/RealTimeMultiplayer.h"
#include "online/search/TimeoutPopup.h"
#include "platform/Scenes.h"
#include "records/MultiplayerStats_Node.h"
#include "records/PlayerStatus.h"
#include "records/Room.h"
#include "rooms/RoomNames.h"
#include "rooms/ShownMessages.h"
#include "rooms/bets/BetRoomUI.h"
#include "rooms/friends/FriendMatches.h"
#include "rooms/friends/JoinRoom.h"
#include "rooms/friends/PrivateModeManager.h"
#include "rooms/friends/PrivateRoom.h"
#include "rooms/friends/SelectBid.h"
#include "rooms/friends/UseOldRoom.h"
#include "rooms/lobby/PrivateRoomConnecter.h"
#include "server/match/Search.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/session/PlayerStats.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"
#include "shell/waiting/ProgressBar.h"
#include "wire/Protocol.h"

namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;

// Keys of the app's messages
constexpr auto NoConnection = "check_your_internet_and_try_again",
               TooFewCoins = "Not_enough_coins_FirebaseHelper",
               RoomNotCreated = "Unable_to_Create_Room_FirebaseHelper",
               InvalidNumber = "Please_enter_a_valid_8_digit_Room_ID_JoinRoom";

struct NewRoom {
    int bet = Bet2000;
    int kind = Room::Duel;
    const char* number = RoomNumber;
    GameModeEnum variant = GameModeEnum::BW;
};

/// Fixture with a server and several players whose apps show the home screen.
struct PrivateRoomsTest : SignInWorld {
    struct Player {
        Game& game;
        std::vector<std::string>& messages;
        std::string uid = game.uid();
    };
    Player playerAtHome() {
        auto& game = guest();
        Game::In in(game);
        setProgress(3, 2); // matches and levels; for new players, the home screen is locked
        userPrefs().TabNumber = TabNumber::Home;
        auto& messages = app().make<ShownMessages>().all;
        openHome();
        messages.clear();
        return {game, messages};
    }

    // --- Functions that use the current `App`

    void openHome() {
        markDailyPopupsSeen();
        sceneManager().GoToMainMenu();
        wait(1);
    }
    /// Presses these buttons by name, one after the other.
    void press(std::initializer_list<const char*> names) {
        for (auto* name : names) {
            EXPECT_TRUE(dynamic_cast<Button&>(Driver(app()).control(name)).press()) << name;
            wait(1);
        }
    }
    /// The reply is true if the room was created.
    Replies<bool> createRoom(const NewRoom& room = {}) {
        Replies<bool> isCreated;
        privateModeManager().CreateBtn_OnClick({.GameMode = room.variant,
                                                .Selected_BetID = room.bet,
                                                .PrivateRoomType = room.kind,
                                                .RoomId = room.number},
                                               isCreated);
        wait(1);
        return isCreated;
    }
    /// Sends the request to join a room, but doesn't wait for the answer.
    static void requestToJoin(const std::string& number = RoomNumber, int kind = Room::Duel) {
        find<PrivateRooms>()->Join(number, nullptr, {}, kind);
    }
    void joinRoom(const std::string& number = RoomNumber, int kind = Room::Duel) {
        requestToJoin(number, kind);
        wait(1);
    }
    static bool isInLobby() {
        return SceneManager::GetCurrentSceneName() == SceneManager::sceneOf(chosenMatch()) &&
               chosenMatch().PrivateRoom && chosenMatch().GameType == GameTypeEnum::PRIVATE;
    }
    static bool isLoadingShown() { return dynamic_cast<ProgressBar*>(find<LoadingOverlay>())->IsActive(); }

    static void searchForMatch() { sceneManager().startMatch({.Selected_BetID = Bet2500}); }
    static bool isAtBoard() { return find<MatchHud>(); }
    static void leaveMatch() {
        find<RealTimeMultiplayer>()->GameLeft();
        find<MatchExit>()->GotoHome();
    }

    /// Returns the room that this device offers to use again: its number and the id of its bet. Empty if
    /// there is none.
    static std::string lastRoom() { return Prefs::OldRoom; }
    static std::string numberAndBet(const std::string& number, int bet) {
        return number + "," + std::to_string(bet);
    }

    // --- The server's records

    std::optional<Room> roomOnServer(const std::string& number = RoomNumber, int kind = Room::Duel) {
        auto value = serverValue("lobby/" + std::string(Room::nodeOf(kind)) + "/" + number);
        if (value.is_null()) return {};
        return readRecord<Room>(value).value();
    }
    /// Returns the id of the player's current match, or "" if there is none.
    std::string matchOnServer(const std::string& uid) {
        auto status = serverValue("lobby/S/" + uid);
        return status.contains("id") ? status["id"].get<std::string>() : "";
    }
    bool isRunningOnServer(const std::string& match) {
        constexpr int Running = 2;
        return serverValue("default/A/" + match + "/s") == Running;
    }
};

// --- Friends meet in a room

TEST_F(PrivateRoomsTest, FriendJoinsByNumberLinkOrChallenge) {
    auto asha = playerAtHome();
    const std::pair<const char*, std::function<void(const std::string& number)>> waysToJoin[] = {
        {"number",
         [&](auto& number) {
             press({"PrivateMatchBtn", "CarromBWBtn", "joinBtn"});
             for (char digit : number) press({std::string(1, digit).c_str()});
             press({"joinNowBtn"});
         }},
        {"link",
         [&](auto& number) {
             app().find<DeepLinks>()->open(Invitation{number, Bet2000}.link("https://carrom.example"));
             wait(1);
         }},
        {"challenge",
         [&](auto& number) {
             constexpr auto Challenge = "1"; // to a match with the classic rules
             pushMessages().showFcmMessages({.type = Challenge,
                                             .sId = asha.uid,
                                             .sName = "Asha",
                                             .sAvatar = "1",
                                             .roomId = number,
                                             .entryFee = std::to_string(Bet2000),
                                             .opened = true});
             wait(1);
             ASSERT_TRUE(findScreen<ChallengePopup>());
             press({"YesBtn"});
         }},
    };
    for (auto& [way, join] : waysToJoin) {
        SCOPED_TRACE(way);
        std::string number;
        {
            Game::In in(asha.game);
            openHome();
            press({"PrivateMatchBtn", "CarromBWBtn", "createBtn"});
            EXPECT_TRUE(isInLobby());
            EXPECT_TRUE(chosenMatch().Creator);
            number = chosenMatch().RoomId;
            EXPECT_EQ(lastRoom(), numberAndBet(number, Bet2000));
        }

        auto buddy = playerAtHome();
        Game::In in(buddy.game);
        join(number);

        EXPECT_TRUE(isInLobby());
        EXPECT_FALSE(chosenMatch().Creator);
        EXPECT_EQ(chosenMatch().RoomId, number);
        EXPECT_EQ(Prefs::Selected_BetID, Bet2000);
        ASSERT_TRUE(roomOnServer(number));
        EXPECT_THAT(roomOnServer(number)->uids, ElementsAre(asha.uid, buddy.uid, "", ""));
        EXPECT_THAT(buddy.messages, IsEmpty());
    }
}

// A room's number is enough to find it, whichever kind of room the player expects. If the letter A follows
// the number, the player joins the team of the room's creator.
TEST_F(PrivateRoomsTest, NumberFindsAnyKindOfRoomAndALetterTheTeam) {
    auto asha = playerAtHome(), ben = playerAtHome(), cleo = playerAtHome(), dev = playerAtHome();
    {
        Game::In in(asha.game);
        createRoom({.kind = Room::Teams, .variant = GameModeEnum::FREESTYLE});
        EXPECT_EQ(SceneManager::GetCurrentSceneName(), SceneManager::onlineMatchSceneName2);
    }
    {
        Game::In in(ben.game);
        joinRoom(RoomNumber, Room::Duel);
        EXPECT_TRUE(isInLobby());
        EXPECT_EQ(chosenMatch().PrivateRoomType, Room::Teams);
        EXPECT_TRUE(chosenMatch().IsFreeStyle());
        EXPECT_TRUE(chosenMatch().IsGame2VS2());
    }

    for (auto* one : {&cleo, &dev}) { // both join at the same moment
        Game::In in(one->game);
        requestToJoin(std::string(RoomNumber) + "A", Room::Teams);
    }
    wait(1);
    for (auto* one : {&cleo, &dev}) {
        Game::In in(one->game);
        EXPECT_TRUE(isInLobby());
        EXPECT_EQ(chosenMatch().RoomId, RoomNumber);
    }
    // The first and the third slot are a team. Cleo was faster, and got the free slot in Asha's team.
    EXPECT_THAT(roomOnServer(RoomNumber, Room::Teams)->uids,
                ElementsAre(asha.uid, ben.uid, cleo.uid, dev.uid));
}

// --- Players who can't join

TEST_F(PrivateRoomsTest, FailedJoinShowsTheReasonAndStaysAtHome) {
    constexpr auto NotFound = "Either_creator_has_left_the_room_or_the_Room_ID_is_wrong_FirebaseHelper",
                   HasStarted = "Oops!_This_game_has_already_started_FirebaseHelper",
                   IsFull = "There_are_already_2_players_in_the_room_FirebaseHelper";
    const std::string UnknownRoom = "10000000", StartedRoom = "10000001", FullRoom = "10000002",
                      FullTeamRoom = "10000003", ExpensiveRoom = "10000004";
    auto somebody = playerAtHome();
    auto addRoom = [&](const std::string& number, int kind, Room room) {
        room.creator = room.uids[0] = somebody.uid;
        setServerValue("lobby/" + std::string(Room::nodeOf(kind)) + "/" + number, recordJson(room));
    };
    addRoom(StartedRoom, Room::Duel, {.state = Room::Started, .betId = Bet25000});
    addRoom(FullRoom, Room::Duel, {.betId = Bet25000, .uids = {"", "ravi"}});
    addRoom(FullTeamRoom, Room::Teams, {.betId = Bet2000, .uids = {"", "anna", "ravi", "zoe"}});
    addRoom(ExpensiveRoom, Room::Duel, {.betId = Bet25000});

    auto ben = playerAtHome();
    setCoinsOnServer(ben.uid, 25'000 - 5'000);
    Game::In in(ben.game);
    wait(0.5);
    const struct {
        std::string number;
        int kind;
        std::vector<std::string> messages;
    } cases[] = {
        {UnknownRoom, Room::Duel, {NotFound}},
        {StartedRoom, Room::Duel, {HasStarted}},
        {FullRoom, Room::Duel, {IsFull}},
        {FullTeamRoom + "A", Room::Teams, {IsFull}},
        {ExpensiveRoom, Room::Duel, {"missing coins: 5000", TooFewCoins}},
        {"1000000", Room::Duel, {InvalidNumber}},           // too short
        {"../../S/", Room::Duel, {InvalidNumber}},          // would be another path on the server
        {ExpensiveRoom + "A", Room::Duel, {InvalidNumber}}, // there are no teams in this kind of room
    };
    for (auto& [number, kind, messages] : cases) {
        ben.messages.clear();
        joinRoom(number, kind);
        EXPECT_EQ(ben.messages, messages) << number;
        EXPECT_FALSE(isLoadingShown()) << number;
        EXPECT_FALSE(isInLobby()) << number;
    }
    EXPECT_THAT(serverLog, IsEmpty()) << "the app sends no requests that the server has to refuse";

    ben.messages.clear();
    EXPECT_FALSE(createRoom({.bet = Bet25000}).last());
    EXPECT_FALSE(createRoom({.number = ExpensiveRoom.c_str()}).last())
        << "the number belongs to another player's room";
    EXPECT_THAT(ben.messages, ElementsAre("missing coins: 5000", TooFewCoins, RoomNotCreated));
    EXPECT_FALSE(isLoadingShown());
}

TEST_F(PrivateRoomsTest, UnansweredJoinIsReportedAndALateSeatIsReleased) {
    auto asha = playerAtHome(), ben = playerAtHome();
    {
        Game::In in(asha.game);
        createRoom();
    }

    // The server gets the request, but answers only after the app has stopped waiting.
    Game::In in(ben.game);
    requestToJoin();
    frame();
    waitWithoutServer(1);
    EXPECT_TRUE(isLoadingShown());
    waitWithoutServer(10);
    EXPECT_THAT(ben.messages, ElementsAre(NoConnection));
    EXPECT_FALSE(isLoadingShown());
    wait(3);
    EXPECT_FALSE(isInLobby());
    EXPECT_THAT(roomOnServer()->uids, Not(Contains(ben.uid)));

    ben.messages.clear();
    ben.game.connector().isOffline = true;
    wait(0.5);
    joinRoom();
    EXPECT_FALSE(createRoom({.number = OtherNumber}).last());
    EXPECT_THAT(ben.messages, ElementsAre(NoConnection, RoomNotCreated));
    EXPECT_FALSE(isLoadingShown());
}

TEST_F(PrivateRoomsTest, FriendsMeetOnASlowConnection) {
    auto asha = playerAtHome(), ben = playerAtHome();
    for (auto* one : {&asha, &ben}) {
        Game::In in(one->game);
        one->game.network.latency = 1.7;
        one == &asha ? void(createRoom()) : joinRoom();
        wait(7); // for two answers
        EXPECT_TRUE(isInLobby());
        EXPECT_THAT(one->messages, IsEmpty());
    }
    EXPECT_EQ(roomOnServer()->memberCount(), 2);
    auto& lobby = openScreen<PrivateRoomConnecter>(*ben.game.app);
    EXPECT_EQ(lobby.opponentUI.reel, MatchMakerPlayerUI::Known) << "the lobby shows the friend at once";
}

TEST_F(PrivateRoomsTest, DoubleTapCreatesOneRoomAndTakesOneSeat) {
    constexpr auto FirstNumber = "11111111", SecondNumber = "22222222"; // each tap chooses a new number
    auto asha = playerAtHome(), ben = playerAtHome();
    {
        Game::In in(asha.game);
        privateModeManager().CreateBtn_OnClick({.Selected_BetID = Bet2000, .RoomId = FirstNumber}, {});
        createRoom({.number = SecondNumber}); // at the same moment
        EXPECT_EQ(chosenMatch().RoomId, FirstNumber);
        EXPECT_FALSE(roomOnServer(SecondNumber));
        // A player who is already in the room joins it again. They must not get a second seat.
        joinRoom(FirstNumber);
        EXPECT_EQ(roomOnServer(FirstNumber)->memberCount(), 1);
    }
    Game::In in(ben.game);
    requestToJoin(FirstNumber);
    joinRoom(FirstNumber); // at the same moment
    EXPECT_TRUE(isInLobby());
    EXPECT_EQ(roomOnServer(FirstNumber)->memberCount(), 2);
}

// --- Players with several devices

// A player can be in one match only. On the player's other devices, each way to start a match opens the match
// that is already running, and costs nothing.
TEST_F(PrivateRoomsTest, OtherDevicesJoinThePlayersRunningMatch) {
    auto buddy = playerAtHome(), rival = playerAtHome();
    {
        Game::In in(buddy.game);
        createRoom();
    }
    const std::pair<const char*, std::function<void()>> waysToPlay[] = {
        {"search", searchForMatch},
        {"friend's room", [&] { joinRoom(); }},
        {"own room", [&] { createRoom({.kind = Room::Teams, .number = OtherNumber}); }},
    };
    auto& phone = signedInPlayer(Asha);
    std::vector<Game*> tablets; // one for each way
    for (size_t i = 0; i < std::size(waysToPlay); ++i) {
        Game::In in(*tablets.emplace_back(&device()));
        wait(0.5);
        logIn(Asha);
        ASSERT_EQ(tablets[i]->uid(), phone.uid());
        openHome();
    }

    for (auto* game : {&phone, &rival.game}) {
        Game::In in(*game);
        searchForMatch();
    }
    wait(10);
    ASSERT_TRUE(phone.app->find<MatchHud>());
    auto match = matchOnServer(phone.uid());
    auto coins = coinsOnServer(phone.uid());

    for (size_t i = 0; i < std::size(waysToPlay); ++i) {
        auto& [way, playOnTablet] = waysToPlay[i];
        SCOPED_TRACE(way);
        Game::In in(*tablets[i]);
        EXPECT_FALSE(isAtBoard());
        playOnTablet();
        wait(5);
        EXPECT_TRUE(isAtBoard());
        EXPECT_EQ(matchOnServer(phone.uid()), match);
        EXPECT_EQ(coinsOnServer(phone.uid()), coins);
    }

    // A player who has left the match on purpose can search for a new one.
    Game::In in(rival.game);
    leaveMatch();
    wait(0.5);
    searchForMatch();
    wait(3);
    EXPECT_FALSE(isAtBoard());
    EXPECT_EQ(matchOnServer(rival.uid), "");
}

// The tablet loses its connection while the player is busy on it, so the server gets its requests late.
// Meanwhile, the player begins a match on the phone.
TEST_F(PrivateRoomsTest, SecondDeviceNeverEndsARunningMatch) {
    auto buddy = playerAtHome();
    auto& phone = signedInPlayer(Asha);
    auto doNothing = [] {};
    struct {
        const char* onTablet;
        std::function<void()> beforeTheFault, duringTheFault;
    } cases[] = {{"begins a search", doNothing, searchForMatch},
                 {"has begun a search", searchForMatch, doNothing},
                 {"leaves a room", [&] { joinRoom(); }, [] { app().back(); }}};
    for (auto& [onTablet, beforeTheFault, duringTheFault] : cases) {
        SCOPED_TRACE(onTablet);
        auto rival = playerAtHome();
        auto in = [](Game& game, const std::function<void()>& act) {
            Game::In in(game);
            act();
        };
        in(buddy.game, [&] { createRoom(); });
        auto& tablet = device();
        in(tablet, [&] {
            wait(0.5);
            logIn(Asha);
            openHome();
            beforeTheFault();
        });

        tablet.network.isStalled = true;
        wait(Protocol::AbsenceSeconds + 5); // until the server no longer expects the tablet
        for (auto* game : {&phone, &rival.game}) in(*game, searchForMatch);
        wait(10);
        ASSERT_TRUE(phone.app->find<MatchHud>());
        auto match = matchOnServer(phone.uid());
        in(tablet, duringTheFault);
        wait(15);
        tablet.network.isStalled = false;
        wait(20);

        EXPECT_EQ(matchOnServer(phone.uid()), match);
        EXPECT_TRUE(isRunningOnServer(match));
        EXPECT_TRUE(tablet.app->find<MatchHud>()) << "the second device joins the match";

        // The next case needs a new tablet and a new rival.
        in(phone, leaveMatch);
        tablet.app.reset();
        rival.game.app.reset();
        wait(2);
    }
}

struct TwoDevicesOfOnePlayer : PrivateRoomsTest {
    Game &phone = signedInPlayer(Asha), &tablet = device();

    TwoDevicesOfOnePlayer() { signInOnTablet(); }
    void signInOnTablet() {
        Game::In in(tablet);
        wait(0.5);
        logIn(Asha);
    }
    /// True if the server is looking for an opponent.
    bool isSearching() {
        bool is = false;
        server->change([&](Change& change) { is = !Search::incompleteMatches(change).empty(); });
        return is;
    }
};

// The second device reports that the player is on the home screen, and later that the player is offline. The
// search on the first device must continue.
TEST_F(TwoDevicesOfOnePlayer, SecondDeviceDoesNotEndASearch) {
    Game::In in(phone);
    searchForMatch();
    wait(1);
    for (bool isTabletOffline : {false, true}) {
        tablet.app->pause(true);
        tablet.app->pause(false);
        tablet.connector().isOffline = isTabletOffline;
        wait(isTabletOffline ? Protocol::AbsenceSeconds + 2 : 1);
        EXPECT_TRUE(isSearching()) << (isTabletOffline ? "the tablet is offline" : "the tablet is at home");
    }

    wait(45); // the time for the search is over
    ASSERT_TRUE(findScreen<TimeoutPopup>());
    tablet.connector().isOffline = false;
    wait(1);
    EXPECT_FALSE(isSearching()) << "the player is asked before the search continues";
}

TEST_F(TwoDevicesOfOnePlayer, SecondDeviceDoesNotEndASearchWithAFriend) {
    auto buddy = playerAtHome();
    Game::In in(phone);
    auto& messages = app().make<ShownMessages>().all;
    createRoom({.bet = Bet2500, .kind = Room::Pair});
    {
        Game::In other(buddy.game);
        joinRoom(RoomNumber, Room::Pair);
        wait(3); // until the player has seen the fee
    }
    press({"startBtn"});
    messages.clear();
    for (bool isTabletOffline : {false, true}) {
        tablet.app->pause(true);
        tablet.app->pause(false);
        tablet.connector().isOffline = isTabletOffline;
        wait(isTabletOffline ? Protocol::AbsenceSeconds + 2 : 1);
        EXPECT_TRUE(isSearching());
        EXPECT_THAT(messages, IsEmpty());
    }

    Game::In other(buddy.game);
    sceneManager().GoToMainMenu();
    wait(1);
    EXPECT_FALSE(isSearching());
    EXPECT_THAT(messages, ElementsAre(testing::HasSubstr("has_left_the_room")));
}

TEST_F(TwoDevicesOfOnePlayer, SecondDeviceDoesNotRemoveThePlayerFromARoom) {
    Game::In in(phone);
    createRoom();
    phone.connector().isOffline = true; // meanwhile, the player uses another app to send the room's number
    for (int seconds = 0; seconds < 300; ++seconds, wait(1)) ASSERT_TRUE(roomOnServer()) << seconds;
    phone.connector().isOffline = false;
    wait(1);
    ASSERT_TRUE(roomOnServer());
    EXPECT_EQ(presenceOnServer(phone.uid()), ConstantsMp::PRESENCE_IN_A_MATCH)
        << "friends see a player in a room as busy";

    const struct {
        const char* what;
        double secondsAway;
        bool isOffline = false, restarts = false;
    } cases[] = {{.what = "the tablet's app is paused", .secondsAway = 1},
                 {.what = "the tablet is offline", .secondsAway = 40, .isOffline = true},
                 {.what = "the tablet's app restarts", .secondsAway = 2, .restarts = true}};
    for (auto& c : cases) {
        SCOPED_TRACE(c.what);
        tablet.app->pause(true);
        tablet.connector().isOffline = c.isOffline;
        wait(c.secondsAway);
        tablet.connector().isOffline = false;
        tablet.app->pause(false);
        if (c.restarts) {
            restart(tablet);
            signInOnTablet();
        }
        for (int frames = 0; frames < 100; ++frames) {
            frame();
            ASSERT_TRUE(roomOnServer());
        }
    }
}

// The first device must leave the room's lobby. Otherwise, it would join the room again later, and interrupt
// the player on the second device.
TEST_F(TwoDevicesOfOnePlayer, LobbyClosesWhenThePlayerUsesAnotherDevice) {
    for (bool isTabletOffline : {false, true})
        for (bool searches : {false, true}) {
            SCOPED_TRACE(isTabletOffline ? "the tablet is offline" : "the tablet is online");
            SCOPED_TRACE(searches ? "the phone searches for a match" : "the phone opens another room");
            {
                Game::In in(tablet);
                createRoom();
                ASSERT_TRUE(isInLobby());
            }
            tablet.connector().isOffline = isTabletOffline;
            wait(isTabletOffline ? 60 : 0); // until the server no longer expects the tablet

            Game::In in(phone);
            searches ? searchForMatch() : void(createRoom({.number = OtherNumber}));
            wait(isTabletOffline ? 15 : 1);
            tablet.connector().isOffline = false;
            wait(8);

            EXPECT_EQ(tablet.app->scenes().active(), SceneManager::maineMenuSceneName2);
            EXPECT_TRUE(searches ? isSearching() : roomOnServer(OtherNumber).has_value());
            sceneManager().GoToMainMenu();
            wait(1);
        }
}

// The player leaves the tablet while it searches, and meets a friend on the phone. The tablet hasn't searched
// for the friends' match.
TEST_F(TwoDevicesOfOnePlayer, SearchNeitherTakesNorSpoilsAFriendsMatch) {
    auto buddy = playerAtHome();
    for (bool isCalledOff : {true, false}) {
        SCOPED_TRACE(isCalledOff ? "the friend leaves" : "the friend plays");
        auto coins = coinsOnServer(phone.uid());
        {
            Game::In in(tablet);
            searchForMatch();
            wait(1);
        }
        Game::In in(phone);
        createRoom({.bet = Bet2000});
        tablet.connector().isOffline = true;
        wait(1);
        tablet.connector().isOffline = false;
        wait(1);
        ASSERT_TRUE(roomOnServer()) << "the tablet's next connection must not end the room";
        {
            Game::In other(buddy.game);
            joinRoom();
        }
        wait(3); // until the friend has seen the fee
        press({"startBtn"});
        if (isCalledOff) {
            Game::In other(buddy.game);
            deletePsNode();
        }
        wait(12);
        EXPECT_FALSE(isSearching()) << "nobody plays with strangers for the friends' bet";
        EXPECT_THAT(serverLog, Not(Contains(testing::HasSubstr("no such bet"))));
        for (auto* game : {&phone, &tablet, &buddy.game})
            EXPECT_EQ(game->app->find<MatchHud>() != nullptr, !isCalledOff);
        EXPECT_EQ(isRunningOnServer(matchOnServer(phone.uid())), !isCalledOff);
        EXPECT_EQ(coinsOnServer(phone.uid()), coins - (isCalledOff ? 0 : 2000)) << "one fee for both devices";
    }
}

// The tablet's search starts again after each new connection. By then, the player searches on the phone.
TEST_F(TwoDevicesOfOnePlayer, RestartedSearchDoesNotReplaceThatOfTheOtherDevice) {
    auto rival = playerAtHome();
    for (auto* game : {&tablet, &phone}) {
        Game::In in(*game);
        sceneManager().startMatch({.Selected_BetID = game == &phone ? Bet2500 : Bet10000});
        wait(1);
    }
    tablet.connector().isOffline = true;
    wait(1);
    tablet.connector().isOffline = false;
    wait(1);
    Game::In in(rival.game);
    searchForMatch();
    wait(10);
    for (auto* game : {&phone, &rival.game}) EXPECT_TRUE(game->app->find<MatchHud>());
}

// After it has shown the result of a match, the app deletes the player's status on the server. By then,
// another device may have begun the next match.
TEST_F(TwoDevicesOfOnePlayer, OnlyTheEndedMatchIsRemovedFromTheStatus) {
    Game::In in(tablet);
    setMatchStatus(tablet.uid(), {.matchId = "next"});
    showGameOverPopup(PlayerStatus{.matchId = "previous", .matchState = MatchIsOver});
    wait(1);
    EXPECT_EQ(matchOnServer(tablet.uid()), "next");

    showGameOverPopup(PlayerStatus{.matchId = "next", .matchState = MatchIsOver});
    wait(1);
    EXPECT_FALSE(hasMatchStatus(tablet.uid()));
}

// --- Challenges

TEST_F(PrivateRoomsTest, ChallengeIsConfirmedOnlyIfItWasSent) {
    auto asha = playerAtHome(), ben = playerAtHome();
    constexpr auto Sent = "Challenge_Sent_Waiting_for_X_to_accept_it_SelectBid", Failed = "Challenge_Failed",
                   NotAcceptedYet = "X_has_not_accepted_the_challenge_as_yet_FirebaseHelper",
                   FriendIsPoor = "X_doesn t_have_enough_coins_SelectBid";
    auto messagesAfterChallenging = [&](const ChallengedFriend& buddy) {
        asha.messages.clear();
        sceneManager().GoToMainMenu();
        wait(1);
        find<FriendMatches>()->ChallengeTo(buddy);
        wait(1);
        press({"CarromBWBtn", "SelectBid.playBtn"});
        wait(3);
        return asha.messages;
    };
    Game::In in(asha.game);
    EXPECT_THAT(messagesAfterChallenging({"nobody", "Nobody"}), ElementsAre(Failed));
    EXPECT_TRUE(isInLobby()) << "the room exists and others can join";

    // Loads the friend's push notification token. Then the friend's device gets a new token, so the loaded
    // one is outdated.
    FetchFriendsFcmToken(ben.uid);
    wait(0.5);
    {
        Game::In other(ben.game);
        UpdateFCM_Token();
        wait(0.5);
    }
    auto received = std::make_shared<std::vector<PushMessage>>();
    auto& inbox = ben.game.app->find<PushMessages>()->inbox;
    inbox.onMessage.connect(&inbox, [received](auto& message) { received->push_back(message); });
    constexpr int64_t BensCoins = 1'999; // one less than the fee
    EXPECT_THAT(messagesAfterChallenging({ben.uid, "Ben", BensCoins}), ElementsAre(FriendIsPoor, Sent))
        << "the challenge is sent anyway, after the player has read the warning";
    ASSERT_EQ(received->size(), 1u);
    EXPECT_EQ((*received)[0].roomId, chosenMatch().RoomId);
    EXPECT_EQ((*received)[0].entryFee, std::to_string(Bet2000));
    wait(45);
    EXPECT_THAT(asha.messages, ElementsAre(FriendIsPoor, Sent, NotAcceptedYet));

    EXPECT_THAT(messagesAfterChallenging({ben.uid, "Ben"}), ElementsAre(Sent));
    auto number = chosenMatch().RoomId;
    {
        Game::In other(ben.game);
        joinRoom(number);
        sceneManager().GoToMainMenu();
    }
    wait(45);
    EXPECT_THAT(asha.messages, Not(Contains(NotAcceptedYet))) << "the friend has accepted and left again";
}

// The player challenges a friend, but still has an earlier room. A popup asks whether to use it again.
TEST_F(PrivateRoomsTest, LastRoomIsReusedOrDeleted) {
    auto asha = playerAtHome();
    Game::In in(asha.game);
    for (bool isReused : {true, false}) {
        createRoom();
        app().make<UseOldRoom>(ChallengedFriend{"ravi", "Ravi"},
                               ChosenMatch{.Selected_BetID = Bet5000, .RoomId = OtherNumber});
        wait(1);
        EXPECT_EQ(findScreen<UseOldRoom>()->roomId.text(), "Room: 1234 5678");
        press({isReused ? "UseOldRoom.reuseBtn" : "UseOldRoom.createBtn"});
        EXPECT_EQ(roomOnServer().has_value(), isReused);
        EXPECT_EQ(lastRoom(),
                  isReused ? numberAndBet(RoomNumber, Bet2000) : numberAndBet(OtherNumber, Bet5000));
    }
    // When the room's creator returns to the home screen, the server deletes the room.
    sceneManager().GoToMainMenu();
    wait(1);
    EXPECT_EQ(lastRoom(), "");
    EXPECT_FALSE(roomOnServer(OtherNumber));
}

// --- The popup for private matches

TEST_F(PrivateRoomsTest, BetsDependOnTheNumberOfPlayers) {
    auto asha = playerAtHome();
    Game::In in(asha.game);
    constexpr int UnknownBet = 99;
    Prefs::Bets_Private_Active_2VS2 =
        std::to_string(Bet25000) + "," + std::to_string(Bet2000) + "," + std::to_string(UnknownBet);
    press({"PrivateMatchBtn"});
    dynamic_cast<Toggle&>(Driver(app()).control("Tab_2")).press(); // chooses matches of four players
    wait(1);
    press({"CarromBWBtn"});
    auto& popup = *findScreen<PrivateRoom>();
    ASSERT_EQ(popup.bets.cards.size(), 2u) << "the unknown bet is left out";
    EXPECT_EQ(popup.bets.cards[0].text.text(), "Room with 2K bet") << "in the order of the table of all bets";
    EXPECT_EQ(popup.size.text(), "2 x 2");

    // When the player closes the popup for offline matches, the popup for private matches must open again.
    auto& ads = app().make<FakeAds>();
    press({"goBtn", "closeBtn"});
    EXPECT_THAT(ads.requested, Contains(InterstitialAd::Local)) << "an offline match begins with this advert";
    ASSERT_TRUE(findScreen<PrivateRoom>());
    EXPECT_FALSE(findScreen<PrivateRoom>()->quickBtn.press())
        << "for this bet, there are no random opponents";
}

// Two friends must get a match with two players who each search alone, for the same bet.
TEST_F(PrivateRoomsTest, PairIsMatchedWithPlayersOfOtherSearches) {
    auto asha = playerAtHome(), ben = playerAtHome(), cleo = playerAtHome(), dev = playerAtHome();
    auto choosePairMatch = [&] { press({"TeamUpModeBtn", "CarromBWBtn"}); };

    // Asha and Ben meet in a room, and search for two opponents.
    std::string number;
    {
        Game::In in(asha.game);
        choosePairMatch();
        press({"createBtn"});
        number = chosenMatch().RoomId;
    }
    {
        Game::In in(ben.game);
        joinRoom(number, Room::Pair);
    }
    {
        Game::In in(asha.game);
        press({"startBtn"});
    }

    // Cleo searches in the first city, whose fee is 2,500 coins.
    {
        Game::In in(cleo.game);
        sceneManager().GoToBetScene({.GameVsType = GameVSTypeEnum::VS2});
        wait(1);
        auto& cities = dynamic_cast<BetRoomUI&>(*app().scenes().root()->children().front());
        cities.cardScrollRect.DirectSelectCard(0);
        EXPECT_TRUE(cities.rooms[0].betBtn.press());
    }

    // Dev searches with the button for a quick match, which has the same fee.
    {
        Game::In in(dev.game);
        choosePairMatch();
        onlineStats().totalCoins = 2'499;
        press({"quickBtn"});
        EXPECT_THAT(dev.messages, ElementsAre("missing coins: 1", TooFewCoins));
        onlineStats().totalCoins = 25'000;
        press({"quickBtn"});
    }

    wait(10);
    auto match = matchOnServer(asha.uid);
    ASSERT_NE(match, "");
    for (auto* one : {&asha, &ben, &cleo, &dev}) {
        EXPECT_EQ(matchOnServer(one->uid), match);
        EXPECT_TRUE(one->game.app->find<MatchHud>()) << "at the board";
    }
}

TEST_F(PrivateRoomsTest, RoomNeedsABetAndJoiningAValidNumber) {
    auto asha = playerAtHome();
    Game::In in(asha.game);
    Prefs::Bets_Private_Active = ""; // no bets are available
    press({"PrivateMatchBtn", "CarromBWBtn"});
    EXPECT_FALSE(findScreen<PrivateRoom>()->createBtn.press());
    EXPECT_TRUE(findScreen<PrivateRoom>()->joinBtn.press());
    wait(1);

    auto& numberField = findScreen<JoinRoom>()->roomIdField;
    press({"joinNowBtn"}); // without a number
    numberField.type("my room is 1234567!");
    EXPECT_EQ(numberField.text.get(), "1234567") << "the field accepts only digits";
    press({"joinNowBtn"}); // the last digit is missing
    EXPECT_THAT(asha.messages,
                ElementsAre("Room_id_is_blank_Please_enter_a_valid_8_digit_Room_ID_JoinRoom", InvalidNumber));
}

} // namespace
