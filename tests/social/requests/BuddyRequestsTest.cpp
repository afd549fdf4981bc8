#include "backend/cloud/Cloud.h"
#include "server/account/Accounts.h"
#include "shared/services/PlayerCards.h"
#include "social/SocialWorld.h"
#include "time/Spans.h"

namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

// Text keys of messages to players.
constexpr auto AreFriends = "You_and_X_are_friends_now_FirebaseHelper",
               HasAccepted = "X_has_accepted_your_friend_request_FirebaseHelper",
               OwnListIsFull = "purchase_buddy_limit_reached",
               OtherListIsFull = "X_has_no_place_for_another_buddy";

/// A friend request in the receiver's record on the server.
const Json receivedRequest = {{"t", "1"}};

/// Fixture with players who send friend requests to each other.
struct BuddyRequestsTest : SocialWorld {
    /// Sends a friend request, and waits for the reply: whether it was sent.
    bool sendRequest(const Player& sender, const std::string& uid) {
        Game::In in(sender.game);
        Replies<bool> replies;
        find<BuddyRequests>()->Send_Buddy_Request(uid, "Somebody", "1", replies);
        wait(1);
        return replies.last();
    }
    /// Answers a request on the friends page. Returns whether the answer was accepted.
    bool acceptOnFriendsPage(const Player& receiver, const Player& sender) {
        Game::In in(receiver.game);
        Replies<bool> replies;
        find<BuddyRequests>()->Buddy_Request_Accept_Reject(sender.uid, /*accept=*/true, replies);
        wait(1);
        return replies.last();
    }
    static bool isRequestPending(const Player& sender, const Player& receiver) {
        Game::In in(sender.game);
        return find<BuddyRequests>()->isRequestPending(receiver.uid);
    }
    bool areFriends(const Player& one, const Player& other) {
        bool isInList = !serverValue("buddy/B/" + one.uid + "/" + other.uid).is_null();
        EXPECT_EQ(isInList, !serverValue("buddy/B/" + other.uid + "/" + one.uid).is_null())
            << "the lists of both players must agree";
        return isInList;
    }
    void fillFriendsList(const Player& player) {
        constexpr int Places = 3;
        setServerValue("default/Y/" + player.uid + "/P/sf/fb", Places);
        for (int number = 0; number < Places; ++number)
            setServerValue("buddy/B/" + player.uid + "/old" + std::to_string(number), 1);
        wait(0.5);
    }
    /// Returns the number of requests that the player has neither accepted nor declined.
    size_t openRequests(const Player& receiver) { return serverValue("buddy/N/" + receiver.uid).size(); }
};

TEST_F(BuddyRequestsTest, RequestAppearsAsACardAndIsAccepted) {
    auto asha = addPlayer(), ben = addPlayer();
    EXPECT_TRUE(sendRequest(asha, ben.uid));
    EXPECT_TRUE(isRequestPending(asha, ben));
    ASSERT_TRUE(findCard(ben));
    EXPECT_EQ(findCard(ben)->Name.text(), profileOnServer(asha.uid).name)
        << "the server adds the sender's name";

    acceptCard(ben);
    EXPECT_TRUE(areFriends(asha, ben));
    EXPECT_FALSE(findCard(ben));
    EXPECT_EQ(openRequests(asha) + openRequests(ben), 0u);
    EXPECT_THAT(ben.toasts, ElementsAre(AreFriends));
    EXPECT_THAT(asha.toasts, ElementsAre(HasAccepted));
}

TEST_F(BuddyRequestsTest, RejectedPlayerIsNotNotifiedAndCannotRepeat) {
    auto asha = addPlayer(), ben = addPlayer();
    sendRequest(asha, ben.uid);
    declineCard(ben);
    EXPECT_FALSE(areFriends(asha, ben));
    EXPECT_EQ(openRequests(ben), 0u);
    EXPECT_THAT(asha.toasts, IsEmpty());
    EXPECT_TRUE(isRequestPending(asha, ben)) << "the request still looks open to the sender";
    EXPECT_TRUE(sendRequest(asha, ben.uid)) << "the sender doesn't see that it is ignored";
    EXPECT_EQ(openRequests(ben), 0u);

    // A week after Ben has declined, Asha can send another request. When Ben also sends one to Asha, they
    // become friends.
    utc += 8 * Span::Day;
    wait(1);
    EXPECT_FALSE(isRequestPending(asha, ben)) << "otherwise no button would offer it";
    sendRequest(asha, ben.uid);
    EXPECT_EQ(openRequests(ben), 1u);
    sendRequest(ben, asha.uid);
    EXPECT_TRUE(areFriends(asha, ben));
}

