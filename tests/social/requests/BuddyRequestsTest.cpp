#include "backend/cloud/Cloud.h"
#include "records/BuddyRequest.h"
#include "server/account/Accounts.h"
#include "shared/services/PlayerCards.h"
#include "social/SocialWorld.h"
#include "time/Spans.h"

namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

constexpr auto AreFriends = "You_and_X_are_friends_now_FirebaseHelper",
               HasAccepted = "X_has_accepted_your_friend_request_FirebaseHelper",
               IsFull = "purchase_buddy_limit_reached", IsHisFull = "X_has_no_place_for_another_buddy";

struct BuddyRequestsTest : SocialWorld {
    Replies<bool> ask(const Player& asker, const std::string& uid) {
        Game::In in(asker.game);
        Replies<bool> sent;
        find<BuddyRequests>()->Send_Buddy_Request(uid, "Somebody", "1", sent);
        wait(1);
        return sent;
    }
    static bool isAsked(const Player& asker, const std::string& uid) {
        Game::In in(asker.game);
        return find<BuddyRequests>()->isRequestPending(uid);
    }
    bool areBuddies(const Player& one, const Player& other) {
        bool there = !serverValue("buddy/B/" + one.uid + "/" + other.uid).is_null();
        EXPECT_EQ(there, !serverValue("buddy/B/" + other.uid + "/" + one.uid).is_null())
            << "the lists of both players must agree";
        return there;
    }
    void fill(const Player& player, int places) {
        setServerValue("default/Y/" + player.uid + "/P/sf/fb", places);
        for (int n = 0; n < places; ++n)
            setServerValue("buddy/B/" + player.uid + "/old" + std::to_string(n), 1);
        wait(0.5);
    }
    size_t waitingFor(const Player& player) { return serverValue("buddy/N/" + player.uid).size(); }
};

TEST_F(BuddyRequestsTest, RequestAppearsAsACardAndIsAccepted) {
    auto asha = player(), ben = player();
    EXPECT_TRUE(ask(asha, ben.uid).last());
    EXPECT_TRUE(isAsked(asha, ben.uid));
    ASSERT_TRUE(card(ben));
    EXPECT_EQ(card(ben)->Name.text(), serverValue("default/E/" + asha.uid + "/n").get<std::string>())
        << "the card shows the name from the server";
    answer(ben, &BuddyRequestPopup::Accept);
    EXPECT_TRUE(areBuddies(asha, ben));
    EXPECT_FALSE(card(ben));
    EXPECT_EQ(waitingFor(asha) + waitingFor(ben), 0u);
    EXPECT_THAT(ben.told, ElementsAre(AreFriends));
    EXPECT_THAT(asha.told, ElementsAre(HasAccepted));
}

TEST_F(BuddyRequestsTest, RejectedPlayerIsNotNotifiedAndCannotRepeat) {
    auto asha = player(), ben = player();
    ask(asha, ben.uid);
    answer(ben, &BuddyRequestPopup::Decline);
    EXPECT_FALSE(areBuddies(asha, ben));
    EXPECT_EQ(waitingFor(ben), 0u);
    EXPECT_THAT(asha.told, IsEmpty());
    EXPECT_TRUE(isAsked(asha, ben.uid)) << "the request still looks open to the sender";
    EXPECT_TRUE(ask(asha, ben.uid).last());
    EXPECT_EQ(waitingFor(ben), 0u);

    // A week after Ben has declined, Asha can send another request. When Ben also sends one to Asha, they
    // become friends.
    utc += 8 * Span::Day;
    wait(1);
    ask(asha, ben.uid);
    EXPECT_EQ(waitingFor(ben), 1u);
    ask(ben, asha.uid);
    EXPECT_TRUE(areBuddies(asha, ben));
}

