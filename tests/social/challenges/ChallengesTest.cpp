#include "backend/FakeRooms.h"
#include "backend/push/ChallengePopup.h"
#include "backend/push/PushMessages.h"
#include "match/GameManager.h"
#include "match/roles.h"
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

constexpr int Bet = 4; ///< id of a bet that costs 2,000 coins

struct ChallengesTest : SocialWorld {
    void press(const Player& player, std::initializer_list<const char*> names) {
        Game::In in(player.game);
        for (auto* name : names) {
            EXPECT_TRUE(dynamic_cast<Button&>(Driver(app()).control(name)).press()) << name;
            wait(0.5);
        }
    }
    /// Challenges a friend to a match, and chooses the game mode and the bet.
    void challenge(const Player& challenger, const Player& buddy) {
        {
            Game::In in(challenger.game);
            find<FriendMatches>()->ChallengeTo({buddy.uid, "Somebody"});
            wait(0.5);
        }
        press(challenger, {"FreeStyleBtn", "SelectBid.playBtn"});
    }
    static PrivateRoomConnecter* lobby(const Player& player) {
        Game::In in(player.game);
        return findScreen<PrivateRoomConnecter>();
    }
    static std::string roomOf(const Player& player) {
        Game::In in(player.game);
        return chosenMatch().RoomId;
    }
    bool areTogether(const Player& one, const Player& other) {
        auto* there = lobby(one);
        return there && lobby(other) && there->isOpponetJoined && there->opponentUI.uid == other.uid;
    }
    static void goTo(const Player& player, const char* scene) {
        Game::In in(player.game);
        app().scenes().load(scene);
    }
};

TEST_F(ChallengesTest, FriendJoinsAChallengeWithinTenSeconds) {
    for (bool areApart : {false, true}) {
        SCOPED_TRACE(areApart ? "on two servers" : "on one server");
        if (areApart) addServer();
        auto asha = player(), ben = player();
        auto begun = utc;
        challenge(asha, ben);
        until([&] { return card(ben); });
        double shown = double(utc - begun) / 1000;
        EXPECT_LT(shown, 5);
        EXPECT_EQ(card(ben)->message.text(), "has challenged you with\nbet - 2K coins.");
        answer(ben, &BuddyRequestPopup::Accept);
        until([&] { return areTogether(asha, ben); });
        EXPECT_LT(double(utc - begun) / 1000, 10);
        EXPECT_THAT(asha.told, testing::ElementsAre("Challenge_Sent_Waiting_for_X_to_accept_it_SelectBid",
                                                    "X_has_joined_Start_the_Game"));
        RecordProperty("seconds until the challenge is shown", std::to_string(shown));
    }
}

TEST_F(ChallengesTest, ChallengerSeesTheAnswerHoweverFastItComes) {
    constexpr auto No = &BuddyRequestPopup::Decline, Yes = &BuddyRequestPopup::Accept;
    for (auto [button, thinks] : {std::pair{No, 0.2}, {No, 8.0}, {Yes, 0.2}, {Yes, 8.0}}) {
        SCOPED_TRACE(thinks);
        auto asha = player(), ben = player();
        {
            Game::In in(asha.game);
            sendAway<Toasts>();
            app().make<ToastManager>(); // shows real toasts instead of recording them
        }
        challenge(asha, ben);
        until([&] { return card(ben); });
        wait(thinks);
        answer(ben, button);
        EXPECT_FALSE(card(ben));
        std::set<std::string> seen;
        for (int frames = 0; frames < 60 / Frame; ++frames) {
            Game::In in(asha.game);
            if (auto* toast = findScreen<Toast>()) seen.insert(toast->text.term());
            frame();
        }
        EXPECT_THAT(seen, Contains(button == Yes ? "X_has_joined_Start_the_Game"
                                                 : "X_has_rejected_the_challenge_FirebaseHelper"));
        EXPECT_THAT(seen, Not(Contains("X_has_not_accepted_the_challenge_as_yet_FirebaseHelper")));
    }
}