TEST_F(BuddyRequestsTest, CardStaysUntilTheRequestIsAnswered) {
    using enum FriendNotification::Kind;
    auto asha = addPlayer(), ben = addPlayer(), friendOfBen = addPlayer();
    sendRequest(asha, ben.uid);
    wait(60);
    ASSERT_TRUE(findCard(ben));

    // For a few seconds, the card tells Ben that a friend has come online. Then it shows the friend request
    // again.
    friendOfBen.game.app.reset();
    setFriends(ben, {friendOfBen.uid});
    wait(15); // no card tells which friends are online when the list is loaded
    setPresence(friendOfBen.uid, AtHome);
    auto isCardOpen = [&](FriendNotification::Kind kind) {
        return findCard(ben) && findCard(ben)->notification.kind == kind;
    };
    EXPECT_LT(secondsUntil([&] { return isCardOpen(OnlineStatus); }), 2);
    EXPECT_LT(secondsUntil([&] { return isCardOpen(BuddyRequest); }), 8);

    {
        Game::In in(ben.game);
        app().back();
    }
    wait(1);
    EXPECT_TRUE(findCard(ben)) << "the back key doesn't close it";
    EXPECT_TRUE(acceptOnFriendsPage(ben, asha));
    EXPECT_TRUE(areFriends(asha, ben));
    EXPECT_FALSE(findCard(ben));
}

// Otherwise, another person who uses the device could answer it.
TEST_F(BuddyRequestsTest, RequestBelongsToTheReceivingAccount) {
    auto asha = addPlayer(), ben = addPlayer();
    sendRequest(asha, ben.uid);
    ASSERT_TRUE(findCard(ben));
    {
        Game::In in(ben.game);
        accountSession().signOutUser();
        accountSession().playAsGuest({});
    }
    wait(2);
    ASSERT_NE(ben.game.uid(), ben.uid) << "another account plays on Ben's device now";
    EXPECT_FALSE(findCard(ben));
}

// A request to a player who has also sent one means the same as accepting it.
TEST_F(BuddyRequestsTest, MutualRequestsNeedNoAnswer) {
    auto asha = addPlayer(), ben = addPlayer();
    for (auto [sender, receiver] : {std::pair(&asha, &ben), std::pair(&ben, &asha)}) {
        Game::In in(sender->game);
        find<BuddyRequests>()->Send_Buddy_Request(receiver->uid, "Somebody", "1", {});
    }
    wait(2);
    EXPECT_TRUE(areFriends(asha, ben));
    EXPECT_FALSE(findCard(asha));
    EXPECT_FALSE(findCard(ben));
    EXPECT_EQ(openRequests(asha) + openRequests(ben), 0u);
}

TEST_F(BuddyRequestsTest, ShortDisconnectionLosesNeitherRequestNorAnswer) {
    auto asha = addPlayer(), ben = addPlayer();
    // Cuts the connection right after the app has sent something.
    auto disconnectForSeconds = [&](const Player& player) {
        frame();
        player.game.connector().isOffline = true;
        wait(3);
        player.game.connector().isOffline = false;
        wait(3);
    };
    {
        Game::In in(asha.game);
        find<BuddyRequests>()->Send_Buddy_Request(ben.uid, "Ben", "1", {});
    }
    disconnectForSeconds(asha);
    ASSERT_TRUE(findCard(ben));
    {
        Game::In in(ben.game);
        EXPECT_TRUE(findCard(ben)->Accept.press());
    }
    disconnectForSeconds(ben);
    EXPECT_TRUE(areFriends(asha, ben));
    EXPECT_THAT(ben.toasts, ElementsAre(AreFriends));

    // Without a connection, the answer to a friend request fails with a message, and the request stays open.
    auto cleo = addPlayer();
    sendRequest(cleo, asha.uid);
    asha.game.connector().isOffline = true;
    wait(1);
    asha.toasts.clear();
    acceptCard(asha);
    EXPECT_THAT(asha.toasts, ElementsAre("check_your_internet_and_try_again"));
    EXPECT_EQ(openRequests(asha), 1u);
}