TEST_F(BuddyRequestsTest, CardStaysUntilTheRequestIsAnswered) {
    auto asha = player(), ben = player(), friendOfBen = player();
    ask(asha, ben.uid);
    wait(60);
    ASSERT_TRUE(card(ben));
    friendOfBen.game.app.reset();
    setServerValue("buddy/B/" + ben.uid + "/" + friendOfBen.uid, 1);
    wait(15);
    // For a few seconds, the card tells Ben that a friend has come online. Then it shows the friend request
    // again.
    setServerValue("presence/P/" + friendOfBen.uid, 1);
    auto what = [&] { return card(ben) ? std::optional(card(ben)->notification.kind) : std::nullopt; };
    EXPECT_LT(until([&] { return what() == FriendNotification::Kind::OnlineStatus; }), 3);
    EXPECT_LT(until([&] { return what() == FriendNotification::Kind::BuddyRequest; }), 8);

    Game::In in(ben.game);
    app().back();
    wait(1);
    EXPECT_TRUE(card(ben));
    Replies<bool> done;
    find<BuddyRequests>()->Buddy_Request_Accept_Reject(asha.uid, true, done);
    wait(1);
    EXPECT_TRUE(done.last());
    EXPECT_TRUE(areBuddies(asha, ben));
    EXPECT_FALSE(card(ben));
}

TEST_F(BuddyRequestsTest, RequestBelongsToTheReceivingAccount) {
    auto asha = player(), ben = player();
    ask(asha, ben.uid);
    ASSERT_TRUE(card(ben));
    {
        Game::In in(ben.game);
        accountSession().signOutUser();
        accountSession().playAsGuest({});
    }
    wait(2);
    ASSERT_NE(ben.game.uid(), ben.uid);
    EXPECT_FALSE(card(ben));
}

TEST_F(BuddyRequestsTest, MutualRequestsNeedNoAnswer) {
    auto asha = player(), ben = player();
    for (auto [asker, asked] : {std::pair(&asha, &ben), std::pair(&ben, &asha)}) {
        Game::In in(asker->game);
        find<BuddyRequests>()->Send_Buddy_Request(asked->uid, "Somebody", "1", {});
    }
    wait(2);
    EXPECT_TRUE(areBuddies(asha, ben));
    EXPECT_FALSE(card(asha));
    EXPECT_FALSE(card(ben));
    EXPECT_EQ(waitingFor(asha) + waitingFor(ben), 0u);
}