TEST_F(ChallengesTest, CardClosesWhenItsRoomIsDeleted) {
    auto asha = player(), ben = player();
    challenge(asha, ben);
    wait(2);
    ASSERT_TRUE(card(ben));
    press(asha, {"BackBtn"});
    EXPECT_LT(until([&] { return !card(ben); }), 3);
}

// The creator of a room can change its fee at any time.
TEST_F(ChallengesTest, ChallengeWithAChangedFeeCannotBeAccepted) {
    constexpr int Dear = 10; ///< id of a bet that costs 25,000 coins
    constexpr auto Gone = "Either_creator_has_left_the_room_or_the_Room_ID_is_wrong_FirebaseHelper";
    auto asha = player(), ben = player();
    challenge(asha, ben);
    wait(2);
    ASSERT_TRUE(card(ben));
    auto id = roomOf(asha), price = "lobby/R/" + id + "/b";
    auto cheap = serverValue(price);
    setServerValue(price, Dear);
    answer(ben, &BuddyRequestPopup::Accept);
    wait(3);
    EXPECT_FALSE(lobby(ben));
    EXPECT_THAT(ben.told, Contains(Gone));

    // Ben opens a challenge from a notification, and sees its fee. If the fee changes before he accepts, he
    // must not join the match.
    Game::In in(ben.game);
    pushMessages().showFcmMessages({"6", asha.uid, "Asha", "1", id, "1", true});
    wait(1);
    ASSERT_TRUE(findScreen<ChallengePopup>());
    EXPECT_EQ(findScreen<ChallengePopup>()->entryFee, 25000);
    setServerValue(price, cheap);
    press(ben, {"CommonPopup.YesBtn"});
    wait(3);
    EXPECT_FALSE(lobby(ben));
}

// Accounts are free, so a script can send challenges from any number of strangers.
TEST_F(ChallengesTest, FewChallengesOfStrangersAreShownAtTheStart) {
    auto asha = player(), ben = player(true);
    challenge(asha, ben);
    wait(1);
    answer(ben, &BuddyRequestPopup::Decline);
    auto id = roomOf(asha);
    ben.game.app.reset();
    for (int n = 10; n < 30; ++n)
        setServerValue(
            "push/I/" + ben.uid + "/" + std::to_string(n),
            recordJson(PushMessage{"6", "stranger" + std::to_string(n), "Somebody", "1", id, "4"}));
    restart(ben.game);
    signIn(ben.game);
    auto back = atHome(ben.game);
    int asked = 0;
    for (; asked < 30; ++asked) {
        wait(2);
        Game::In in(ben.game);
        if (auto* popup = findScreen<ChallengePopup>())
            popup->ClosePopup();
        else if (card(back))
            answer(back, &BuddyRequestPopup::Decline);
        else
            break;
    }
    EXPECT_LE(asked, 2) << "the last challenge, and one more as a card";
}

// The server limits the number of listeners for each app. The app needs some of them for its match, so it
// must not listen to the rooms of strangers.
TEST_F(ChallengesTest, StrangersRoomsAreNotFollowed) {
    auto asha = player(), ben = player();
    challenge(asha, ben);
    auto room = serverValue("lobby/R/" + roomOf(asha));
    for (int n = 0; n < 300; ++n) {
        auto id = std::to_string(10'000'000 + n);
        setServerValue("lobby/R/" + id, room);
        setServerValue("push/I/" + ben.uid + "/" + id,
                       recordJson(PushMessage{"6", "s" + id, "Somebody", "1", id, "4"}));
        if (n % 50 == 49) wait(301); // until strangers may send a challenge again
    }
    EXPECT_THAT(serverLog, Not(Contains(testing::HasSubstr("too many listeners"))));
}

TEST_F(ChallengesTest, ChallengeIsShownAtTheFriendsNextStart) {
    for (bool isGone : {false, true}) {
        SCOPED_TRACE(isGone);
        auto asha = player(), ben = player(true);
        ben.game.app.reset();
        challenge(asha, ben);
        wait(2);
        if (isGone) press(asha, {"BackBtn"});
        restart(ben.game);
        {
            Game::In in(ben.game);
            goToEmptyScene(SceneManager::splashSceneName);
        }
        signIn(ben.game);
        auto back = atHome(ben.game);
        {
            Game::In in(ben.game);
            ASSERT_NE(findScreen<ChallengePopup>() != nullptr, isGone)
                << "no popup for a room that is closed";
        }
        if (isGone) continue;
        press(back, {"CommonPopup.YesBtn"});
        wait(3);
        EXPECT_TRUE(areTogether(asha, back));
    }
}

