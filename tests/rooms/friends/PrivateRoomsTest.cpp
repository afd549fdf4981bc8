#include "FakeAds.h"
#include "StandIn.h"
#include "backend/hub/MatchRecord.h"
#include "backend/links/DeepLinks.h"
#include "backend/login/SignInWorld.h"
#include "backend/push/ChallengePopup.h"
#include "backend/push/FriendMessages.h"
#include "backend/push/PushMessages.h"
#include "backend/push/PushToken.h"
#include "drive/Driver.h"
#include "drive/MatchByHand.h"
#include "duel/BadConnection.h"
#include "match/roles.h"
#include "online/hud/MatchExit.h"
#include "online/link/RealTimeMultiplayer.h"
#include "online/search/TimeoutPopup.h"
#include "platform/Scenes.h"
#include "records/MultiplayerStats_Node.h"
#include "records/Room.h"
#include "rooms/bets/BetRoomUI.h"
#include "rooms/friends/FriendMatches.h"
#include "rooms/friends/JoinRoom.h"
#include "rooms/friends/PrivateModeManager.h"
#include "rooms/friends/PrivateRoom.h"
#include "rooms/friends/SelectBid.h"
#include "rooms/friends/UseOldRoom.h"
#include "server/match/Search.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/services/ShopRedirection.h"
#include "shared/services/Toasts.h"
#include "shared/session/PlayerStats.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"
#include "shell/waiting/ProgressBar.h"

namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;

constexpr const char* Id = "12345678";
constexpr int Cheap = 4, Dear = 10; ///< ids of bets that cost 2,000 and 25,000 coins

/// Records which toasts and which shop popups the app opens.
struct Told : Object, Toasts, ShopRedirection {
    Told() {
        standIn<Toasts>(*this);
        standIn<ShopRedirection>(*this);
    }
    void ShowToast(const std::string& term, Text::Parameters, double) override { all.push_back(term); }
    bool Show_ShopRedirection(Currency, int64_t missing) override {
        all.push_back("shop " + std::to_string(missing));
        return true;
    }
    std::vector<std::string> all;
};

/// Fixture with a server and several players whose apps show the home screen.
struct PrivateRoomsTest : SignInWorld {
    struct Player {
        Game& game;
        std::vector<std::string>& told;
        std::string uid = game.uid();
    };
    Player player() {
        auto& game = guest();
        Game::In in(game);
        play(3, 2);
        markDailyPopupsSeen();
        userPrefs().TabNumber = TabNumber::Home;
        auto& told = app().make<Told>();
        sceneManager().GoToMainMenu();
        wait(1);
        told.all.clear();
        return {game, told.all};
    }

    // --- Functions that use the current `App`

    /// Presses these buttons by name, one after the other.
    void press(std::initializer_list<const char*> names) {
        for (auto* name : names) {
            EXPECT_TRUE(dynamic_cast<Button&>(Driver(app()).control(name)).press()) << name;
            wait(1);
        }
    }
    Replies<bool> create(int bet = Cheap, int type = Room::Duel, const char* id = Id,
                         GameModeEnum variant = GameModeEnum::BW) {
        Replies<bool> done;
        privateModeManager().CreateBtn_OnClick(
            {.GameMode = variant, .Selected_BetID = bet, .PrivateRoomType = type, .RoomId = id}, done);
        wait(1);
        return done;
    }
    void join(const std::string& id = Id, int type = Room::Duel) {
        find<PrivateRooms>()->Join(id, nullptr, {}, type);
        wait(1);
    }
    static bool isInLobby() {
        return SceneManager::GetCurrentSceneName() == SceneManager::sceneOf(chosenMatch()) &&
               chosenMatch().PrivateRoom && chosenMatch().GameType == GameTypeEnum::PRIVATE;
    }
    static bool isCovered() { return dynamic_cast<ProgressBar*>(find<LoadingOverlay>())->IsActive(); }

    std::optional<Room> room(int kind = Room::Duel, const std::string& id = Id) {
        auto value = serverValue("lobby/" + std::string(Room::nodeOf(kind)) + "/" + id);
        if (value.is_null()) return {};
        return readRecord<Room>(value).value();
    }
};