TEST_F(BuddyRequestsTest, ShortDisconnectionLosesNeitherRequestNorAnswer) {
    auto asha = player(), ben = player();
    auto cut = [&](const Player& player) {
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
    cut(asha);
    ASSERT_TRUE(card(ben));
    {
        Game::In in(ben.game);
        EXPECT_TRUE(card(ben)->Accept.press());
    }
    cut(ben);
    EXPECT_TRUE(areBuddies(asha, ben));
    EXPECT_THAT(ben.told, ElementsAre(AreFriends));

    // Without a connection, the answer to a friend request fails with a message, and the request stays open.
    auto cleo = player();
    ask(cleo, asha.uid);
    asha.game.connector().isOffline = true;
    wait(1);
    asha.told.clear();
    answer(asha, &BuddyRequestPopup::Accept);
    EXPECT_THAT(asha.told, ElementsAre("check_your_internet_and_try_again"));
    EXPECT_EQ(waitingFor(asha), 1u);
}

TEST_F(BuddyRequestsTest, FullListRejectsRequestsWithAMessage) {
    auto asha = player(), ben = player(), cleo = player();
    fill(asha, 3);
    EXPECT_FALSE(ask(asha, ben.uid).last());
    EXPECT_THAT(asha.told, Contains(IsFull));
    EXPECT_EQ(waitingFor(ben), 0u);

    // A request can't be accepted if the sender's friends list is full, or if the receiver's list is full.
    ask(cleo, ben.uid);
    fill(cleo, 3);
    answer(ben, &BuddyRequestPopup::Accept);
    EXPECT_THAT(ben.told, ElementsAre(IsHisFull));
    EXPECT_EQ(waitingFor(ben), 1u) << "the request stays open until there is a free place";
    fill(ben, 3);
    Game::In in(ben.game);
    Replies<bool> done;
    find<BuddyRequests>()->Buddy_Request_Accept_Reject(cleo.uid, true, done);
    wait(1);
    EXPECT_FALSE(done.last());
    EXPECT_THAT(ben.told, Contains(IsFull));
    EXPECT_FALSE(areBuddies(cleo, ben));
}

TEST_F(BuddyRequestsTest, RequestIsListedAtTheNextStart) {
    auto asha = player(), ben = player(true);
    ben.game.app.reset();
    EXPECT_TRUE(ask(asha, ben.uid).last());
    restart(ben.game);
    signIn(ben.game);
    auto back = atHome(ben.game);
    EXPECT_FALSE(card(back)) << "the request is on the friends' page";
    Game::In in(ben.game);
    find<BuddyRequests>()->Buddy_Request_Accept_Reject(asha.uid, true, {});
    wait(1);
    EXPECT_TRUE(areBuddies(asha, back));
}

TEST_F(BuddyRequestsTest, RequestsOfStrangersAreLimited) {
    auto ben = player(), asha = player();
    {
        Game::In in(ben.game);
        block(asha.uid, true);
    }
    ask(asha, ben.uid);
    EXPECT_FALSE(card(ben));

    int cards = 0;
    for (int n = 0; n < 5; ++n) {
        auto& script = guest();
        Game::In in(script);
        find<BuddyRequests>()->Send_Buddy_Request(ben.uid, "", "", {});
        wait(15);
        if (!card(ben)) continue;
        ++cards;
        answer(ben, &BuddyRequestPopup::Decline);
    }
    EXPECT_LE(cards, 1);

    setServerValue("default/Y/" + asha.uid + "/m/l", 7);
    for (int n = 0; n < 60; ++n)
        setServerValue("buddy/N/" + ben.uid + "/guest" + std::to_string(n),
                       recordJson(BuddyRequest{.type = "1"}));
    auto before = waitingFor(ben);
    auto& script = guest();
    Game::In in(script);
    find<BuddyRequests>()->Send_Buddy_Request(ben.uid, "", "", {});
    wait(1);
    EXPECT_EQ(waitingFor(ben), before);
    EXPECT_FALSE(serverValue("buddy/N/" + ben.uid + "/" + asha.uid).is_null())
        << "requests of experienced players are kept longest";
}

TEST_F(BuddyRequestsTest, ListsAreWrittenByTheServerAndReadByTheirOwner) {
    auto asha = player(), ben = player();
    Game::In in(asha.game);
    auto buddies = cloud().database("buddy");
    Replies<bool> written;
    Replies<Snapshot> read, called;
    (buddies / "B" / asha.uid / ben.uid).set(1, written);
    (buddies / "N" / ben.uid / asha.uid).set({{"t", "1"}}, written);
    (buddies / "N" / asha.uid / ben.uid).set({{"t", "1"}}, written);
    (buddies / "B" / ben.uid).get(read);
    (buddies / "N" / ben.uid).get(read);
    // The server must reject an answer if there is no friend request. It must also reject requests to
    // oneself, to unknown players and to automatic players.
    cloud().call("friendRequestAcceptedAndRejected", {{"sUid", ben.uid}, {"s", 1}}, called);
    server->change([&](Change& change) { Accounts::makeAutomatic(change, ben.uid); });
    for (auto& uid : {asha.uid, std::string("nobody"), std::string("../E"), ben.uid})
        cloud().call("addNotications", {{"rUid", uid}}, called);
    wait(1);
    EXPECT_THAT(*written.all, ElementsAre(false, false, false));
    for (auto* answers : {&read, &called})
        for (auto& one : *answers->all) EXPECT_FALSE(one.ok());
    EXPECT_EQ(called.count(), 5u);
    EXPECT_EQ(serverValue("buddy/B"), nullptr);
    EXPECT_EQ(waitingFor(ben), 0u);
}

} // namespace