TEST_F(ChallengesTest, CardStaysOpenWhileThePlayerBuysCoins) {
    auto asha = player(), ben = player();
    setServerValue("default/Y/" + ben.uid + "/m/c", 400);
    challenge(asha, ben);
    wait(2);
    answer(ben, &BuddyRequestPopup::Accept);
    EXPECT_TRUE(card(ben));
    EXPECT_FALSE(lobby(ben));
    setServerValue("default/Y/" + ben.uid + "/m/c", 4000);
    wait(1);
    press(ben, {"BuddyRequestPopup.Accept"});
    EXPECT_LT(until([&] { return areTogether(asha, ben); }), 5);
}

// Two players challenge each other at the same time. When one of them accepts, both must be in the same room.
TEST_F(ChallengesTest, PlayersWhoChallengeEachOtherMeet) {
    auto asha = player(), ben = player();
    for (auto& [one, other] : {std::pair(&asha, &ben), std::pair(&ben, &asha)}) {
        Game::In in(one->game);
        find<FriendMatches>()->ChallengeTo({other->uid, "Somebody"});
    }
    wait(0.5);
    for (auto* one : {&asha, &ben}) press(*one, {"CarromBWBtn"});
    for (auto* one : {&asha, &ben}) {
        Game::In in(one->game);
        EXPECT_TRUE(dynamic_cast<Button&>(Driver(app()).control("SelectBid.playBtn")).press());
    }
    wait(3);
    ASSERT_TRUE(lobby(asha) && lobby(ben));
    ASSERT_TRUE(card(asha) && card(ben));
    answer(ben, &BuddyRequestPopup::Accept);
    EXPECT_LT(until([&] { return areTogether(asha, ben); }), 5);
    EXPECT_FALSE(card(asha));
    EXPECT_THAT(ben.told, Not(Contains("Try_After_sometime")));
}

TEST_F(ChallengesTest, ChallengeAppearsInEverySceneExceptAnOnlineMatch) {
    auto asha = player(), ben = player(), cleo = player();
    for (auto* friendly : {&asha, &cleo}) introduce(ben, *friendly);
    for (auto* scene : {SceneManager::levelSceneName, SceneManager::localMatchSceneName}) {
        SCOPED_TRACE(scene);
        goTo(ben, scene);
        challenge(asha, ben);
        wait(2);
        answer(ben, &BuddyRequestPopup::Decline);
        goTo(asha, SceneManager::maineMenuSceneName2);
        wait(1);
    }
    challenge(asha, ben);
    wait(2);
    answer(ben, &BuddyRequestPopup::Accept);
    until([&] { return areTogether(asha, ben); });
    challenge(cleo, ben);
    wait(2);
    EXPECT_TRUE(card(ben));
    press(asha, {"startBtn"});
    until([&] { return ben.game.app->find<MatchHud>(); });
    EXPECT_FALSE(card(ben)) << "accepting would end a match that was paid for";
    goTo(cleo, SceneManager::maineMenuSceneName2);
    wait(1);
    challenge(cleo, ben);
    wait(2);
    EXPECT_FALSE(card(ben));
    Game::In in(cleo.game);
    find<BuddyRequests>()->Send_Buddy_Request(ben.uid, "", "", {});
    wait(2);
    ASSERT_TRUE(card(ben));
    EXPECT_EQ(card(ben)->what.get(), FriendNotification::Kind::BuddyRequest);
}

