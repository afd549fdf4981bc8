#include "backend/cloud/Cloud.h"
#include "backend/cloud/Snapshot.h"
#include "backend/hub/AccountSession.h"
#include "backend/hub/HubPrefs.h"
#include "backend/hub/OwnPresence.h"
#include "backend/hub/SignInState.h"
#include "backend/hub/StatsSync.h"
#include "match/computer/ComputerPrefs.h"
#include "platform/PreferenceStore.h"
#include "records/AuthUser.h"
#include "records/ChallengeStats_Node.h"
#include "records/GameTypes.h"
#include "records/MultiplayerStats_Node.h"
#include "records/SoloStats_Node.h"
#include "server/World.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/session/PlayerIdentity.h"
#include "shared/session/PlayerStats.h"
#include "wire/Protocol.h"

namespace {

using Route = SignInState::NextStep;
using SignIn = World;

TEST(SignInRoute, FollowsFromItsFourSources) {
    const std::optional<CloudUser> nobody, guest = CloudUser{"u"}, linked = CloudUser{"u", {{"1", "77"}}};
    auto record = [](const char* p, const char* ap) { return AuthUser{.provider = p, .allProvider = ap}; };
    const std::pair<SignInState, Route> cases[] = {
        {{nobody, {}}, Route::Login},
        {{nobody, record("0", "0")}, Route::Login},
        {{nobody, {}, true}, Route::SocialSignIn},
        {{guest, record("0", "0")}, Route::Resume},
        {{guest, record("0", "0"), false, true}, Route::Resume},
        {{guest, record("0", "0"), true}, Route::SocialSignIn},
        {{guest, {}}, Route::CompleteGuest},
        {{guest, {}, true}, Route::SocialSignIn},
        {{linked, {}}, Route::Login},
        {{linked, record("1", "0,1"), true}, Route::ResumeSocial},
        {{linked, record("1", "1")}, Route::DropSocial},
        {{linked, record("2", "2"), false, true}, Route::CheckApple},
        {{linked, record("2", "2")}, Route::Resume},
        {{linked, record("1", "1,2"), true, true}, Route::CheckApple},
        {{linked, record("2", "2,1")}, Route::DropSocial},
    };
    for (int row = 0; auto& [state, route] : cases) EXPECT_EQ(state.nextStep(), route) << "row " << row++;
}

TEST_F(SignIn, NewDeviceGetsAGuestAccountAndKeepsIt) {
    auto& game = guest(true);
    auto uid = game.uid();
    {
        Game::In in(game);
        ASSERT_TRUE(hub().isUserGuestLoggedIn());
        EXPECT_EQ(serverValue("default/E/" + uid + "/n"), PlayerIdentity::MyName());
        EXPECT_EQ(onlineStats().totalCoins, 25000);
        EXPECT_EQ(onlineStats().totalGems, 50);
        EXPECT_EQ(serverValue("presence/P/" + uid), 1);
    }
    auto secret = game.app->preferences().getText("secret@world");
    ASSERT_EQ(secret.size(), 64u);
    for (auto& [key, row] : shelf->rows) EXPECT_EQ((key + row.text).find(secret), std::string::npos) << key;

    restart(game);
    EXPECT_EQ(game.uid(), uid) << "known before the game is connected";
    wait(0.5);
    EXPECT_EQ(serverValue("presence/P/" + uid), 0) << "the earlier run has ended its session";
    EXPECT_EQ(signIn(game).uid(), uid);
    EXPECT_EQ(serverValue("presence/P/" + uid), 1);
    EXPECT_NE(guest().uid(), uid);
    EXPECT_THAT(serverLog, testing::IsEmpty());
}

TEST_F(SignIn, FirstAccountGetsTheOfflineProgress) {
    auto& game = device();
    Game::In in(game);
    game.connector().isOffline = true;
    soloStats() = {.total_Pot = 40, .playedCount = 7, .total_win = 3, .total_PowerAim = -1};
    campaignStats() = {.level = 2, .starCollected = 5, .starList = {3, 2}};
    StorePlayerStats();
    Prefs::AITier = AITier::HARD;
    signIn(game);
    EXPECT_EQ(game.uid(), "");

    game.connector().isOffline = false;
    wait(1);
    ASSERT_TRUE(hub().isUserLoggedIn());
    EXPECT_EQ(soloStats().playedCount, 7);
    auto solo = readRecord<SoloStats_Node>(serverValue("default/Y/" + game.uid() + "/s"));
    EXPECT_EQ(recordText(solo.value()), R"({"t":40,"p":7,"w":3,"s":0})");
    EXPECT_EQ(serverValue("default/Y/" + game.uid() + "/c/m").dump(), "[3,2]");
    EXPECT_EQ(Prefs::AITier.get(), AITier::HARD);
}

TEST_F(SignIn, GuestWithoutARecordGetsItAtTheNextStart) {
    auto& game = device(true);
    {
        Game::In in(game);
        cloud().auth.signInAnonymously({});
        wait(1);
        EXPECT_FALSE(hub().isUserLoggedIn());
    }
    auto uid = game.uid();
    restart(game);
    Game::In in(signIn(game));
    EXPECT_TRUE(hub().isUserGuestLoggedIn());
    EXPECT_EQ(game.uid(), uid);
}

TEST_F(SignIn, OfflineSignOutSurvivesARestart) {
    auto& game = guest(true);
    auto uid = game.uid();
    {
        Game::In in(game);
        game.connector().isOffline = true;
        accountSession().signOutUser();
        EXPECT_EQ(game.uid(), "");
        EXPECT_EQ(onlineStats().totalPlayed, -1);
    }
    restart(game);
    wait(1);
    EXPECT_EQ(game.uid(), "");
    EXPECT_EQ(serverValue("presence/P/" + uid), 0);
    Game::In in(game);
    Replies<Snapshot> read;
    (cloud().database("default") / "Y" / uid).get(read);
    wait(1);
    EXPECT_FALSE(read.last().ok());
}

TEST_F(SignIn, NewAccountGetsTheProgressOfALostAccount) {
    auto& game = guest();
    Game::In in(game);
    auto before = game.uid();
    soloStats().playedCount = 9;
    statsSync().updateSoloModeStats();
    wait(1);
    server = makeServer(std::make_unique<MemoryStorage>());
    wait(3);
    EXPECT_TRUE(hub().isUserGuestLoggedIn());
    EXPECT_NE(game.uid(), before);
    EXPECT_EQ(serverValue("default/Y/" + game.uid() + "/s/p"), 9);
}

TEST_F(SignIn, EachServerHasItsOwnSecretAndRecords) {
    auto& game = guest(true);
    auto first = game.uid();
    setServerValue("default/Y/" + first + "/m/c", 777);
    wait(1);
    auto home = std::exchange(server, makeServer(std::make_unique<MemoryStorage>()));
    address = "elsewhere";
    restart(game);
    {
        Game::In in(signIn(game));
        EXPECT_NE(game.uid(), first);
        EXPECT_EQ(onlineStats().totalCoins, 25000);
        EXPECT_NE(app().preferences().getText("secret@world"),
                  app().preferences().getText("secret@elsewhere"));
    }
    server.reset();
    address = "world";
    restart(game);
    Game::In in(signIn(game));
    EXPECT_EQ(game.uid(), first);
    EXPECT_TRUE(hub().isUserGuestLoggedIn());
    EXPECT_EQ(onlineStats().totalCoins, 777);
}

TEST_F(SignIn, PresenceOutlastsAShortCutAndComesBackAfterALongOne) {
    auto& game = guest();
    Game::In in(game);
    auto presence = [&] { return serverValue("presence/P/" + game.uid()); };
    ownPresence().Current_Presence(2);
    wait(200);
    EXPECT_EQ(presence(), 2) << "a connected session never ends";
    game.connector().isOffline = true;
    wait(25);
    EXPECT_EQ(presence(), 2);
    wait(10);
    EXPECT_EQ(presence(), 0);
    game.connector().isOffline = false;
    wait(1);
    EXPECT_EQ(presence(), 2);

    // The connection is lost, and the server is killed before it notices. The next server must end the
    // session.
    game.connector().isOffline = true;
    server = makeServer(std::make_unique<MemoryStorage>(shelf));
    wait(61);
    EXPECT_EQ(presence(), 0);
}

} // namespace