TEST_F(BuddyRequestsTest, FullListRejectsRequestsWithAMessage) {
    auto asha = addPlayer(), ben = addPlayer(), cleo = addPlayer();
    fillFriendsList(asha);
    EXPECT_FALSE(sendRequest(asha, ben.uid));
    EXPECT_THAT(asha.toasts, Contains(OwnListIsFull));
    EXPECT_EQ(openRequests(ben), 0u);

    // A request can't be accepted if the sender's friends list is full, or if the receiver's list is full.
    sendRequest(cleo, ben.uid);
    fillFriendsList(cleo);
    acceptCard(ben);
    EXPECT_THAT(ben.toasts, ElementsAre(OtherListIsFull));
    EXPECT_EQ(openRequests(ben), 1u) << "the request stays open until there is a free place";
    fillFriendsList(ben);
    EXPECT_FALSE(acceptOnFriendsPage(ben, cleo));
    EXPECT_THAT(ben.toasts, Contains(OwnListIsFull));
    EXPECT_FALSE(areFriends(cleo, ben));
}

TEST_F(BuddyRequestsTest, RequestIsListedAtTheNextStart) {
    auto asha = addPlayer(), ben = addPlayer(StoresData);
    ben.game.app.reset();
    EXPECT_TRUE(sendRequest(asha, ben.uid));
    restart(ben.game);
    signIn(ben.game);
    openHome(ben.game);
    EXPECT_FALSE(findCard(ben)) << "the request is on the friends' page";
    acceptOnFriendsPage(ben, asha);
    EXPECT_TRUE(areFriends(asha, ben));
}

TEST_F(BuddyRequestsTest, RequestsOfStrangersAreLimited) {
    auto ben = addPlayer(), asha = addPlayer();
    {
        Game::In in(ben.game);
        block(asha.uid, true);
    }
    sendRequest(asha, ben.uid);
    EXPECT_FALSE(findCard(ben)) << "requests of blocked players aren't shown";

    // A script creates guests, and each sends a request.
    auto sendRequestOfNewGuest = [&] {
        Game::In in(guest());
        find<BuddyRequests>()->Send_Buddy_Request(ben.uid, "", "", {});
    };
    int cards = 0;
    for (int guests = 0; guests < 5; ++guests) {
        sendRequestOfNewGuest();
        wait(15);
        if (!findCard(ben)) continue;
        ++cards;
        declineCard(ben);
    }
    EXPECT_LE(cards, 1) << "one card of a stranger in five minutes";

    // When the list of requests is full, the next one replaces that of the player with the lowest level.
    setLevelOnServer(asha.uid, 7);
    for (int number = 0; number < 60; ++number)
        setServerValue("buddy/N/" + ben.uid + "/guest" + std::to_string(number), receivedRequest);
    auto requestsBefore = openRequests(ben);
    sendRequestOfNewGuest();
    wait(1);
    EXPECT_EQ(openRequests(ben), requestsBefore) << "one was added, and one removed";
    EXPECT_FALSE(serverValue("buddy/N/" + ben.uid + "/" + asha.uid).is_null())
        << "requests of experienced players are kept longest";
}

// An app that was changed by its player tries to write its own lists, and to read those of another player.
TEST_F(BuddyRequestsTest, ListsAreWrittenByTheServerAndReadByTheirOwner) {
    auto asha = addPlayer(), ben = addPlayer();
    Game::In in(asha.game);
    auto friends = cloud().database("buddy") / "B", requests = cloud().database("buddy") / "N";
    Replies<bool> writes;
    Replies<Snapshot> reads, calls;
    (friends / asha.uid / ben.uid).set(1, writes);
    (requests / ben.uid / asha.uid).set(receivedRequest, writes);
    (requests / asha.uid / ben.uid).set(receivedRequest, writes);
    (friends / ben.uid).get(reads);
    (requests / ben.uid).get(reads);

    // The server must reject an answer if there is no friend request. It must also reject requests to
    // oneself, to unknown players and to automatic players.
    const int accepted = 1;
    cloud().call("friendRequestAcceptedAndRejected", {{"sUid", ben.uid}, {"s", accepted}}, calls);
    server->change([&](Change& change) { Accounts::makeAutomatic(change, ben.uid); });
    for (auto& receiver : {asha.uid, std::string("nobody"), std::string("../E"), ben.uid})
        cloud().call("addNotications", {{"rUid", receiver}}, calls);
    wait(1);
    EXPECT_THAT(*writes.all, ElementsAre(false, false, false));
    for (auto* answers : {&reads, &calls})
        for (auto& answer : *answers->all) EXPECT_FALSE(answer.ok());
    EXPECT_EQ(calls.count(), 5u);
    EXPECT_EQ(serverValue("buddy/B"), nullptr) << "nobody has got a friend";
    EXPECT_EQ(openRequests(ben), 0u);
}

} // namespace