// Ben declines an invitation to Asha's team, and accepts the next one. Then he must be Asha's partner.
TEST_F(ChallengesTest, FriendsCanBeInvitedAgainAfterTheyDeclined) {
    auto asha = player(), ben = player(), cleo = player();
    introduce(asha, ben);
    introduce(ben, asha);
    introduce(asha, cleo);
    setServerValue("default/Y/" + ben.uid + "/m/c", 12'000);
    {
        Game::In in(asha.game);
        block(cleo.uid, true);
        auto match = PrivateModeManager::matchSettings(Room::Teams);
        match.Selected_BetID = Bet;
        match.RoomId = "12345678";
        privateModeManager().CreateBtn_OnClick(match, {});
        wait(1);
    }
    Game::In in(asha.game);
    auto call = [&] {
        press(asha, {"partnerUI.BTN_invite"});
        auto& friends = openScreen<InvitePopup>().friends;
        ASSERT_EQ(friends.size(), 1u) << "blocked players aren't listed";
        wait(1);
        EXPECT_EQ(friends[0].coins.text(), "12,000") << "the list shows the current coins";
        EXPECT_EQ(friends[0].presence.get(), FriendRow::Presence::There);
        SignInWorld::press(friends[0].actionBtn, 1);
        EXPECT_FALSE(findScreen<InvitePopup>());
    };
    call();
    call();
    EXPECT_THAT(asha.told, Contains("You_have_already_sent_challenge_to_this_user_Friend"));
    answer(ben, &BuddyRequestPopup::Decline);
    call();
    answer(ben, &BuddyRequestPopup::Accept);
    until([&] { return lobby(ben); });
    wait(1);
    EXPECT_EQ(lobby(asha)->partnerUI.uid, ben.uid);
    SignInWorld::press(lobby(asha)->opponentUI.BTN_invite);
    EXPECT_FALSE(openScreen<InvitePopup>().friends[0].shown()) << "players in the lobby aren't listed";
}

TEST_F(ChallengesTest, FirstOfTwoInvitedFriendsGetsTheSeat) {
    auto asha = player(), ben = player(), cleo = player();
    for (auto* friendly : {&ben, &cleo}) introduce(asha, *friendly);
    auto makeRoom = [&](const char* id) {
        Game::In in(asha.game);
        auto match = PrivateModeManager::matchSettings(Room::Duel);
        match.Selected_BetID = Bet;
        match.RoomId = id;
        privateModeManager().CreateBtn_OnClick(match, {});
        wait(1);
    };
    makeRoom("12345678");
    {
        Game::In in(asha.game);
        for (auto* friendly : {&ben, &cleo}) inviteToRoom({friendly->uid, "Somebody"});
    }
    wait(2);
    ASSERT_TRUE(card(cleo));
    answer(ben, &BuddyRequestPopup::Accept);
    EXPECT_LT(until([&] { return areTogether(asha, ben); }), 5);
    EXPECT_FALSE(card(cleo));
    EXPECT_FALSE((Game::In(asha.game), isInvited(cleo.uid))) << "the invitation has ended";
    press(asha, {"BackBtn"});
    wait(1);
    makeRoom("87654321");
    press(asha, {"opponentUI.BTN_invite"});
    Game::In in(asha.game);
    for (auto& row : openScreen<InvitePopup>().friends) EXPECT_EQ(row.actionBtn.press(), row.uid == cleo.uid);
}

TEST_F(ChallengesTest, UnansweredInvitationsAreReportedOneByOne) {
    auto asha = player(), ben = player(), cleo = player(), dan = player();
    Game::In in(asha.game);
    auto match = PrivateModeManager::matchSettings(Room::Teams);
    match.Selected_BetID = Bet;
    match.RoomId = "12345678";
    privateModeManager().CreateBtn_OnClick(match, {});
    wait(1);
    for (auto* friendly : {&ben, &cleo, &dan}) inviteToRoom({friendly->uid, "Somebody"});
    auto reminders = [&] {
        return std::ranges::count(asha.told, "X_has_not_accepted_the_challenge_as_yet_FirebaseHelper");
    };
    wait(44);
    EXPECT_EQ(reminders(), 0);
    for (int told : {1, 2, 3}) {
        wait(told == 1 ? 2 : 3);
        EXPECT_EQ(reminders(), told);
    }
}

TEST_F(ChallengesTest, FriendWhoComesOnlineIsShownAndCanBeChallenged) {
    auto ben = player(), cleo = player();
    setServerValue("documents/T/asha", {{"t", "hers"}});
    setServerValue("documents/T/" + cleo.uid, {{"t", "hers"}});
    setServerValue("buddy/B/" + ben.uid, {{"asha", 1}, {cleo.uid, 1}});
    setServerValue("default/E/asha", {{"n", "Asha"}, {"a", "3"}});
    wait(15);
    EXPECT_FALSE(card(ben)) << "Cleo was already online";
    EXPECT_EQ(serverValue("push/I/asha").size(), 1u) << "the friend is notified that the player is online";
    setServerValue("presence/P/asha", 1);
    wait(1);
    ASSERT_TRUE(card(ben));
    EXPECT_EQ(card(ben)->what.get(), FriendNotification::Kind::OnlineStatus);
    EXPECT_NEAR(until([&] { return !card(ben); }), 4, 1);

    // In every scene, a card tells Ben when his friend Asha comes online. The card closes when she goes
    // offline or starts a match.
    goTo(ben, SceneManager::levelSceneName);
    for (int presence : {2, 0}) {
        setServerValue("presence/P/asha", presence);
        wait(1);
        EXPECT_FALSE(card(ben));
        setServerValue("presence/P/asha", 1);
        wait(1);
        EXPECT_TRUE(card(ben)) << presence;
    }
    answer(ben, &BuddyRequestPopup::Accept);
    press(ben, {"CarromBWBtn"});
    Game::In in(ben.game);
    EXPECT_TRUE(findScreen<SelectBid>());
    EXPECT_EQ(SceneManager::GetCurrentSceneName(), SceneManager::levelSceneName);

    // While a match's result is open, the player can't send challenges, but can accept them.
    goTo(ben, SceneManager::onlineMatchSceneName1);
    setServerValue("presence/P/asha", 2);
    wait(1);
    userPrefs().IsGameRunning = false;
    setServerValue("presence/P/asha", 1);
    wait(1);
    EXPECT_FALSE(card(ben));
    challenge(cleo, ben);
    wait(2);
    EXPECT_TRUE(card(ben));
}

TEST_F(ChallengesTest, NewSocialFriendIsNotTreatedAsAStranger) {
    auto asha = atHome(signedInPlayer(Asha));
    for (auto* id : {Ravi, "7000003"}) {
        auto newcomer = player();
        SCOPED_TRACE(id);
        setServerValue("buddy/B/" + newcomer.uid, {{"somebody", 1}});
        wait(15);
        {
            Game::In in(newcomer.game);
            EXPECT_TRUE(logIn(id).last());
        }
        wait(16);
        challenge(newcomer, asha);
        wait(1);
        answer(asha, &BuddyRequestPopup::Decline);
    }
}

TEST_F(ChallengesTest, ChallengePausesAMatchAgainstTheComputer) {
    auto ben = player();
    setServerValue("buddy/B/" + ben.uid, {{"asha", 1}});
    setServerValue("default/E/asha", {{"n", "Asha"}, {"a", "3"}});
    wait(15);
    Game::In in(ben.game);
    sceneManager().startMatch({.GameType = GameTypeEnum::COMPUTER});
    until([] { return find<GameManager>() && !find<GameManager>()->timer.isTimerPaused; });
    setServerValue("presence/P/asha", 1);
    wait(1);
    answer(ben, &BuddyRequestPopup::Accept);
    double left = find<GameManager>()->timer.timeLeftToPlay;
    press(ben, {"CarromBWBtn"});
    wait(40);
    ASSERT_TRUE(findScreen<SelectBid>());

    EXPECT_FALSE(requireFee(onlineStats().totalCoins + 1));
    wait(1);
    auto& card = openScreen<ShopCard>();
    auto before = card.balance.text();
    SignInWorld::press(card.shopItem[0].shopItemButton, 0.5);
    SignInWorld::press(openScreen<TestStorePage>().buyBtn, 1.5);
    EXPECT_NE(card.balance.text(), before) << "the card shows the new coins";
    wait(1.5);
    EXPECT_FALSE(findScreen<ShopCard>());
    EXPECT_NEAR(find<GameManager>()->timer.timeLeftToPlay, left, 0.3);
    press(ben, {"SelectBid.closeBtn"});
    wait(5);
    EXPECT_LT(find<GameManager>()->timer.timeLeftToPlay, left - 4);
}

} // namespace
