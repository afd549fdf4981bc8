#include "backend/cloud/Cloud.h"
#include "backend/cloud/Snapshot.h"
#include "backend/hub/AccountSession.h"
#include "backend/hub/HubPrefs.h"
#include "backend/hub/OwnPresence.h"
#include "backend/hub/SignInState.h"
#include "backend/login/SignInWorld.h"
#include "match/computer/ComputerPrefs.h"
#include "platform/PreferenceStore.h"
#include "platform/Scenes.h"
#include "records/AuthUser.h"
#include "records/ChallengeStats_Node.h"
#include "records/GameTypes.h"
#include "records/MultiplayerStats_Node.h"
#include "records/SoloStats_Node.h"
#include "records/UserStats_Node.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/session/PlayerIdentity.h"
#include "shared/session/PlayerStats.h"
#include "shell/SceneManager.h"
#include "wire/Protocol.h"

namespace {

using SignIn = SignInWorld;

// At a start, the app compares the account on the server (`user`), the record that the device has stored, and
// the device's logins at the social network and at Apple.
TEST(SignInRoute, FollowsFromItsFourSources) {
    using enum SignInState::NextStep;
    constexpr auto Guest = AuthUser::Guest, Social = AuthUser::SocialNetwork, Apple = AuthUser::Apple;
    const std::optional<CloudUser> nobody, guest = CloudUser{"uid"},
                                           linked = CloudUser{"uid", {{Social, "77"}}};
    // `allProviders` is a list of codes: 0 for a guest, 1 for the social network, 2 for Apple.
    auto record = [](const char* provider, const char* allProviders) {
        return AuthUser{.provider = provider, .allProvider = allProviders};
    };
    const std::pair<SignInState, SignInState::NextStep> cases[] = {
        // Without an account, only the social login can sign the player in.
        {{.user = nobody}, Login},
        {{.user = nobody, .record = record(Guest, "0")}, Login},
        {{.user = nobody, .hasSocialSession = true}, SocialSignIn},

        // A guest with a social login hasn't finished the sign-in with it. A guest without a record hasn't
        // finished the first start.
        {{.user = guest, .record = record(Guest, "0")}, Resume},
        {{.user = guest, .record = record(Guest, "0"), .hasAppleId = true}, Resume},
        {{.user = guest, .record = record(Guest, "0"), .hasSocialSession = true}, SocialSignIn},
        {{.user = guest}, CompleteGuest},
        {{.user = guest, .hasSocialSession = true}, SocialSignIn},

        // The logins of a linked account are checked, Apple's first. A lost social login is dropped.
        {{.user = linked}, Login}, // the sign-in loads the record again
        {{.user = linked, .record = record(Social, "0,1"), .hasSocialSession = true}, ResumeSocial},
        {{.user = linked, .record = record(Social, "1")}, DropSocial},
        {{.user = linked, .record = record(Apple, "2"), .hasAppleId = true}, CheckApple},
        {{.user = linked, .record = record(Apple, "2")}, Resume}, // can't be checked without the id at Apple
        {{.user = linked, .record = record(Social, "1,2"), .hasSocialSession = true, .hasAppleId = true},
         CheckApple},
        {{.user = linked, .record = record(Apple, "2,1")}, DropSocial},
    };
    for (int row = 0; auto& [state, step] : cases) EXPECT_EQ(state.nextStep(), step) << "row " << row++;
}

TEST_F(SignIn, NewDeviceGetsAGuestAccountAndKeepsIt) {
    auto& game = guest(StoresData);
    auto uid = game.uid();
    {
        Game::In in(game);
        ASSERT_TRUE(hub().isUserGuestLoggedIn());
        EXPECT_EQ(profileOnServer(uid).name, PlayerIdentity::MyName());
        EXPECT_EQ(onlineStats().totalCoins, StartCoins);
        EXPECT_EQ(onlineStats().totalGems, StartGems);
        EXPECT_EQ(presenceOnServer(uid), AtHome);
    }
    // The server must not store the secret with which the device signs in.
    auto secret = game.app->preferences().getText("secret@" + address);
    ASSERT_EQ(secret.size(), 64u) << "the device has a secret";
    for (auto& [key, row] : database->rows)
        EXPECT_EQ((key + row.text).find(secret), std::string::npos) << key;

    restart(game);
    EXPECT_EQ(game.uid(), uid) << "known before the game is connected";
    wait(0.5);
    EXPECT_EQ(presenceOnServer(uid), Away) << "the earlier run has ended its session";
    EXPECT_EQ(signIn(game).uid(), uid);
    EXPECT_EQ(presenceOnServer(uid), AtHome);
    EXPECT_NE(guest().uid(), uid) << "another device gets another account";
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
    auto stats = readRecord<UserStats_Node>(serverValue("default/Y/" + game.uid())).value();
    EXPECT_EQ(stats.soloStats, (SoloStats_Node{.total_Pot = 40, .playedCount = 7, .total_win = 3}))
        << "a negative number of power aims means none";
    EXPECT_EQ(stats.challengeStats.starList, (std::vector{3, 2}));
    EXPECT_EQ(Prefs::AITier.get(), AITier::HARD);
}

TEST_F(SignIn, GuestWithoutARecordGetsItAtTheNextStart) {
    auto& game = device(StoresData);
    {
        Game::In in(game);
        cloud().auth.signInAnonymously({}); // creates the account, but no user record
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
    auto& game = guest(StoresData);
    auto uid = game.uid();
    {
        Game::In in(game);
        game.connector().isOffline = true;
        accountSession().signOutUser();
        EXPECT_EQ(game.uid(), "");
        EXPECT_EQ(onlineStats().totalPlayed, -1) << "the account's statistics are no longer on the device";
    }
    restart(game);
    wait(1);
    EXPECT_EQ(game.uid(), "");
    EXPECT_EQ(presenceOnServer(uid), Away);

    Game::In in(game);
    Replies<Snapshot> ownStats;
    (cloud().database("default") / "Y" / uid).get(ownStats);
    wait(1);
    EXPECT_FALSE(ownStats.last().ok()) << "only the signed-in player may read them";
}

TEST_F(SignIn, NewAccountGetsTheProgressOfALostAccount) {
    auto& game = guest();
    Game::In in(game);
    auto lostAccount = game.uid();
    setProgress(/*matches=*/9, /*levels=*/0);
    server = makeServer(std::make_unique<MemoryStorage>()); // without any records
    wait(3);
    EXPECT_TRUE(hub().isUserGuestLoggedIn());
    EXPECT_NE(game.uid(), lostAccount);
    EXPECT_EQ(progressOnServer(game.uid()), matchesAndLevels(9, 0));
}

TEST_F(SignIn, EachServerHasItsOwnSecretAndRecords) {
    constexpr int CoinsOnFirstServer = 777;
    auto& game = guest(StoresData);
    auto firstAccount = game.uid();
    setCoinsOnServer(firstAccount, CoinsOnFirstServer);
    {
        Game::In in(game);
        setProgress(/*matches=*/3, /*levels=*/2);
    }

    auto firstServer = std::exchange(server, makeServer(std::make_unique<MemoryStorage>()));
    auto firstAddress = std::exchange(address, "elsewhere");
    restart(game);
    {
        Game::In in(signIn(game));
        EXPECT_NE(game.uid(), firstAccount);
        EXPECT_EQ(onlineStats().totalCoins, StartCoins);
        EXPECT_NE(app().preferences().getText("secret@" + firstAddress),
                  app().preferences().getText("secret@elsewhere"));
        setProgress(/*matches=*/5, /*levels=*/6);
    }

    // Back at the first address, the player's data is there again, even without a connection.
    server.reset();
    address = firstAddress;
    restart(game);
    Game::In in(signIn(game));
    EXPECT_EQ(game.uid(), firstAccount);
    EXPECT_TRUE(hub().isUserGuestLoggedIn());
    EXPECT_EQ(onlineStats().totalCoins, CoinsOnFirstServer);
    EXPECT_EQ(progress(), matchesAndLevels(5, 6)) << "what was played on the other server still counts";
    server = std::move(firstServer);
    wait(10);
    EXPECT_EQ(progressOnServer(firstAccount), matchesAndLevels(5, 6));
}

TEST_F(SignIn, PresenceOutlastsAShortCutAndComesBackAfterALongOne) {
    auto& game = guest();
    auto uid = game.uid();
    Game::In in(game);
    ownPresence().Current_Presence(ConstantsMp::PRESENCE_IN_A_MATCH);
    wait(200);
    EXPECT_EQ(presenceOnServer(uid), InAMatch) << "a connected session never ends";

    game.connector().isOffline = true;
    wait(Protocol::AbsenceSeconds - 5);
    EXPECT_EQ(presenceOnServer(uid), InAMatch);
    wait(10);
    EXPECT_EQ(presenceOnServer(uid), Away);
    game.connector().isOffline = false;
    wait(1);
    EXPECT_EQ(presenceOnServer(uid), InAMatch);

    // The connection is lost, and the server is killed before it notices. The next server must end the
    // session.
    game.connector().isOffline = true;
    server = makeServer(std::make_unique<MemoryStorage>(database));
    wait(2 * Protocol::AbsenceSeconds + 1); // the time that the killed server has given the session
    EXPECT_EQ(presenceOnServer(uid), Away);
}

// On the result screen of a match, friends see the player as busy. At home, they must be able to invite them.
TEST_F(SignIn, PlayerWhoHasSignedInAfterAMatchIsOnlineAtHome) {
    auto& game = guest();
    Game::In in(game);
    ownPresence().Current_Presence(ConstantsMp::PRESENCE_IN_A_MATCH);
    logIn(Asha);
    EXPECT_EQ(presenceOnServer(game.uid()), InAMatch);
    markDailyPopupsSeen();
    app().scenes().load(SceneManager::maineMenuSceneName2);
    wait(1);
    EXPECT_EQ(presenceOnServer(game.uid()), AtHome);
}

// Otherwise, friends with a link to the room would wait there in vain.
TEST_F(SignIn, SignOutClosesTheRoomOfThePlayer) {
    auto& game = guest();
    Game::In in(game);
    Prefs::OldRoom = "24849398,5"; // the room's number and its bet
    accountSession().signOutUser();
    facebook().logout();
    wait(1);
    EXPECT_EQ(Prefs::OldRoom, "");
    EXPECT_THAT(serverLog, testing::IsEmpty()) << "contains each refusal";
}

} // namespace