// --- Friends meet in a room

TEST_F(PrivateRoomsTest, FriendJoinsByNumberLinkOrChallenge) {
    auto asha = player();
    const std::pair<const char*, std::function<void(const Player&, const std::string&)>> ways[] = {
        {"number",
         [&](auto&, auto& id) {
             press({"PrivateMatchBtn", "CarromBWBtn", "joinBtn"});
             for (char digit : id) press({std::string(1, digit).c_str()});
             press({"joinNowBtn"});
         }},
        {"link",
         [&](auto&, auto& id) {
             app().find<DeepLinks>()->open(Invitation{id, Cheap}.link("https://carrom.example"));
             wait(1);
         }},
        {"challenge",
         [&](auto&, auto& id) {
             PushMessage message{"1", asha.uid, "Asha", "1", id, std::to_string(Cheap)};
             message.opened = true;
             pushMessages().showFcmMessages(message);
             wait(1);
             ASSERT_TRUE(findScreen<ChallengePopup>());
             press({"YesBtn"});
         }},
    };
    std::string id;
    for (auto& [name, come] : ways) {
        SCOPED_TRACE(name);
        {
            Game::In in(asha.game);
            sceneManager().GoToMainMenu();
            wait(1);
            press({"PrivateMatchBtn", "CarromBWBtn", "createBtn"});
            EXPECT_TRUE(isInLobby());
            EXPECT_TRUE(chosenMatch().Creator);
            id = chosenMatch().RoomId;
            EXPECT_EQ(Prefs::OldRoom, id + "," + std::to_string(Cheap));
        }
        auto friendly = player();
        Game::In in(friendly.game);
        come(friendly, id);
        EXPECT_TRUE(isInLobby());
        EXPECT_FALSE(chosenMatch().Creator);
        EXPECT_EQ(chosenMatch().RoomId, id);
        EXPECT_EQ(Prefs::Selected_BetID, Cheap);
        ASSERT_TRUE(room(Room::Duel, id));
        EXPECT_EQ(room(Room::Duel, id)->slotOf(asha.uid), 0);
        EXPECT_EQ(room(Room::Duel, id)->slotOf(friendly.uid), 1);
        EXPECT_THAT(friendly.told, IsEmpty());
    }
}

TEST_F(PrivateRoomsTest, NumberFindsAnyKindOfRoomAndALetterTheTeam) {
    auto asha = player(), ben = player(), cleo = player(), dev = player();
    {
        Game::In in(asha.game);
        create(Cheap, Room::Teams, Id, GameModeEnum::FREESTYLE);
        EXPECT_EQ(SceneManager::GetCurrentSceneName(), SceneManager::onlineMatchSceneName2);
    }
    {
        Game::In in(ben.game);
        join(Id, Room::Duel);
        EXPECT_TRUE(isInLobby());
        EXPECT_EQ(chosenMatch().PrivateRoomType, Room::Teams);
        EXPECT_TRUE(chosenMatch().IsFreeStyle());
        EXPECT_TRUE(chosenMatch().IsGame2VS2());
    }
    for (auto* one : {&cleo, &dev}) { // both join at the same moment
        Game::In in(one->game);
        find<PrivateRooms>()->Join(std::string(Id) + "A", nullptr, {}, Room::Teams);
    }
    wait(1);
    for (auto* one : {&cleo, &dev}) {
        Game::In in(one->game);
        EXPECT_TRUE(isInLobby());
        EXPECT_EQ(chosenMatch().RoomId, Id);
    }
    EXPECT_THAT(room(Room::Teams)->uids, ElementsAre(asha.uid, ben.uid, cleo.uid, dev.uid));
}

// --- Players who can't join

