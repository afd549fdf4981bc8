#include "backend/FakeRooms.h"
#include "backend/links/DeepLinks.h"
#include "backend/push/ChallengePopup.h"
#include "backend/push/PushMessages.h"
#include "home/screen/MainMenuUI.h"
#include "match/GameManager.h"
#include "match/roles.h"
#include "online/link/RealTimeMultiplayer.h"
#include "records/PushMessage.h"
#include "records/Room.h"
#include "rooms/friends/FriendMatches.h"
#include "rooms/friends/PrivateModeManager.h"
#include "rooms/friends/SelectBid.h"
#include "rooms/lobby/PrivateRoomConnecter.h"
#include "shared/services/PlayerCards.h"
#include "shared/services/ShopRedirection.h"
#include "shell/toasts/ToastManager.h"
#include "social/SocialWorld.h"
#include "social/challenges/InvitePopup.h"
#include "store/purchases/TestStorePage.h"
#include "store/shop/ShopCard.h"

namespace {

using testing::Contains;
using testing::Not;

constexpr int Bet = 4, DearBet = 10; ///< ids of bets that cost 2,000 and 25,000 coins

// Text keys of messages to the challenger.
constexpr auto HasJoined = "X_has_joined_Start_the_Game",
               HasDeclined = "X_has_rejected_the_challenge_FirebaseHelper",
               HasNotAnswered = "X_has_not_accepted_the_challenge_as_yet_FirebaseHelper";

/// Fixture with players who challenge each other to matches in private rooms.
struct ChallengesTest : SocialWorld {
    /// Presses these controls of the player's app one after the other.
    void pressButtons(const Player& player, std::initializer_list<const char*> names) {
        Game::In in(player.game);
        for (auto* name : names) {
            EXPECT_TRUE(dynamic_cast<Button&>(Driver(app()).control(name)).press()) << name;
            wait(0.5);
        }
    }
    /// Challenges a friend to a match, and chooses the game mode and the bet. This creates a room.
    void challenge(const Player& challenger, const Player& buddy) {
        {
            Game::In in(challenger.game);
            find<FriendMatches>()->ChallengeTo({buddy.uid, "Somebody"});
            wait(0.5);
        }
        pressButtons(challenger, {"FreeStyleBtn", "SelectBid.playBtn"});
    }
    /// Opens a room to which the player can invite friends.
    void createRoom(const Player& creator, Room::Kind kind, const char* roomId) {
        Game::In in(creator.game);
        auto match = PrivateModeManager::matchSettings(kind);
        match.Selected_BetID = Bet;
        match.RoomId = roomId;
        privateModeManager().CreateBtn_OnClick(match, {});
        wait(1);
    }
    /// Opens an invite link to a room.
    static void openLink(const Player& player, const std::string& roomId) {
        player.game.app->find<DeepLinks>()->open(Invitation{roomId, Bet}.link("https://carrom.example"));
    }
    void setBetOfRoom(const std::string& roomId, int bet) { setServerValue("lobby/R/" + roomId + "/b", bet); }
    void leaveRoom(const Player& player) { pressButtons(player, {"BackBtn"}); }
    /// Returns the player's open lobby, or null.
    static PrivateRoomConnecter* lobby(const Player& player) {
        Game::In in(player.game);
        return findScreen<PrivateRoomConnecter>();
    }
    static std::string roomIdOf(const Player& player) {
        Game::In in(player.game);
        return chosenMatch().RoomId;
    }
    /// Returns whether both players are in the same lobby.
    bool areTogether(const Player& one, const Player& other) {
        auto* room = lobby(one);
        return room && lobby(other) && room->isOpponetJoined && room->opponentUI.uid == other.uid;
    }
    static void openScene(const Player& player, const char* scene) {
        Game::In in(player.game);
        app().scenes().load(scene);
    }
    /// Sends a challenge as the server does, from an account without an app.
    void sendChallengeFromStranger(int number, const Player& to, const std::string& roomId) {
        PushMessage challenge{.type = PushMessage::VariantChallenge,
                              .sId = "stranger" + std::to_string(number),
                              .sName = "Somebody",
                              .sAvatar = "1",
                              .roomId = roomId,
                              .entryFee = std::to_string(Bet)};
        setServerValue("push/I/" + to.uid + "/" + std::to_string(number), recordJson(challenge));
    }
    /// Adds a player without an app, whose presence the test sets. Returns the user id.
    std::string addAbsentPlayer() {
        setServerValue("default/E/asha", {{"n", "Asha"}, {"a", "3"}});
        return "asha";
    }
};

TEST_F(ChallengesTest, FriendJoinsAChallengeWithinTenSeconds) {
    for (bool areOnTwoServers : {false, true}) {
        SCOPED_TRACE(areOnTwoServers ? "on two servers" : "on one server");
        if (areOnTwoServers) addServer();
        auto asha = addPlayer(), ben = addPlayer();
        auto begun = utc;
        challenge(asha, ben);
        waitUntil([&] { return findCard(ben); });
        double secondsUntilCard = double(utc - begun) / 1000;
        EXPECT_LT(secondsUntilCard, 5);
        EXPECT_EQ(findCard(ben)->message.text(), "has challenged you with\nbet - 2K coins.");
        acceptCard(ben);
        waitUntil([&] { return areTogether(asha, ben); });
        EXPECT_LT(double(utc - begun) / 1000, 10);
        EXPECT_THAT(asha.toasts,
                    testing::ElementsAre("Challenge_Sent_Waiting_for_X_to_accept_it_SelectBid", HasJoined));
        RecordProperty("seconds until the challenge is shown", std::to_string(secondsUntilCard));
    }
}

TEST_F(ChallengesTest, ChallengerSeesTheAnswerHoweverFastItComes) {
    for (auto [accepts, secondsToAnswer] : {std::pair(false, 0.2), {false, 8.}, {true, 0.2}, {true, 8.}}) {
        SCOPED_TRACE(secondsToAnswer);
        auto asha = addPlayer(), ben = addPlayer();
        {
            Game::In in(asha.game);
            removeService<Toasts>();
            app().make<ToastManager>(); // shows real toasts, which can replace each other
        }
        challenge(asha, ben);
        waitUntil([&] { return findCard(ben); });
        wait(secondsToAnswer);
        accepts ? acceptCard(ben) : declineCard(ben);
        EXPECT_FALSE(findCard(ben));

        std::set<std::string> shownToasts; // in the next minute
        for (int frames = 0; frames < 60 / Frame; ++frames) {
            Game::In in(asha.game);
            if (auto* toast = findScreen<Toast>()) shownToasts.insert(toast->text.term());
            frame();
        }
        EXPECT_THAT(shownToasts, Contains(accepts ? HasJoined : HasDeclined));
        EXPECT_THAT(shownToasts, Not(Contains(HasNotAnswered)));
    }
}

TEST_F(ChallengesTest, CardClosesWhenItsRoomIsDeleted) {
    auto asha = addPlayer(), ben = addPlayer();
    challenge(asha, ben);
    wait(2);
    ASSERT_TRUE(findCard(ben));
    leaveRoom(asha);
    EXPECT_LT(secondsUntil([&] { return !findCard(ben); }), 3);
}

// The creator of a room can change its fee at any time.
TEST_F(ChallengesTest, ChallengeWithAChangedFeeCannotBeAccepted) {
    constexpr auto RoomIsGone = "Either_creator_has_left_the_room_or_the_Room_ID_is_wrong_FirebaseHelper";
    auto asha = addPlayer(), ben = addPlayer();
    challenge(asha, ben);
    wait(2);
    ASSERT_TRUE(findCard(ben));
    auto roomId = roomIdOf(asha);
    setBetOfRoom(roomId, DearBet);
    acceptCard(ben);
    wait(3);
    EXPECT_FALSE(lobby(ben));
    EXPECT_THAT(ben.toasts, Contains(RoomIsGone));

    // Ben opens a challenge from a notification, and sees its fee. If the fee changes before he accepts, he
    // must not join the match.
    Game::In in(ben.game);
    constexpr auto Challenge = "6"; // `PushMessage::VariantChallenge`, as other versions of the app send it
    pushMessages().showFcmMessages({.type = Challenge,
                                    .sId = asha.uid,
                                    .sName = "Asha",
                                    .sAvatar = "1",
                                    .roomId = roomId,
                                    .entryFee = "1",
                                    .opened = true});
    wait(1);
    ASSERT_TRUE(findScreen<ChallengePopup>());
    EXPECT_EQ(findScreen<ChallengePopup>()->entryFee, 25'000) << "the room's fee, not the message's";
    setBetOfRoom(roomId, Bet);
    pressButtons(ben, {"CommonPopup.YesBtn"});
    wait(3);
    EXPECT_FALSE(lobby(ben));
}

// Accounts are free, so a script can send challenges from any number of strangers.
TEST_F(ChallengesTest, FewChallengesOfStrangersAreShownAtTheStart) {
    auto asha = addPlayer(), ben = addPlayer(StoresData);
    createRoom(asha, Room::Duel, "12345678");
    ben.game.app.reset();
    for (int number = 10; number < 30; ++number) sendChallengeFromStranger(number, ben, "12345678");

    restart(ben.game);
    signIn(ben.game);
    openHome(ben.game);
    int shown = 0; // as a popup or as a card
    for (; shown < 30; ++shown) {
        wait(2);
        Game::In in(ben.game);
        if (auto* popup = findScreen<ChallengePopup>())
            popup->ClosePopup();
        else if (findCard(ben))
            declineCard(ben);
        else
            break;
    }
    EXPECT_EQ(shown, 2) << "the last challenge as a popup, and then one card in five minutes";
}

// An app listens to the room of each challenge that it shows. The server limits the number of listeners for
// each app, so strangers must not be able to use them all.
TEST_F(ChallengesTest, StrangersRoomsAreNotFollowed) {
    constexpr double SecondsBetweenStrangers = 300; // the app ignores challenges of strangers until then
    auto asha = addPlayer(), ben = addPlayer();
    challenge(asha, ben);
    auto room = serverValue("lobby/R/" + roomIdOf(asha));
    for (int number = 0; number < 300; ++number) {
        auto roomId = std::to_string(10'000'000 + number);
        setServerValue("lobby/R/" + roomId, room);
        sendChallengeFromStranger(number, ben, roomId);
        if (number % 50 == 49) wait(SecondsBetweenStrangers + 1);
    }
    EXPECT_THAT(serverLog, Not(Contains(testing::HasSubstr("too many listeners"))));
}

TEST_F(ChallengesTest, ChallengeIsShownAtTheFriendsNextStart) {
    for (bool isRoomClosed : {false, true}) {
        SCOPED_TRACE(isRoomClosed);
        auto asha = addPlayer(), ben = addPlayer(StoresData);
        ben.game.app.reset();
        challenge(asha, ben);
        wait(2);
        if (isRoomClosed) leaveRoom(asha);

        restart(ben.game);
        {
            Game::In in(ben.game);
            goToEmptyScene(SceneManager::splashSceneName); // the app starts with this scene
        }
        signIn(ben.game);
        openHome(ben.game);
        {
            Game::In in(ben.game);
            ASSERT_EQ(findScreen<ChallengePopup>() != nullptr, !isRoomClosed);
        }
        if (isRoomClosed) continue;
        pressButtons(ben, {"CommonPopup.YesBtn"});
        wait(3);
        EXPECT_TRUE(areTogether(asha, ben));
    }
}

TEST_F(ChallengesTest, CardStaysOpenWhileThePlayerBuysCoins) {
    constexpr int Fee = 2000;
    auto asha = addPlayer(), ben = addPlayer();
    setCoinsOnServer(ben.uid, Fee / 5); // too few to accept
    challenge(asha, ben);
    wait(2);
    acceptCard(ben);
    EXPECT_TRUE(findCard(ben));
    EXPECT_FALSE(lobby(ben));

    setCoinsOnServer(ben.uid, 2 * Fee);
    wait(1);
    pressButtons(ben, {"BuddyRequestPopup.Accept"});
    EXPECT_LT(secondsUntil([&] { return areTogether(asha, ben); }), 5);
}

TEST_F(ChallengesTest, ChallengeStaysOpenUntilTheServerAnswers) {
    for (bool isTapped : {false, true}) {
        SCOPED_TRACE(isTapped ? "as a popup at the start" : "as a card");
        auto asha = addPlayer(), ben = addPlayer(StoresData);
        if (isTapped) ben.game.app.reset();
        challenge(asha, ben);
        wait(2);
        if (isTapped) {
            restart(ben.game);
            signIn(ben.game);
            openHome(ben.game);
        }
        auto* accept = isTapped ? "CommonPopup.YesBtn" : "BuddyRequestPopup.Accept";
        ben.game.network.isStalled = true;
        pressButtons(ben, {accept});
        wait(30);
        EXPECT_FALSE(lobby(ben));
        ben.game.network.isStalled = false;
        wait(15); // until the game has connected again
        pressButtons(ben, {accept});
        EXPECT_LT(secondsUntil([&] { return areTogether(asha, ben); }), 5);
        EXPECT_FALSE(findCard(ben));
    }
}

// A link starts the game. The player must arrive in the friend's room, whatever else happens at this moment.
TEST_F(ChallengesTest, LinkThatStartsTheGameLeadsToTheRoom) {
    const std::pair<const char*, std::function<void(const Player&)>> troubles[] = {
        {"another friend has come online",
         [&](auto& ben) {
             PushMessage news{.type = PushMessage::CameOnline, .sId = "cleo", .sName = "Cleo"};
             setServerValue("push/I/" + ben.uid + "/1", recordJson(news));
         }},
        {"each message takes 1.5 s", [](auto& ben) { ben.game.network.latency = 1.5; }},
        {"nothing arrives", [](auto& ben) { ben.game.network.isStalled = true; }},
        {"the device is offline", [](auto& ben) { ben.game.connector().isOffline = true; }},
    };
    int number = 12345678;
    for (auto& [trouble, begin] : troubles) {
        SCOPED_TRACE(trouble);
        auto asha = addPlayer(), ben = addPlayer(StoresData);
        auto roomId = std::to_string(++number);
        createRoom(asha, Room::Duel, roomId.c_str());
        restart(ben.game);
        begin(ben);
        openLink(ben, roomId);
        startGame(ben.game);
        wait(30);
        ben.game.network.isStalled = ben.game.connector().isOffline = false;
        EXPECT_LT(secondsUntil([&] { return areTogether(asha, ben); }), 20);
        ben.game.network.latency = 0;
    }
}

TEST_F(ChallengesTest, LaterLinkReplacesTheFirst) {
    auto asha = addPlayer(), cleo = addPlayer(), ben = addPlayer();
    createRoom(asha, Room::Duel, "12345678");
    createRoom(cleo, Room::Duel, "87654321");
    ben.game.network.latency = 1.7;
    openLink(ben, "12345678");
    wait(1); // the game is joining the first room
    openLink(ben, "87654321");
    EXPECT_LT(secondsUntil([&] { return areTogether(cleo, ben); }), 15);
    wait(5);
    EXPECT_TRUE(areTogether(cleo, ben));
    EXPECT_FALSE(lobby(asha)->isOpponetJoined);

    openLink(ben, "87654321"); // Ben is already in this room
    wait(15);
    EXPECT_TRUE(areTogether(cleo, ben));
}

// The player signs in with a login that belongs to another account, and is asked which one to keep.
TEST_F(ChallengesTest, LinkWaitsForTheChoiceOfTheAccount) {
    signedInPlayer(Asha);
    int number = 12345678;
    for (bool choice : {OwnAccount, OtherAccount}) {
        auto cleo = addPlayer(), ben = addPlayer();
        auto roomId = std::to_string(++number);
        createRoom(cleo, Room::Duel, roomId.c_str());
        {
            Game::In in(ben.game);
            logIn(Asha);
            openLink(ben, roomId);
            wait(5);
            EXPECT_TRUE(findScreen<StatsComparisonPopup>());
            EXPECT_FALSE(lobby(ben));
            chooseAccount(choice);
        }
        EXPECT_LT(secondsUntil([&] { return lobby(ben) && lobby(cleo)->isOpponetJoined; }), 10);
        EXPECT_EQ(lobby(cleo)->opponentUI.uid, ben.game.uid());
    }
}

// A new player has installed the game because of the link. The lesson comes first.
TEST_F(ChallengesTest, InvitedNewPlayerJoinsTheFriendAfterTheLesson) {
    int number = 12345678;
    for (bool isOffline : {false, true}) {
        SCOPED_TRACE(isOffline ? "without a connection until then" : "with a connection");
        auto asha = addPlayer();
        auto roomId = std::to_string(++number);
        createRoom(asha, Room::Duel, roomId.c_str());
        auto& newGame = device();
        Player ben{newGame, newGame.app->make<RecordedToasts>().all, ""};
        newGame.connector().isOffline = isOffline;
        openLink(ben, roomId);
        startGame(newGame);
        wait(1);
        pressButtons(ben, {"En_Button"}); // chooses English
        wait(6);
        pressButtons(ben, {"ContinueBtn"});
        wait(2);
        EXPECT_EQ(newGame.app->scenes().active(), SceneManager::TutorialSceneName);
        pressButtons(ben, {"skipBtn"});
        wait(10);
        newGame.connector().isOffline = false;
        EXPECT_LT(secondsUntil([&] { return lobby(ben) && lobby(asha)->isOpponetJoined; }), 10);
    }
}

// Matches with friends count neither for the statistics nor as a lesson.
TEST_F(ChallengesTest, NewPlayerCanUseHomeAfterAMatchWithAFriend) {
    auto asha = addPlayer();
    auto ben = openHome(guest());
    auto isHomeLocked = [&] {
        Game::In in(ben.game);
        return openScreen<MainMenuUI>().locked.get();
    };
    EXPECT_TRUE(isHomeLocked());
    challenge(asha, ben);
    wait(2);
    acceptCard(ben);
    waitUntil([&] { return areTogether(asha, ben); });
    pressButtons(asha, {"startBtn"});
    waitUntil([&] { return ben.game.app->find<MatchHud>(); });
    {
        Game::In in(asha.game);
        find<RealTimeMultiplayer>()->GameLeft(); // ends the match
    }
    wait(3);
    openHome(ben.game);
    EXPECT_FALSE(isHomeLocked());
}

// Two players challenge each other at the same time. When one of them accepts, both must be in the same room.
TEST_F(ChallengesTest, PlayersWhoChallengeEachOtherMeet) {
    auto asha = addPlayer(), ben = addPlayer();
    for (auto& [challenger, buddy] : {std::pair(&asha, &ben), std::pair(&ben, &asha)}) {
        Game::In in(challenger->game);
        find<FriendMatches>()->ChallengeTo({buddy->uid, "Somebody"});
    }
    wait(0.5);
    for (auto* player : {&asha, &ben}) pressButtons(*player, {"CarromBWBtn"});
    for (auto* player : {&asha, &ben}) { // in the same frame
        Game::In in(player->game);
        EXPECT_TRUE(dynamic_cast<Button&>(Driver(app()).control("SelectBid.playBtn")).press());
    }
    wait(3);
    ASSERT_TRUE(lobby(asha) && lobby(ben));
    ASSERT_TRUE(findCard(asha) && findCard(ben));

    acceptCard(ben);
    EXPECT_LT(secondsUntil([&] { return areTogether(asha, ben); }), 5);
    EXPECT_FALSE(findCard(asha));
    EXPECT_THAT(ben.toasts, Not(Contains("Try_After_sometime")));
}

TEST_F(ChallengesTest, ChallengeAppearsInEverySceneExceptAnOnlineMatch) {
    auto asha = addPlayer(), ben = addPlayer(), cleo = addPlayer();
    // Ben knows both, so all of their challenges are shown. Those of strangers are limited.
    for (auto* challenger : {&asha, &cleo}) addRecentPlayer(ben, *challenger);
    for (auto* scene : {SceneManager::levelSceneName, SceneManager::localMatchSceneName}) {
        SCOPED_TRACE(scene);
        openScene(ben, scene);
        challenge(asha, ben);
        wait(2);
        declineCard(ben);
        openScene(asha, SceneManager::maineMenuSceneName2);
        wait(1);
    }

    // Ben waits in the lobby of Asha's room, and sees Cleo's challenge until the match begins.
    challenge(asha, ben);
    wait(2);
    acceptCard(ben);
    waitUntil([&] { return areTogether(asha, ben); });
    challenge(cleo, ben);
    wait(2);
    EXPECT_TRUE(findCard(ben));
    pressButtons(asha, {"startBtn"});
    waitUntil([&] { return ben.game.app->find<MatchHud>(); });
    EXPECT_FALSE(findCard(ben)) << "accepting would end a match that was paid for";

    // During the match, he sees no challenges, but friend requests.
    openScene(cleo, SceneManager::maineMenuSceneName2);
    wait(1);
    challenge(cleo, ben);
    wait(2);
    EXPECT_FALSE(findCard(ben));
    Game::In in(cleo.game);
    find<BuddyRequests>()->Send_Buddy_Request(ben.uid, "", "", {});
    wait(2);
    ASSERT_TRUE(findCard(ben));
    EXPECT_EQ(findCard(ben)->what.get(), FriendNotification::Kind::BuddyRequest);

    // The match is over, and Cleo is still waiting in her room. The game may learn of the end only now,
    // because the device has slept.
    (Game::In(ben.game), userPrefs().IsGameRunning = false);
    wait(2);
    ASSERT_TRUE(findCard(ben));
    EXPECT_EQ(findCard(ben)->what.get(), FriendNotification::Kind::Challenge);
}

// Ben waits in the lobby of Asha's room, and opens the notification of Cleo's challenge.
TEST_F(ChallengesTest, OpenQuestionReturnsAfterAnOnlineMatch) {
    auto asha = addPlayer(), ben = addPlayer(), cleo = addPlayer();
    createRoom(asha, Room::Duel, "12345678");
    createRoom(cleo, Room::Duel, "87654321");
    openLink(ben, "12345678");
    waitUntil([&] { return areTogether(asha, ben); });
    ben.game.app->find<DeepLinks>()->open(PushMessage{
        .type = PushMessage::VariantChallenge, .sId = cleo.uid, .sName = "Cleo", .roomId = "87654321"});
    auto isAsked = [&] { return findScreen<ChallengePopup>(ben.game) != nullptr; };
    wait(1);
    EXPECT_TRUE(isAsked());

    pressButtons(asha, {"startBtn"});
    waitUntil([&] { return ben.game.app->find<MatchHud>(); });
    wait(1);
    EXPECT_FALSE(isAsked()) << "the question would cover the board";
    {
        Game::In in(asha.game);
        find<RealTimeMultiplayer>()->GameLeft(); // ends the match
    }
    wait(3);
    openHome(ben.game);
    EXPECT_TRUE(isAsked());
}

TEST_F(ChallengesTest, ChallengeWaitsUntilTheEndOfAMatchWasShown) {
    auto asha = addPlayer(), ben = addPlayer();
    auto playMatch = [&] {
        Game::In in(ben.game);
        sceneManager().startMatch({.GameType = GameTypeEnum::LOCAL});
        waitUntil([] { return find<GameManager>() && !find<GameManager>()->isGameOver; }); // a new match
        find<GameManager>()->endMatch();
    };
    playMatch();
    challenge(asha, ben);
    wait(8);
    EXPECT_FALSE(findCard(ben)) << "the game still celebrates the winner";
    wait(6); // until the celebration is over
    EXPECT_TRUE(findCard(ben));

    playMatch();
    wait(1);
    EXPECT_TRUE(findCard(ben)) << "a card that is already open stays";
}

// Ben declines an invitation to Asha's team, and accepts the next one. Then he must be Asha's partner.
TEST_F(ChallengesTest, FriendsCanBeInvitedAgainAfterTheyDeclined) {
    auto asha = addPlayer(), ben = addPlayer(), cleo = addPlayer();
    addRecentPlayer(asha, ben);
    addRecentPlayer(ben, asha);
    addRecentPlayer(asha, cleo);
    setCoinsOnServer(ben.uid, 12'000);
    Game::In in(asha.game);
    block(cleo.uid, true);
    createRoom(asha, Room::Teams, "12345678");

    auto inviteBen = [&] {
        pressButtons(asha, {"partnerUI.BTN_invite"});
        auto& friends = openScreen<InvitePopup>().friends;
        ASSERT_EQ(friends.size(), 1u) << "blocked players aren't listed";
        wait(1);
        EXPECT_EQ(friends[0].coins.text(), "12,000") << "the list shows the current coins";
        EXPECT_EQ(friends[0].presence.get(), FriendRow::Presence::There);
        press(friends[0].actionBtn, 1);
        EXPECT_FALSE(findScreen<InvitePopup>());
    };
    inviteBen();
    inviteBen();
    EXPECT_THAT(asha.toasts, Contains("You_have_already_sent_challenge_to_this_user_Friend"));
    declineCard(ben);
    inviteBen();
    acceptCard(ben);
    waitUntil([&] { return lobby(ben); });
    wait(1);
    EXPECT_EQ(lobby(asha)->partnerUI.uid, ben.uid);
    press(lobby(asha)->opponentUI.BTN_invite);
    EXPECT_FALSE(openScreen<InvitePopup>().friends[0].shown()) << "players in the lobby aren't listed";
}

TEST_F(ChallengesTest, FirstOfTwoInvitedFriendsGetsTheSeat) {
    auto asha = addPlayer(), ben = addPlayer(), cleo = addPlayer();
    for (auto* buddy : {&ben, &cleo}) addRecentPlayer(asha, *buddy);
    createRoom(asha, Room::Duel, "12345678");
    {
        Game::In in(asha.game);
        for (auto* buddy : {&ben, &cleo}) inviteToRoom({buddy->uid, "Somebody"});
    }
    wait(2);
    ASSERT_TRUE(findCard(cleo));
    acceptCard(ben);
    EXPECT_LT(secondsUntil([&] { return areTogether(asha, ben); }), 5);
    EXPECT_FALSE(findCard(cleo));
    EXPECT_FALSE((Game::In(asha.game), isInvited(cleo.uid))) << "the invitation has ended";

    // In Asha's next room, she can invite both again at once, although Ben still reads that the first room is
    // closed.
    leaveRoom(asha);
    wait(1);
    createRoom(asha, Room::Duel, "87654321");
    pressButtons(asha, {"opponentUI.BTN_invite"});
    Game::In in(asha.game);
    for (auto& row : openScreen<InvitePopup>().friends) EXPECT_TRUE(row.actionBtn.canTouch());
}

TEST_F(ChallengesTest, UnansweredInvitationsAreReportedOneByOne) {
    auto asha = addPlayer(), ben = addPlayer(), cleo = addPlayer(), dan = addPlayer();
    createRoom(asha, Room::Teams, "12345678");
    Game::In in(asha.game);
    for (auto* buddy : {&ben, &cleo, &dan}) inviteToRoom({buddy->uid, "Somebody"});
    auto reports = [&] { return std::ranges::count(asha.toasts, HasNotAnswered); };
    wait(44);
    EXPECT_EQ(reports(), 0);
    wait(2);
    EXPECT_EQ(reports(), 1) << "45 seconds after the invitations";
    for (int expected : {2, 3}) {
        wait(3); // so that the player can read each message
        EXPECT_EQ(reports(), expected);
    }
}

TEST_F(ChallengesTest, FriendWhoComesOnlineIsShownAndCanBeChallenged) {
    using enum FriendNotification::Kind;
    auto ben = addPlayer(), cleo = addPlayer();
    auto asha = addAbsentPlayer();
    for (auto& uid : {asha, cleo.uid}) setServerValue("documents/T/" + uid, {{"t", "token for messages"}});
    setFriends(ben, {asha, cleo.uid});
    wait(15);
    EXPECT_FALSE(findCard(ben)) << "Cleo was already online";
    auto messagesToAsha = serverValue("push/I/" + asha);
    EXPECT_EQ(messagesToAsha.size(), 1u)
        << "Ben's game notifies all friends. Cleo's game has already handled its message";
    setPresence(asha, AtHome);
    ASSERT_TRUE(findCard(ben));
    EXPECT_EQ(findCard(ben)->what.get(), OnlineStatus);
    auto& pause = ben.game.app->make<Object>();
    ben.game.app->pauseTime(&pause); // as in a paused match
    EXPECT_NEAR(secondsUntil([&] { return !findScreen<BuddyRequestPopup>(ben.game); }), 4.5, 1)
        << "the card closes by itself";
    ben.game.app->resumeTime(&pause);

    // In every scene, a card tells Ben when his friend Asha comes online. The card closes when she goes
    // offline or starts a match.
    openScene(ben, SceneManager::levelSceneName);
    for (int presence : {InAMatch, Away}) {
        SCOPED_TRACE(presence);
        setPresence(asha, presence);
        EXPECT_FALSE(findCard(ben));
        setPresence(asha, AtHome);
        EXPECT_TRUE(findCard(ben));
    }
    acceptCard(ben); // challenges Asha
    pressButtons(ben, {"CarromBWBtn"});
    Game::In in(ben.game);
    EXPECT_TRUE(findScreen<SelectBid>());
    EXPECT_EQ(SceneManager::GetCurrentSceneName(), SceneManager::levelSceneName);

    // While a match's result is open, the player can't send challenges, but can accept them.
    openScene(ben, SceneManager::onlineMatchSceneName1);
    setPresence(asha, InAMatch);
    userPrefs().IsGameRunning = false; // the match is over
    setPresence(asha, AtHome);
    EXPECT_FALSE(findCard(ben));
    challenge(cleo, ben);
    wait(2);
    EXPECT_TRUE(findCard(ben));
}

// Asha's app must load her friends at the social network again when one of them joins the game. Otherwise,
// only the first of these challenges would be shown, because strangers' challenges are limited.
TEST_F(ChallengesTest, NewSocialFriendIsNotTreatedAsAStranger) {
    constexpr const char* Lena = "7000003"; // Ravi and Lena are Asha's friends at the social network
    auto asha = openHome(signedInPlayer(Asha));
    for (auto* socialId : {Ravi, Lena}) {
        SCOPED_TRACE(socialId);
        auto newcomer = addPlayer();
        // The newcomer's app tells this friend that the player is online. After the sign-in, it must also
        // tell Asha.
        setFriends(newcomer, {"somebody"});
        wait(15);
        {
            Game::In in(newcomer.game);
            EXPECT_TRUE(logIn(socialId).last());
        }
        wait(16);
        challenge(newcomer, asha);
        wait(1);
        declineCard(asha);
    }
}

TEST_F(ChallengesTest, ChallengePausesAMatchAgainstTheComputer) {
    auto ben = addPlayer();
    auto asha = addAbsentPlayer();
    setFriends(ben, {asha});
    wait(15);
    Game::In in(ben.game);
    sceneManager().startMatch({.GameType = GameTypeEnum::COMPUTER});
    waitUntil([] { return find<GameManager>() && !find<GameManager>()->timer.isTimerPaused; });
    auto secondsLeft = [] { return find<GameManager>()->timer.timeLeftToPlay; };

    // Ben's friend Asha comes online, and he challenges her. The turn's time stops while he chooses the bet.
    setPresence(asha, AtHome);
    acceptCard(ben);
    const double secondsBefore = secondsLeft();
    pressButtons(ben, {"CarromBWBtn"});
    wait(40);
    ASSERT_TRUE(findScreen<SelectBid>());

    // It also stops while he buys coins for a bet that he can't pay.
    EXPECT_FALSE(requireFee(onlineStats().totalCoins + 1));
    wait(1);
    auto& shop = openScreen<ShopCard>();
    auto balanceBefore = shop.balance.text();
    press(shop.shopItem[0].shopItemButton, 0.5);
    press(openScreen<TestStorePage>().buyBtn, 1.5);
    EXPECT_NE(shop.balance.text(), balanceBefore) << "the card shows the new coins";
    wait(1.5);
    EXPECT_FALSE(findScreen<ShopCard>());
    EXPECT_NEAR(secondsLeft(), secondsBefore, 0.3);

    pressButtons(ben, {"SelectBid.closeBtn"});
    wait(5);
    EXPECT_LT(secondsLeft(), secondsBefore - 4) << "the match continues";
}

} // namespace
