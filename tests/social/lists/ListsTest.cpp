#include "backend/hub/OwnPresence.h"
#include "backend/login/SignInWorld.h"
#include "rules/ConstantsMp.h"
#include "shared/prefs/SocialPrefs.h"
#include "shell/SceneManager.h"
#include "social/lists/SocialLists.h"

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;
using enum FriendList;

namespace {

constexpr const char* Anybody = "Ann, \"the\" {Queen}; 日本 نور";

struct SocialListsTest : SignInWorld {
    static SocialLists& of(Game& game) { return *game.app->find<SocialLists>(); }
    static std::vector<std::string> ids(Game& game, FriendList which) {
        std::vector<std::string> all;
        for (auto& [uid, info] : of(game).list(which)) all.push_back(uid);
        return all;
    }
    static std::vector<std::pair<std::string, std::string>> names(Game& game, FriendList which) {
        std::vector<std::pair<std::string, std::string>> all;
        for (auto& [uid, info] : of(game).list(which)) all.emplace_back(uid, info.name);
        return all;
    }
    void name(Game& game, const std::string& name) { setServerValue("default/E/" + game.uid() + "/n", name); }
    void meet(Game& game, const std::vector<std::string>& players) {
        Game::In in(game);
        for (auto& uid : players) of(game).Manage_RecentPlayer(uid, {.name = "name of " + uid});
    }
    void allow(Game& game, int recent) {
        setServerValue("default/Y/" + game.uid() + "/P/sf",
                       {{"bb", 0}, {"br", 0}, {"fb", 10}, {"fr", recent}});
        wait(0.5);
    }
    /// Runs frames until `isSo` returns true. Returns the seconds until then, or 60 after a timeout.
    double until(const std::function<bool()>& isSo) {
        double passed = 0;
        for (; !isSo() && passed < 60; passed += Frame) frame();
        return passed;
    }
};

// --- Presence of friends

TEST_F(SocialListsTest, PresenceIgnoresShortDisconnections) {
    auto &asha = guest(), &ben = guest(true);
    auto bensId = ben.uid();
    Json buddies;
    for (int i = 0; i < 99; ++i) buddies["friend" + std::to_string(i)] = 1;
    buddies[bensId] = 1;
    setServerValue("buddy/B/" + asha.uid(), buddies);
    auto presence = [&] { return of(asha).presenceOf(bensId); };
    EXPECT_LT(until([&] { return presence() == 1; }), 1);

    auto seen = std::make_shared<std::set<int>>();
    of(asha).onChange.connect(&of(asha), [=](auto) { seen->insert(presence()); });
    ben.connector().isOffline = true;
    wait(5);
    ben.connector().isOffline = false;
    wait(35);
    EXPECT_EQ(presence(), 1);
    EXPECT_FALSE(seen->contains(0));

    // After a long disconnection, the friend is shown as offline. After the reconnect, the friend is shown as
    // online again.
    ben.connector().isOffline = true;
    EXPECT_NEAR(until([&] { return presence() == 0; }), 30, 15);
    ben.connector().isOffline = false;
    EXPECT_LT(until([&] { return presence() == 1; }), 15);

    ben.app.reset();
    EXPECT_LT(until([&] { return presence() == 0; }), 1);
    restart(ben);
    {
        Game::In in(ben);
        accountSession().resumeSignIn();
    }
    until([&] { return serverValue("presence/P/" + bensId) == 1; });
    EXPECT_LT(until([&] { return presence() == 1; }), 1);
    asha.connector().isOffline = true;
    EXPECT_LT(until([&] { return presence() == 0; }), 30) << "presence is unknown while offline";
    asha.connector().isOffline = false;
    EXPECT_LT(until([&] { return presence() == 1; }), 15);
    for (auto& line : serverLog) EXPECT_EQ(line.find("listen refused"), line.npos) << line;
}

TEST_F(SocialListsTest, PresenceIsRightAfterRepeatedDisconnections) {
    auto& ben = guest();
    for (int frames = 1; frames < 8; ++frames) {
        SCOPED_TRACE(frames);
        for (double seconds : {frames * Frame, 2.0}) {
            ben.connector().isOffline = true;
            wait(40);
            ben.connector().isOffline = false;
            wait(seconds);
        }
        EXPECT_EQ(serverValue("presence/P/" + ben.uid()), 1);
    }
}

TEST_F(SocialListsTest, SignOutClearsPresenceAndFriends) {
    auto &asha = guest(), &ben = guest();
    auto before = ben.uid();
    setServerValue("buddy/B/" + asha.uid(), {{before, 1}});
    setServerValue("buddy/B/" + before, {{asha.uid(), 1}});
    meet(ben, {"carl"});
    wait(1);
    ASSERT_EQ(of(asha).presenceOf(before), 1);
    ASSERT_THAT(ids(ben, Buddies), ElementsAre(asha.uid()));
    {
        Game::In in(ben);
        accountSession().signOutUser();
        accountSession().playAsGuest({});
    }
    wait(2);
    EXPECT_EQ(of(asha).presenceOf(before), 0);
    ASSERT_NE(ben.uid(), before);
    for (auto which : {Buddies, Recent}) EXPECT_THAT(ids(ben, which), IsEmpty());
    EXPECT_EQ(serverValue("buddy/R/" + ben.uid()), nullptr);
}

TEST_F(SocialListsTest, PlayerIsOnlineUntilBothDevicesAreOffline) {
    auto &phone = signedInPlayer(Asha), &tablet = guest();
    {
        Game::In in(tablet);
        accountSession().signOutUser();
        wait(1);
        logIn(Asha, 4);
    }
    auto uid = phone.uid();
    ASSERT_EQ(tablet.uid(), uid);
    {
        Game::In in(phone);
        ownPresence().Current_Presence(ConstantsMp::PRESENCE_IN_A_MATCH);
    }
    phone.connector().isOffline = true;
    wait(40);
    EXPECT_EQ(serverValue("presence/P/" + uid), ConstantsMp::PRESENCE_AT_HOME);
    phone.connector().isOffline = false;
    wait(1);
    EXPECT_EQ(serverValue("presence/P/" + uid), ConstantsMp::PRESENCE_IN_A_MATCH);
    phone.app.reset();
    wait(1);
    EXPECT_EQ(serverValue("presence/P/" + uid), 1);
    tablet.app.reset();
    wait(1);
    EXPECT_EQ(serverValue("presence/P/" + uid), 0);
}

TEST_F(SocialListsTest, HomeSetsThePresenceToNotInAMatch) {
    auto& asha = guest();
    Game::In in(asha);
    ownPresence().Current_Presence(ConstantsMp::PRESENCE_IN_A_MATCH);
    sceneManager().GoToMainMenu();
    wait(1);
    EXPECT_EQ(serverValue("presence/P/" + asha.uid()), ConstantsMp::PRESENCE_AT_HOME);
}

// --- Lists from the server

TEST_F(SocialListsTest, BuddiesAndRequestsAreStoredForOfflineStarts) {
    auto &asha = guest(true), &ben = guest(), &carl = guest();
    name(ben, Anybody);
    name(carl, "Carl");
    setServerValue("buddy/B/" + asha.uid(), {{ben.uid(), 1}});
    setServerValue("buddy/N/" + asha.uid(), {{carl.uid(), {{"n", "Carl"}, {"a", "3"}, {"t", "1"}}},
                                             {"asked by herself", {{"n", "Dora"}, {"a", "4"}, {"t", "2"}}}});
    wait(1);
    EXPECT_THAT(names(asha, Buddies), ElementsAre(Pair(ben.uid(), Anybody)));
    EXPECT_THAT(names(asha, Requests), ElementsAre(Pair(carl.uid(), "Carl")));

    setServerValue("buddy/B/" + asha.uid() + "/" + carl.uid(),
                   2); // the player has accepted on another device
    setServerValue("buddy/N/" + asha.uid() + "/" + carl.uid(), nullptr);
    wait(1);
    auto buddies = ElementsAre(Pair(ben.uid(), Anybody), Pair(carl.uid(), "Carl"));
    EXPECT_THAT(names(asha, Buddies), buddies);
    EXPECT_THAT(ids(asha, Requests), IsEmpty());
    wait(4);
    EXPECT_EQ(serverValue("default/Y/" + asha.uid() + "/P/sf/bc"), 2);

    restart(asha);
    asha.connector().isOffline = true;
    signIn(asha);
    EXPECT_THAT(names(asha, Buddies), buddies);
}

TEST_F(SocialListsTest, NewBuddyShowsCurrentCoins) {
    auto &asha = guest(), &ben = guest();
    auto coins = "default/Y/" + ben.uid() + "/m/c";
    auto shown = [&](FriendList which) { return of(asha).infoOf(which, ben.uid())->coins; };
    setServerValue(coins, 700);
    meet(asha, {ben.uid()});
    wait(1);
    {
        Game::In in(asha);
        of(asha).refreshPlayer(ben.uid());
    }
    wait(1);
    ASSERT_EQ(shown(Recent), "700");
    setServerValue(coins, 900);
    setServerValue("buddy/N/" + asha.uid() + "/" + ben.uid(), {{"n", "Ben"}, {"a", "3"}, {"t", "1"}});
    wait(1);
    setServerValue("buddy/B/" + asha.uid() + "/" + ben.uid(), 1);
    setServerValue("buddy/N/" + asha.uid() + "/" + ben.uid(), nullptr);
    wait(1);
    EXPECT_EQ(shown(Buddies), "900");
}

// --- Recent players

TEST_F(SocialListsTest, OldestRecentPlayersAreRemovedOnceTheLimitIsKnown) {
    auto& asha = guest(true);
    {
        Game::In in(asha);
        SocialClass::CanAdd_Recent_Count = 0;
        SocialClass::Max_Recent_Count = 2;
    }
    meet(asha, {"a", "b", "c", "d", "a", "e"});
    EXPECT_THAT(ids(asha, Recent), ElementsAre("b", "c", "d", "a", "e"));
    allow(asha, 4);
    EXPECT_THAT(ids(asha, Recent), ElementsAre("c", "d", "a", "e"));
    meet(asha, {"f"});
    EXPECT_THAT(ids(asha, Recent), ElementsAre("d", "a", "e", "f"));
}

TEST_F(SocialListsTest, NewDeviceLoadsTheRecentPlayersOfItsAccount) {
    auto& phone = signedInPlayer(Asha);
    meet(phone, {"a", "b"});
    wait(1);
    auto& tablet = signedInPlayer(Ravi); // the account on this device has met other players
    meet(tablet, {"c"});
    wait(1);
    Game::In in(tablet);
    accountSession().signOutUser();
    wait(1);
    logIn(Asha, 4);
    ASSERT_EQ(tablet.uid(), phone.uid());
    EXPECT_THAT(names(tablet, Recent), ElementsAre(Pair("a", "name of a"), Pair("b", "name of b")));
}

// --- Friends in the social network

TEST_F(SocialListsTest, SocialFriendsAreListedUntilTheSignOut) {
    auto& ravi = signedInPlayer(Ravi);
    name(ravi, "Ravi the Great");
    auto& asha = signedInPlayer(Asha);
    wait(2);
    EXPECT_THAT(ids(asha, Social), ElementsAre(ravi.uid()))
        << "the other friends have no account in the game";
    EXPECT_EQ(of(asha).friendsOnline(), 1);
    Game::In in(asha);
    of(asha).refreshPlayer(ravi.uid());
    wait(1);
    EXPECT_THAT(names(asha, Social), ElementsAre(Pair(ravi.uid(), "Ravi the Great")));
    facebook().logout();
    wait(1);
    EXPECT_THAT(ids(asha, Social), IsEmpty());
}

} // namespace