TEST_F(PrivateRoomsTest, FailedJoinShowsTheReasonAndStaysAtHome) {
    constexpr auto Missing = "Either_creator_has_left_the_room_or_the_Room_ID_is_wrong_FirebaseHelper",
                   Started = "Oops!_This_game_has_already_started_FirebaseHelper",
                   Full = "There_are_already_2_players_in_the_room_FirebaseHelper",
                   Invalid = "Please_enter_a_valid_8_digit_Room_ID_JoinRoom",
                   Poor = "Not_enough_coins_FirebaseHelper";
    auto somebody = player();
    auto addRoom = [&](int kind, const char* id, Room room) {
        room.creator = room.uids[0] = somebody.uid;
        World::setServerValue("lobby/" + std::string(Room::nodeOf(kind)) + "/" + id, recordJson(room));
    };
    addRoom(Room::Duel, "10000001", {.state = Room::Started, .betId = Dear});
    addRoom(Room::Duel, "10000002", {.betId = Dear, .uids = {"", "ravi"}});
    addRoom(Room::Teams, "10000003", {.betId = Cheap, .uids = {"", "anna", "ravi", "zoe"}});
    addRoom(Room::Duel, "10000004", {.betId = Dear});

    auto ben = player();
    World::setServerValue("default/Y/" + ben.uid + "/m/c", 20'000);
    Game::In in(ben.game);
    wait(0.5);
    const std::tuple<const char*, int, std::vector<std::string>> cases[] = {
        {"10000000", Room::Duel, {Missing}},
        {"10000001", Room::Duel, {Started}},
        {"10000002", Room::Duel, {Full}},
        {"10000003A", Room::Teams, {Full}},
        {"10000004", Room::Duel, {"shop 5000", Poor}},
        {"1000000", Room::Duel, {Invalid}},
        {"../../S/", Room::Duel, {Invalid}},
        {"10000004A", Room::Duel, {Invalid}},
    };
    for (auto& [id, type, told] : cases) {
        ben.told.clear();
        join(id, type);
        EXPECT_EQ(ben.told, told) << id;
        EXPECT_FALSE(isCovered()) << id;
        EXPECT_FALSE(isInLobby()) << id;
    }
    EXPECT_THAT(serverLog, IsEmpty());

    ben.told.clear();
    EXPECT_FALSE(create(Dear).last());
    EXPECT_FALSE(create(Cheap, Room::Duel, "10000004").last())
        << "the number belongs to another player's room";
    EXPECT_THAT(ben.told, ElementsAre("shop 5000", Poor, "Unable_to_Create_Room_FirebaseHelper"));
    EXPECT_FALSE(isCovered());
}

TEST_F(PrivateRoomsTest, UnansweredJoinIsReportedAndALateSeatIsReleased) {
    auto asha = player(), ben = player();
    {
        Game::In in(asha.game);
        create();
    }
    Game::In in(ben.game);
    find<PrivateRooms>()->Join(Id, nullptr, {}, Room::Duel);
    frame();
    waitWithoutServer(1); // the request has been sent
    EXPECT_TRUE(isCovered());
    waitWithoutServer(10);
    EXPECT_THAT(ben.told, ElementsAre("check_your_internet_and_try_again"));
    EXPECT_FALSE(isCovered());
    wait(3);
    EXPECT_FALSE(isInLobby());
    EXPECT_EQ(room()->slotOf(ben.uid), -1);

    ben.told.clear();
    ben.game.connector().isOffline = true;
    wait(0.5);
    join();
    EXPECT_FALSE(create(Cheap, Room::Duel, "87654321").last());
    EXPECT_THAT(ben.told,
                ElementsAre("check_your_internet_and_try_again", "Unable_to_Create_Room_FirebaseHelper"));
    EXPECT_FALSE(isCovered());
}

TEST_F(PrivateRoomsTest, DoubleTapCreatesOneRoomAndTakesOneSeat) {
    auto asha = player(), ben = player();
    {
        Game::In in(asha.game);
        privateModeManager().CreateBtn_OnClick({.Selected_BetID = Cheap, .RoomId = "11111111"}, {});
        create();
        EXPECT_EQ(chosenMatch().RoomId, "11111111");
        EXPECT_FALSE(room());
        // A player who is already in the room joins it again. They must not get a second seat.
        join("11111111");
        EXPECT_EQ(room(Room::Duel, "11111111")->memberCount(), 1);
    }
    Game::In in(ben.game);
    find<PrivateRooms>()->Join("11111111", nullptr, {}, Room::Duel);
    join("11111111");
    EXPECT_TRUE(isInLobby());
    EXPECT_EQ(room(Room::Duel, "11111111")->memberCount(), 2);
}

TEST_F(PrivateRoomsTest, OtherDevicesJoinThePlayersRunningMatch) {
    auto friendly = player(), rival = player();
    {
        Game::In in(friendly.game);
        create();
    }
    auto playLive = [] { sceneManager().startMatch({.Selected_BetID = 5}); };
    const std::pair<const char*, std::function<void()>> ways[] = {
        {"Play", playLive},
        {"a friend's room", [&] { join(); }},
        {"a room of his own", [&] { create(Cheap, Room::Teams, "87654321"); }},
    };
    auto& phone = signedInPlayer(Asha);
    std::vector<Game*> others;
    for (size_t i = 0; i < std::size(ways); ++i) {
        Game::In in(*others.emplace_back(&device()));
        wait(0.5);
        logIn(Asha);
        ASSERT_EQ(others[i]->uid(), phone.uid());
        markDailyPopupsSeen();
        sceneManager().GoToMainMenu();
        wait(1);
    }
    for (auto* game : {&phone, &rival.game}) {
        Game::In in(*game);
        playLive();
    }
    wait(10);
    ASSERT_TRUE(phone.app->find<MatchHud>());
    auto match = serverValue("lobby/S/" + phone.uid())["id"];
    auto coins = serverValue("default/Y/" + phone.uid() + "/m/c");
    for (size_t i = 0; i < std::size(ways); ++i) {
        SCOPED_TRACE(ways[i].first);
        Game::In in(*others[i]);
        EXPECT_FALSE(find<MatchHud>());
        ways[i].second();
        wait(5);
        EXPECT_TRUE(find<MatchHud>());
        EXPECT_EQ(serverValue("lobby/S/" + phone.uid())["id"], match);
        EXPECT_EQ(serverValue("default/Y/" + phone.uid() + "/m/c"), coins);
    }

    // The player leaves the match on purpose. After that, they can search for a new match.
    Game::In in(rival.game);
    find<RealTimeMultiplayer>()->GameLeft();
    find<MatchExit>()->GotoHome();
    wait(0.5);
    playLive();
    wait(3);
    EXPECT_FALSE(find<MatchHud>());
    EXPECT_FALSE(serverValue("lobby/S/" + rival.uid).contains("id"));
}

TEST_F(PrivateRoomsTest, SecondDeviceNeverEndsARunningMatch) {
    auto friendly = player();
    auto& phone = signedInPlayer(Asha);
    BadConnection::Faults weather;
    auto playLive = [] { sceneManager().startMatch({.Selected_BetID = 5}); };
    auto goBack = [] { app().back(); };
    struct {
        const char* what;
        std::function<void()> before, meanwhile;
    } ways[] = {{"Play, on a line that hangs", [] {}, playLive},
                {"a search, put away and taken up again", playLive, [] {}},
                {"a lobby, left on a line that hangs", [&] { join(); }, goBack}};
    for (auto& [what, before, meanwhile] : ways) {
        SCOPED_TRACE(what);
        auto rival = player();
        auto in = [](Game& game, const std::function<void()>& act) {
            Game::In in(game);
            act();
        };
        in(friendly.game, [&] { create(); });
        auto& tablet = device();
        wrapConnection = [&](auto connection) -> std::unique_ptr<Connection> {
            if (&app() != tablet.app.get()) return connection;
            return std::make_unique<BadConnection>(std::move(connection), weather);
        };
        in(tablet, [&] {
            wait(0.5);
            logIn(Asha);
            markDailyPopupsSeen();
            sceneManager().GoToMainMenu();
            wait(1);
            before();
        });
        weather.isSilent = true;
        wait(35);
        for (auto* game : {&phone, &rival.game}) in(*game, playLive);
        wait(10);
        ASSERT_TRUE(phone.app->find<MatchHud>());
        auto match = serverValue("lobby/S/" + phone.uid())["id"];
        in(tablet, meanwhile);
        wait(15);
        weather.isSilent = false;
        wait(20);
        EXPECT_EQ(serverValue("lobby/S/" + phone.uid())["id"], match);
        EXPECT_EQ(serverValue("default/A/" + match.get<std::string>() + "/s"), 2);
        EXPECT_TRUE(tablet.app->find<MatchHud>()) << "the second device joins the match";
        in(phone, [] {
            find<RealTimeMultiplayer>()->GameLeft();
            find<MatchExit>()->GotoHome();
        });
        tablet.app.reset();
        rival.game.app.reset();
        wrapConnection = {};
        wait(2);
    }
}

struct TwoDevicesOfOnePlayer : PrivateRoomsTest {
    Game &phone = signedInPlayer(Asha), &tablet = device();

    TwoDevicesOfOnePlayer() {
        Game::In in(tablet);
        wait(0.5);
        logIn(Asha);
    }
    bool isLookedFor() {
        bool is = false;
        server->change([&](Change& change) { is = !Search::incompleteMatches(change).empty(); });
        return is;
    }
};

// The second device reports that the player is on the home screen, and later that the player is offline. The
// search on the first device must continue.
TEST_F(TwoDevicesOfOnePlayer, SecondDeviceDoesNotEndASearch) {
    Game::In in(phone);
    sceneManager().startMatch({.Selected_BetID = 5});
    wait(1);
    for (double seconds : {1, 32}) {
        tablet.app->pause(true);
        tablet.app->pause(false);
        tablet.connector().isOffline = seconds > 1;
        wait(seconds);
        EXPECT_TRUE(isLookedFor()) << seconds;
    }
    wait(45);
    ASSERT_TRUE(findScreen<TimeoutPopup>());
    tablet.connector().isOffline = false;
    wait(1);
    EXPECT_FALSE(isLookedFor()) << "the player is asked before the search continues";
}

TEST_F(TwoDevicesOfOnePlayer, SecondDeviceDoesNotRemoveThePlayerFromARoom) {
    Game::In in(phone);
    create();
    phone.connector().isOffline = true; // meanwhile, the player uses another app to send the room's number
    for (int seconds = 0; seconds < 300; ++seconds, wait(1)) ASSERT_TRUE(room()) << seconds;
    phone.connector().isOffline = false;
    wait(1);
    ASSERT_TRUE(room());
    EXPECT_EQ(serverValue("presence/P/" + phone.uid()), 2);
    for (double seconds : {1, 40, 2}) {
        tablet.app->pause(true);
        tablet.connector().isOffline = seconds > 2;
        wait(seconds);
        tablet.connector().isOffline = false;
        tablet.app->pause(false);
        if (seconds == 2) {
            restart(tablet);
            Game::In in(tablet);
            wait(0.5);
            logIn(Asha);
        }
        for (int frames = 0; frames < 100; ++frames) {
            frame();
            ASSERT_TRUE(room()) << seconds;
        }
    }
}

// The first device must leave the room's lobby. Otherwise, it would join the room again later, and interrupt
// the player on the second device.
TEST_F(TwoDevicesOfOnePlayer, LobbyClosesWhenThePlayerUsesAnotherDevice) {
    for (double secondsCut : {0, 60})
        for (bool searches : {false, true}) {
            SCOPED_TRACE(secondsCut);
            SCOPED_TRACE(searches);
            {
                Game::In in(tablet);
                create(Cheap, Room::Duel, searches ? "12345679" : Id);
                ASSERT_TRUE(isInLobby());
            }
            tablet.connector().isOffline = secondsCut > 0;
            wait(secondsCut);
            Game::In in(phone);
            if (searches)
                sceneManager().startMatch({.Selected_BetID = 5});
            else
                create(Cheap, Room::Duel, "87654321");
            wait(secondsCut ? 15 : 1);
            tablet.connector().isOffline = false;
            wait(8);
            EXPECT_EQ(tablet.app->scenes().active(), SceneManager::maineMenuSceneName2);
            EXPECT_TRUE(searches ? isLookedFor() : room(Room::Duel, "87654321").has_value());
            sceneManager().GoToMainMenu();
            wait(1);
        }
}

TEST_F(TwoDevicesOfOnePlayer, OnlyTheEndedMatchIsRemovedFromTheStatus) {
    Game::In in(tablet);
    setServerValue("lobby/S/" + tablet.uid(), recordJson(PlayerStatus{.matchId = "next"}));
    showGameOverPopup(PlayerStatus{.matchId = "over", .matchState = 4});
    wait(1);
    EXPECT_EQ(serverValue("lobby/S/" + tablet.uid())["id"], "next");
    showGameOverPopup(PlayerStatus{.matchId = "next", .matchState = 4});
    wait(1);
    EXPECT_TRUE(serverValue("lobby/S/" + tablet.uid()).is_null());
}

// --- Challenges

TEST_F(PrivateRoomsTest, ChallengeIsConfirmedOnlyIfItWasSent) {
    auto asha = player(), ben = player();
    constexpr auto Sent = "Challenge_Sent_Waiting_for_X_to_accept_it_SelectBid", Failed = "Challenge_Failed",
                   Late = "X_has_not_accepted_the_challenge_as_yet_FirebaseHelper",
                   Short = "X_doesn t_have_enough_coins_SelectBid";
    auto challenge = [&](const ChallengedFriend& buddy) {
        asha.told.clear();
        sceneManager().GoToMainMenu();
        wait(1);
        find<FriendMatches>()->ChallengeTo(buddy);
        wait(1);
        press({"CarromBWBtn", "SelectBid.playBtn"});
        wait(3);
        return asha.told;
    };
    Game::In in(asha.game);
    EXPECT_THAT(challenge({"nobody", "Nobody"}), ElementsAre(Failed));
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
    auto heard = std::make_shared<std::vector<PushMessage>>();
    auto& inbox = ben.game.app->find<PushMessages>()->inbox;
    inbox.onMessage.connect(&inbox, [heard](auto& message) { heard->push_back(message); });
    EXPECT_THAT(challenge({ben.uid, "Ben", 1999}), ElementsAre(Short, Sent));
    ASSERT_EQ(heard->size(), 1u);
    EXPECT_EQ((*heard)[0].roomId, chosenMatch().RoomId);
    EXPECT_EQ((*heard)[0].entryFee, std::to_string(Cheap));
    wait(45);
    EXPECT_THAT(asha.told, ElementsAre(Short, Sent, Late));

    EXPECT_THAT(challenge({ben.uid, "Ben"}), ElementsAre(Sent));
    auto id = chosenMatch().RoomId;
    {
        Game::In other(ben.game);
        join(id);
        sceneManager().GoToMainMenu();
    }
    wait(45);
    EXPECT_THAT(asha.told, Not(Contains(Late))) << "the friend has accepted and left again";
}

TEST_F(PrivateRoomsTest, LastRoomIsReusedOrDeleted) {
    auto asha = player();
    Game::In in(asha.game);
    for (auto* button : {"UseOldRoom.reuseBtn", "UseOldRoom.createBtn"}) {
        create();
        app().make<UseOldRoom>(ChallengedFriend{"ravi", "Ravi"},
                               ChosenMatch{.Selected_BetID = 6, .RoomId = "87654321"});
        wait(1);
        EXPECT_EQ(findScreen<UseOldRoom>()->roomId.text(), "Room: 1234 5678");
        press({button});
        bool isReused = button == std::string("UseOldRoom.reuseBtn");
        EXPECT_EQ(bool(room()), isReused);
        EXPECT_EQ(Prefs::OldRoom, isReused ? "12345678,4" : "87654321,6");
    }
    // When the room's creator returns to the home screen, the server deletes the room.
    sceneManager().GoToMainMenu();
    wait(1);
    EXPECT_EQ(Prefs::OldRoom, "");
    EXPECT_FALSE(room(Room::Duel, "87654321"));
}

// --- The popup for private matches

TEST_F(PrivateRoomsTest, BetsDependOnTheNumberOfPlayers) {
    auto asha = player();
    Game::In in(asha.game);
    Prefs::Bets_Private_Active_2VS2 = "10,4,99";
    press({"PrivateMatchBtn"});
    dynamic_cast<Toggle&>(Driver(app()).control("Tab_2")).press();
    wait(1);
    press({"CarromBWBtn"});
    auto& popup = *findScreen<PrivateRoom>();
    ASSERT_EQ(popup.bets.cards.size(), 2u);
    EXPECT_EQ(popup.bets.cards[0].text.text(), "Room with 2K bet") << "the bets have the configured order";
    EXPECT_EQ(popup.size.text(), "2 x 2");

    // When the player closes the popup for offline matches, the popup for private matches must open again.
    auto& ads = app().make<FakeAds>();
    press({"goBtn", "closeBtn"});
    EXPECT_THAT(ads.requested, Contains(InterstitialAd::Local)) << "an offline match begins with this advert";
    ASSERT_TRUE(findScreen<PrivateRoom>());
    EXPECT_FALSE(findScreen<PrivateRoom>()->quickBtn.press()) << "quick match isn't available for this bet";
}

// Two friends must get a match with two players who each search alone.
TEST_F(PrivateRoomsTest, PairIsMatchedWithPlayersOfOtherSearches) {
    auto asha = player(), ben = player(), cleo = player(), dev = player();
    auto choosePair = [&] { press({"TeamUpModeBtn", "CarromBWBtn"}); };
    std::string id;
    {
        Game::In in(asha.game);
        choosePair();
        press({"createBtn"});
        id = chosenMatch().RoomId;
    }
    {
        Game::In in(ben.game);
        join(id, Room::Pair);
    }
    {
        Game::In in(asha.game);
        press({"startBtn"});
    }
    {
        Game::In in(cleo.game);
        sceneManager().GoToBetScene({.GameVsType = GameVSTypeEnum::VS2});
        wait(1);
        auto& cities = dynamic_cast<BetRoomUI&>(*app().scenes().root()->children().front());
        cities.cardScrollRect.DirectSelectCard(0);
        EXPECT_TRUE(cities.rooms[0].betBtn.press());
    }
    {
        Game::In in(dev.game);
        choosePair();
        onlineStats().totalCoins = 2'499;
        press({"quickBtn"});
        EXPECT_THAT(dev.told, ElementsAre("shop 1", "Not_enough_coins_FirebaseHelper"));
        onlineStats().totalCoins = 25'000;
        press({"quickBtn"});
    }
    wait(10);
    auto match = serverValue("lobby/S/" + asha.uid)["id"];
    ASSERT_TRUE(match.is_string());
    for (auto* one : {&asha, &ben, &cleo, &dev}) {
        EXPECT_EQ(serverValue("lobby/S/" + one->uid)["id"], match);
        EXPECT_TRUE(one->game.app->find<MatchHud>()) << "at the board";
    }
}

TEST_F(PrivateRoomsTest, RoomNeedsABetAndJoiningAValidNumber) {
    auto asha = player();
    Game::In in(asha.game);
    Prefs::Bets_Private_Active = "";
    press({"PrivateMatchBtn", "CarromBWBtn"});
    EXPECT_FALSE(findScreen<PrivateRoom>()->createBtn.press());
    EXPECT_TRUE(findScreen<PrivateRoom>()->joinBtn.press());
    wait(1);
    auto& number = *findScreen<JoinRoom>();
    press({"joinNowBtn"});
    number.roomIdField.type("my room is 1234567!");
    EXPECT_EQ(number.roomIdField.text.get(), "1234567");
    press({"joinNowBtn"});
    EXPECT_THAT(asha.told, ElementsAre("Room_id_is_blank_Please_enter_a_valid_8_digit_Room_ID_JoinRoom",
                                       "Please_enter_a_valid_8_digit_Room_ID_JoinRoom"));
}

} // namespace
