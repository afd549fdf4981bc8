#include "records/PurchaseableItems.h"
#include "shared/prefs/SocialPrefs.h"
#include "social/SocialWorld.h"
#include "social/lists/SocialLists.h"

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;
using enum FriendList;

namespace {

/// Fixture with players and their lists of friends, received requests and recently met players.
struct SocialListsTest : SocialWorld {
    using Names = std::vector<std::pair<std::string, std::string>>;
    static constexpr auto Received = "1", Sent = "2"; ///< types of friend requests, as the server stores them

    static SocialLists& listsOf(Game& game) { return *game.app->find<SocialLists>(); }
    /// Returns the user ids in one of the lists, in their order.
    static std::vector<std::string> uids(Game& game, FriendList which) {
        std::vector<std::string> all;
        for (auto& [uid, info] : listsOf(game).list(which)) all.push_back(uid);
        return all;
    }
    /// Returns the user ids and names in one of the lists.
    static Names names(Game& game, FriendList which) {
        Names all;
        for (auto& [uid, info] : listsOf(game).list(which)) all.emplace_back(uid, info.name);
        return all;
    }
    void setName(Game& game, const std::string& name) {
        setServerValue("default/E/" + game.uid() + "/n", name);
    }
    void addFriend(Game& game, const std::string& uid) {
        auto friendsSince = utc;
        setServerValue("buddy/B/" + game.uid() + "/" + uid, friendsSince);
    }
    /// Adds a friend request that the player has received from `other` or sent to them.
    void addRequest(Game& game, const std::string& other, const std::string& name, const char* type) {
        setServerValue("buddy/N/" + game.uid() + "/" + other, {{"n", name}, {"a", "3"}, {"t", type}});
    }
    void removeRequest(Game& game, const std::string& other) {
        setServerValue("buddy/N/" + game.uid() + "/" + other, nullptr);
    }
    /// Adds recent players, as after matches with them.
    void meet(Game& game, const std::vector<std::string>& uids) {
        Game::In in(game);
        for (auto& uid : uids) listsOf(game).Manage_RecentPlayer(uid, {.name = "name of " + uid});
    }
    void signInAsAnotherGuest(Game& game) {
        Game::In in(game);
        accountSession().signOutUser();
        accountSession().playAsGuest({});
        wait(2);
    }
    /// Signs in on a device that was used with another account.
    void switchAccount(Game& game, const std::string& socialId) {
        Game::In in(game);
        accountSession().signOutUser();
        wait(1);
        logIn(socialId, 4);
    }
};

// --- Presence of friends

// Phones often lose the connection for some seconds. Friends see a player as offline only after about 30
// seconds.
TEST_F(SocialListsTest, PresenceIgnoresShortDisconnections) {
    auto &asha = guest(), &ben = guest(StoresData);
    auto bensId = ben.uid();
    // The app listens to the presence of each friend, but the server limits the number of listeners.
    for (int number = 0; number < 99; ++number) addFriend(asha, "friend" + std::to_string(number));
    addFriend(asha, bensId);
    auto presence = [&] { return listsOf(asha).presenceOf(bensId); };
    EXPECT_LT(secondsUntil([&] { return presence() == AtHome; }), 1);

    auto seen = std::make_shared<std::set<int>>();
    listsOf(asha).onChange.connect(&listsOf(asha), [=](auto) { seen->insert(presence()); });
    ben.connector().isOffline = true;
    wait(5);
    ben.connector().isOffline = false;
    wait(35);
    EXPECT_EQ(presence(), AtHome);
    EXPECT_FALSE(seen->contains(Away)) << "not even for a moment";

    // After a long disconnection, the friend is shown as offline. After the reconnect, the friend is shown as
    // online again.
    ben.connector().isOffline = true;
    EXPECT_NEAR(secondsUntil([&] { return presence() == Away; }), 30, 15);
    ben.connector().isOffline = false;
    EXPECT_LT(secondsUntil([&] { return presence() == AtHome; }), 15);

    // The friend ends the game, and starts it again.
    ben.app.reset();
    EXPECT_LT(secondsUntil([&] { return presence() == Away; }), 1);
    restart(ben);
    {
        Game::In in(ben);
        accountSession().resumeSignIn();
    }
    waitUntil([&] { return presenceOnServer(bensId) == AtHome; });
    EXPECT_LT(secondsUntil([&] { return presence() == AtHome; }), 1);

    // The player who looks at the list loses the connection.
    asha.connector().isOffline = true;
    EXPECT_LT(secondsUntil([&] { return presence() == Away; }), 30) << "presence is unknown while offline";
    asha.connector().isOffline = false;
    EXPECT_LT(secondsUntil([&] { return presence() == AtHome; }), 15);
    for (auto& line : serverLog) EXPECT_EQ(line.find("listen refused"), line.npos) << line;
}

TEST_F(SocialListsTest, PresenceIsRightAfterRepeatedDisconnections) {
    auto& ben = guest();
    // The next disconnection begins a few frames after the reconnect, while the app publishes its presence.
    for (int frames = 1; frames < 8; ++frames) {
        SCOPED_TRACE(frames);
        for (double secondsOnline : {frames * Frame, 2.0}) {
            ben.connector().isOffline = true;
            wait(40); // until the server counts him as offline
            ben.connector().isOffline = false;
            wait(secondsOnline);
        }
        EXPECT_EQ(presenceOnServer(ben.uid()), AtHome);
    }
}

TEST_F(SocialListsTest, SignOutClearsPresenceAndFriends) {
    auto &asha = guest(), &ben = guest();
    auto bensFirstId = ben.uid();
    addFriend(asha, bensFirstId);
    addFriend(ben, asha.uid());
    meet(ben, {"carl"});
    wait(1);
    ASSERT_EQ(listsOf(asha).presenceOf(bensFirstId), AtHome);
    ASSERT_THAT(uids(ben, Buddies), ElementsAre(asha.uid()));

    signInAsAnotherGuest(ben);
    EXPECT_EQ(listsOf(asha).presenceOf(bensFirstId), Away);
    ASSERT_NE(ben.uid(), bensFirstId);
    for (auto which : {Buddies, Recent}) EXPECT_THAT(uids(ben, which), IsEmpty());
    auto recentPlayersOnServer = serverValue("buddy/R/" + ben.uid());
    EXPECT_EQ(recentPlayersOnServer, nullptr) << "the new account gets nothing from the old one";
}

TEST_F(SocialListsTest, PlayerIsOnlineUntilBothDevicesAreOffline) {
    auto &phone = signedInPlayer(Asha), &tablet = guest();
    switchAccount(tablet, Asha);
    auto uid = phone.uid();
    ASSERT_EQ(tablet.uid(), uid);
    {
        Game::In in(phone);
        ownPresence().Current_Presence(InAMatch);
    }
    phone.connector().isOffline = true;
    wait(40);
    EXPECT_EQ(presenceOnServer(uid), AtHome) << "as on the tablet";
    phone.connector().isOffline = false;
    wait(1);
    EXPECT_EQ(presenceOnServer(uid), InAMatch);
    phone.app.reset();
    wait(1);
    EXPECT_EQ(presenceOnServer(uid), AtHome);
    tablet.app.reset();
    wait(1);
    EXPECT_EQ(presenceOnServer(uid), Away);
}

TEST_F(SocialListsTest, HomeSetsThePresenceToNotInAMatch) {
    auto& asha = guest();
    Game::In in(asha);
    ownPresence().Current_Presence(InAMatch);
    sceneManager().GoToMainMenu();
    wait(1);
    EXPECT_EQ(presenceOnServer(asha.uid()), AtHome);
}

// --- Lists from the server

TEST_F(SocialListsTest, BuddiesAndRequestsAreStoredForOfflineStarts) {
    const std::string anyCharacters = "Ann, \"the\" {Queen}; 日本 نور";
    auto &asha = guest(StoresData), &ben = guest(), &carl = guest();
    setName(ben, anyCharacters);
    setName(carl, "Carl");
    addFriend(asha, ben.uid());
    addRequest(asha, carl.uid(), "Carl", Received);
    addRequest(asha, "dora", "Dora", Sent);
    wait(1);
    EXPECT_THAT(names(asha, Buddies), ElementsAre(Pair(ben.uid(), anyCharacters)));
    EXPECT_THAT(names(asha, Requests), ElementsAre(Pair(carl.uid(), "Carl"))) << "only received requests";

    // Asha accepts the request on another device.
    addFriend(asha, carl.uid());
    removeRequest(asha, carl.uid());
    wait(1);
    auto bothFriends = ElementsAre(Pair(ben.uid(), anyCharacters), Pair(carl.uid(), "Carl"));
    EXPECT_THAT(names(asha, Buddies), bothFriends);
    EXPECT_THAT(uids(asha, Requests), IsEmpty());
    wait(4); // the app reports several changes together
    auto friendCountInProfile = serverValue("default/Y/" + asha.uid() + "/P/sf/bc");
    EXPECT_EQ(friendCountInProfile, 2);

    restart(asha);
    asha.connector().isOffline = true;
    signIn(asha);
    EXPECT_THAT(names(asha, Buddies), bothFriends);
}

TEST_F(SocialListsTest, NewBuddyShowsCurrentCoins) {
    auto &asha = guest(), &ben = guest();
    auto shownCoins = [&](FriendList which) { return listsOf(asha).infoOf(which, ben.uid())->coins; };
    setCoinsOnServer(ben.uid(), 700);
    meet(asha, {ben.uid()});
    wait(1);
    {
        Game::In in(asha);
        listsOf(asha).refreshPlayer(ben.uid());
    }
    wait(1);
    ASSERT_EQ(shownCoins(Recent), "700");

    // Ben's coins change before Asha accepts his friend request.
    setCoinsOnServer(ben.uid(), 900);
    addRequest(asha, ben.uid(), "Ben", Received);
    wait(1);
    addFriend(asha, ben.uid());
    removeRequest(asha, ben.uid());
    wait(1);
    EXPECT_EQ(shownCoins(Buddies), "900");
}

// --- Recent players

// The list begins with the player whose last match is the longest ago. The account's record has the limit.
// Until it is loaded, nobody is removed, because the player may have bought more places.
TEST_F(SocialListsTest, OldestRecentPlayersAreRemovedOnceTheLimitIsKnown) {
    auto& asha = guest(StoresData);
    {
        Game::In in(asha);
        SocialClass::CanAdd_Recent_Count = 0; // the account's limit isn't loaded yet
        SocialClass::Max_Recent_Count = 2;    // the default limit, which must not apply
    }
    meet(asha, {"a", "b", "c", "d", "a", "e"});
    EXPECT_THAT(uids(asha, Recent), ElementsAre("b", "c", "d", "a", "e"))
        << "the latest match with player a counts";

    setServerValue("default/Y/" + asha.uid() + "/P/sf",
                   recordJson(SocialBuddies{.freeBuddies = 10, .freeRecentPlayers = 4}));
    wait(0.5);
    EXPECT_THAT(uids(asha, Recent), ElementsAre("c", "d", "a", "e")) << "four places";
    meet(asha, {"f"});
    EXPECT_THAT(uids(asha, Recent), ElementsAre("d", "a", "e", "f"));
}

TEST_F(SocialListsTest, NewDeviceLoadsTheRecentPlayersOfItsAccount) {
    auto& phone = signedInPlayer(Asha);
    meet(phone, {"a", "b"});
    wait(1);
    auto& tablet = signedInPlayer(Ravi); // the account on this device has met other players
    meet(tablet, {"c"});
    wait(1);
    switchAccount(tablet, Asha);
    ASSERT_EQ(tablet.uid(), phone.uid());
    EXPECT_THAT(names(tablet, Recent), ElementsAre(Pair("a", "name of a"), Pair("b", "name of b")));
}

// --- Friends in the social network

TEST_F(SocialListsTest, SocialFriendsAreListedUntilTheSignOut) {
    auto& ravi = signedInPlayer(Ravi);
    setName(ravi, "Ravi the Great");
    auto& asha = signedInPlayer(Asha);
    wait(2);
    EXPECT_THAT(uids(asha, Social), ElementsAre(ravi.uid()))
        << "the other friends have no account in the game";
    EXPECT_EQ(listsOf(asha).friendsOnline(), 1) << "Ravi's game is still open";
    Game::In in(asha);
    listsOf(asha).refreshPlayer(ravi.uid());
    wait(1);
    EXPECT_THAT(names(asha, Social), ElementsAre(Pair(ravi.uid(), "Ravi the Great")));
    facebook().logout();
    wait(1);
    EXPECT_THAT(uids(asha, Social), IsEmpty());
}

} // namespace
