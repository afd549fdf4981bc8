/*
 * Checks what happens to accounts, progress and logins when a player signs in with the social
 * network, both at once and after an interruption. The tests act as devices that share one test
 * server; `Game::In` selects the device that functions such as `hub()` and `facebook()` refer to.
 * A login that belongs to no account is linked to the guest, while one that belongs to another
 * account leads to a question, whose answer decides which account stays. Interruptions are made by
 * going offline or restarting at a chosen moment, and the later checks compare the device with the
 * server's records.
 */
#include "backend/hub/Linking.h"
#include "backend/cloud/Cloud.h"
#include "backend/hub/AccountMapping.h"
#include "backend/hub/AccountSession.h"
#include "backend/hub/HubPrefs.h"
#include "backend/hub/UserRecords.h"
#include "backend/login/SignInWorld.h"
#include "records/AuthUser.h"
#include "records/MultiplayerStats_Node.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/session/PlayerIdentity.h"
#include "shared/session/PlayerStats.h"
#include "shell/SceneManager.h"
#include "shell/popups/PopupUi.h"
#include "shell/waiting/ProgressBar.h"
#include "wire/Protocol.h"

namespace {

struct Linked : SignInWorld {
    // Starts a match and lets it run for 5 seconds, so that the tests can check that no question
    // appears over the board. `GoToLevel` ends it again.
    void startLevel() {
        EXPECT_TRUE(sceneManager().startMatch({.GameType = GameTypeEnum::CHALLENGE, .SelectedLevel = 1}));
        wait(5);
    }
};

/// Values of `FacebookHandler::fbSdkStatus`.
constexpr int NetworkUnavailable = 0, NetworkReady = 1;

TEST_F(Linked, GuestKeepsTheAccountAndGetsNameAndPicture) {
    auto& game = guest();
    Game::In in(game);
    auto uid = game.uid();
    setProgress(/*matches=*/7, /*levels=*/4);
    // `all` collects every reply, so comparing it with a vector of one element also proves that
    // the callback didn't run twice.
    EXPECT_EQ(*logIn(Asha).all, std::vector{true});

    EXPECT_EQ(game.uid(), uid);
    EXPECT_TRUE(hub().isUserFbLoggedIn());
    auto profile = profileOnServer(uid);
    EXPECT_EQ(profile.avatarId, "0") << "the picture of the social network";
    EXPECT_EQ(profile.name, "Asha");
    EXPECT_EQ(profile.provider, AuthUser::SocialNetwork);
    EXPECT_EQ(profile.allProvider, AuthUser::SocialNetwork);
    EXPECT_EQ(profile.fbId, Asha);
    EXPECT_EQ(progressOnServer(uid), matchesAndLevels(7, 4));
    EXPECT_EQ(mappedAccount(Asha), uid);
    EXPECT_EQ(Prefs::MapUser.get(), "0") << "the mapping needn't be sent again";
    auto friendCount = serverValue("economy/S/" + uid + "/b/f");
    EXPECT_EQ(friendCount, 3) << "Asha has three friends at the social network";
    EXPECT_FALSE(hub().isNewUser) << "the guest already had a user record";
    EXPECT_FALSE(find<ProgressBar>()->IsActive()) << "nothing blocks the screen any more";
    EXPECT_THAT(serverLog, testing::IsEmpty());
}

TEST_F(Linked, FirstSignInStoresTheProgressForASecondDevice) {
    constexpr auto NewAvatar = "5";
    std::string uid;
    {
        // This device has no guest account yet, unlike the one in the test above, so the sign-in
        // creates the user record and `isNewUser` becomes true.
        auto& first = device();
        Game::In in(first);
        setProgress(/*matches=*/7, /*levels=*/4);
        ASSERT_TRUE(logIn(Asha).last());
        uid = first.uid();
        EXPECT_TRUE(hub().isNewUser);
        EXPECT_EQ(progressOnServer(uid), matchesAndLevels(7, 4));
        // Changes name and picture after the sign-in, so that the second device can only get them
        // from the account and not from the social network, which would give "Asha".
        updateUserInfo("Queen", NewAvatar, "IN", {});
        setCoinsOnServer(uid, 31000);
    }
    auto& second = device();
    Game::In in(second);
    // The account has 7 matches and 4 levels, this device 1 and 6. The expected result, 8 and 6,
    // equals neither record, so the test would notice if one simply replaced the other.
    setProgress(/*matches=*/1, /*levels=*/6);
    ASSERT_TRUE(logIn(Asha).last());
    EXPECT_EQ(second.uid(), uid);
    EXPECT_FALSE(hub().isNewUser);
    EXPECT_EQ(PlayerIdentity::MyName(), "Queen");
    EXPECT_EQ(PlayerIdentity::PlayerAvatarId(), NewAvatar);
    EXPECT_EQ(onlineStats().totalCoins, 31000);
    EXPECT_EQ(progress(), matchesAndLevels(7 + 1, 6)) << "all matches, and the better of the levels";
    EXPECT_EQ(progressOnServer(uid), matchesAndLevels(7 + 1, 6));
}

TEST_F(Linked, ChosenAccountGetsNoProgressOfTheGuest) {
    auto ashasAccount = signedInPlayer(Asha).uid();
    setGemsOnServer(ashasAccount, 95);
    // Both passes use the same account of Asha. If the first added the guest's 20 matches to it,
    // the chooser in the second would no longer show `PlayedAsGuest`.
    for (bool wereStatsLoaded : {true, false}) {
        auto& game = guest();
        Game::In in(game);
        auto guestAccount = game.uid();
        setProgress(/*matches=*/20, /*levels=*/9);
        auto done = logIn(Asha, 30);
        ASSERT_EQ(done.count(), 0u) << "the time limit excludes the player's choice";
        if (!wereStatsLoaded) Prefs::StatsLoadedFor = ""; // no account's statistics were loaded

        auto& chooser = openScreen<StatsComparisonPopup>();
        EXPECT_EQ(chooser.otherAccount.ProfileName.text(), "Asha");
        EXPECT_THAT(chooser.otherAccount.ProfileImage.source.get(), testing::StartsWith("data:"));
        EXPECT_EQ(chooser.otherAccount.gems.text(), "95");
        EXPECT_EQ(chooser.otherAccount.matches.text(), std::to_string(PlayedAsGuest.first));
        EXPECT_EQ(chooser.ownAccount.campaign.text(), "9");
        EXPECT_FALSE(chooser.warningText.shown());
        app().back(); // doesn't close the question
        // Pressing the profile only selects the account. The switch starts with `ContinueBtn`, so
        // the player can still read the warning before the guest is lost.
        press(chooser.otherAccount.ProfileBtn);
        EXPECT_TRUE(chooser.warningText.shown()) << "the guest account can't be used again";
        press(chooser.ContinueBtn);

        EXPECT_EQ(*done.all, std::vector{true});
        EXPECT_EQ(game.uid(), ashasAccount);
        EXPECT_EQ(progress(), PlayedAsGuest);
        EXPECT_EQ(progressOnServer(ashasAccount), PlayedAsGuest);
        // The guest's record stays on the server with its own progress, although no device uses it
        // now.
        EXPECT_EQ(progressOnServer(guestAccount), matchesAndLevels(20, 9));
        EXPECT_EQ(presenceOnServer(guestAccount), Away);
    }
}

TEST_F(Linked, GuestWhoStaysIsUnchanged) {
    signedInPlayer(Asha); // so Asha's login belongs to another account
    for (bool triesToSwitch : {false, true}) {
        auto& game = guest();
        Game::In in(game);
        auto uid = game.uid();
        setProgress(/*matches=*/20, /*levels=*/9);
        auto done = logIn(Asha);

        // The connection is cut only now, because the login before it needs the server to find out
        // that another account exists.
        game.connector().isOffline = triesToSwitch; // so the switch fails
        chooseAccount(triesToSwitch ? OtherAccount : OwnAccount);
        game.connector().isOffline = false;
        wait(1);

        EXPECT_EQ(*done.all, std::vector{false}) << "the guest hasn't signed in";
        EXPECT_EQ(game.uid(), uid);
        EXPECT_TRUE(hub().isUserGuestLoggedIn());
        // Choosing the own account drops the social login, but a failed switch keeps it, since the
        // player did want the other account.
        EXPECT_EQ(facebook().isFbLoggedIn(), triesToSwitch)
            << "after a failed switch, the game asks again at the next start";
        EXPECT_EQ(progress(), matchesAndLevels(20, 9));
        EXPECT_EQ(presenceOnServer(uid), AtHome);
    }
}

// The game asks in the background, for example because a sign-in was interrupted. Nothing that the player
// wins meanwhile may go to the account that they choose afterwards.
TEST_F(Linked, QuestionWaitsUntilTheMatchIsOver) {
    auto ashasAccount = signedInPlayer(Asha).uid();
    auto& game = guest();
    Game::In in(game);
    // Logs in to the social network without telling the game's server. This is the state that an
    // interrupted sign-in leaves behind, and `resumeSignIn` starts from it.
    logInToNetworkOnly(Asha);
    startLevel();
    accountSession().resumeSignIn();
    wait(5);
    EXPECT_FALSE(findScreen<StatsComparisonPopup>());
    sceneManager().GoToLevel();
    wait(5);
    EXPECT_TRUE(findScreen<StatsComparisonPopup>());

    startLevel(); // without an answer, for example by a friend's invitation
    EXPECT_FALSE(findScreen<StatsComparisonPopup>());
    // This progress is made after the question was first shown but before it is answered. It
    // belongs to the guest, so Asha's account must still have `PlayedAsGuest` at the end.
    setProgress(/*matches=*/20, /*levels=*/9);
    sceneManager().GoToLevel();
    wait(5);
    chooseAccount(OtherAccount);
    EXPECT_EQ(game.uid(), ashasAccount);
    EXPECT_EQ(progress(), PlayedAsGuest);
}

TEST_F(Linked, SignInThatGotNoAnswerContinuesWithTheNextConnection) {
    auto& game = guest();
    Game::In in(game);
    // With no waiting time, the test regains control before the sign-in is complete. It then goes
    // offline as soon as the social network has accepted the login.
    logIn(Asha, /*thenSeconds=*/0);
    waitUntil([] { return facebook().isFbLoggedIn(); });
    game.connector().isOffline = true; // before the account is linked
    ++game.network.cuts;
    wait(20);
    EXPECT_FALSE(hub().isUserFbLoggedIn());
    game.connector().isOffline = false;
    wait(10);
    EXPECT_TRUE(hub().isUserFbLoggedIn());
    EXPECT_EQ(PlayerIdentity::MyName(), "Asha");
}

TEST_F(Linked, PlayerChoosesBetweenTwoSocialAccounts) {
    auto ashasAccount = signedInPlayer(Asha).uid();
    auto& game = signedInPlayer(Ravi);
    Game::In in(game);
    auto ravisAccount = game.uid();
    // The social network now has Asha's login while the game still has Ravi's account. Keeping
    // that account must therefore bring back Ravi's login as well.
    logIn(Asha);
    chooseAccount(OwnAccount);
    EXPECT_EQ(game.uid(), ravisAccount);
    EXPECT_EQ(facebook().userId(), Ravi) << "otherwise the next start would sign the player out";

    logIn(Asha);
    press(openScreen<StatsComparisonPopup>().otherAccount.ProfileBtn);
    EXPECT_FALSE(openScreen<StatsComparisonPopup>().warningText.shown())
        << "Ravi can sign in to his account again";
    chooseAccount(OtherAccount);
    EXPECT_EQ(game.uid(), ashasAccount);
    EXPECT_EQ(PlayerIdentity::MyName(), "Asha");
}

TEST_F(Linked, GuestIsAskedIfTheOtherAccountIsUnknown) {
    auto ashasAccount = signedInPlayer(Asha).uid();
    deleteMapping(Asha); // so the game can't find out which account the login belongs to
    auto& game = guest();
    Game::In in(game);
    auto guestAccount = game.uid();
    // Staying comes first, because it leaves the guest signed in and drops Asha's login, so the
    // second pass starts from the same state.
    for (bool switches : {false, true}) {
        sceneManager().GoToLevel();
        wait(1); // the login dialog would close with the old scene
        auto done = logIn(Asha);
        EXPECT_TRUE(findScreen<PopupUi>());
        startLevel(); // for example by a friend's invitation
        EXPECT_FALSE(findScreen<PopupUi>()) << "the question would cover the board";
        sceneManager().GoToLevel();
        wait(5);
        // The match has closed the first question without an answer. The game asks again
        // afterwards, and `done` gets its only reply from this second question.
        auto& question = openScreen<PopupUi>();
        press(switches ? question.YesBtn : question.NoBtn);
        EXPECT_EQ(*done.all, std::vector{switches});
        EXPECT_EQ(game.uid(), switches ? ashasAccount : guestAccount);
        EXPECT_EQ(facebook().isFbLoggedIn(), switches);
    }
    EXPECT_EQ(mappedAccount(Asha), ashasAccount) << "the sign-in has repaired the mapping";
}

TEST_F(Linked, RejectedMappingIsSentAgainLater) {
    auto& game = signedInPlayer(Asha);
    Game::In in(game);
    ApplemapUser("id.of.somebody.else"); // the server rejects an id that isn't linked to this account
    wait(1);
    // "1" marks a mapping that is still to be sent, "0" one that is done. A rejection must leave
    // the mark set, or the game would never repeat the request.
    EXPECT_EQ(Prefs::AppleMapUser.get(), "1") << "the mapping must be sent again";
}

TEST_F(Linked, SignInDoesNotCreateAnotherGuest) {
    auto uid = signedInPlayer(Asha).uid();
    auto& game = device();
    Game::In in(game);
    wait(0.5);
    logInToNetworkOnly(Asha);

    // The player wants to play as a guest while the sign-in with the social login is still running.
    Replies<std::string> record;
    // Runs the two halves of a sign-in by hand: this call gets the account's record, and
    // `completeSignIn` below makes the game use it. The wish to play as a guest falls between
    // them, where it could create an unwanted account.
    linking().loginFacebookAsync(record, facebook().accessToken());
    accountSession().playAsGuest({});
    wait(2);
    EXPECT_TRUE(accountSession().completeSignIn(record.last(), AuthUser::SocialNetwork));

    // A new connection mustn't create the guest account either.
    game.connector().isOffline = true;
    wait(1);
    game.connector().isOffline = false;
    wait(2);
    EXPECT_EQ(game.uid(), uid);
}

// --- The next start

TEST_F(Linked, OfflineStartDoesNotSignThePlayerOut) {
    auto& game = signedInPlayer(Asha, StoresData);
    auto uid = game.uid();
    restart(game);
    game.connector().isOffline = true;
    // The device can't ask the server here, so the player must be signed in from the data stored
    // on the device.
    Game::In in(signIn(game));
    EXPECT_TRUE(hub().isUserFbLoggedIn());
    EXPECT_EQ(facebook().fbSdkStatus, NetworkUnavailable);
    game.connector().isOffline = false;
    wait(1);
    EXPECT_EQ(facebook().fbSdkStatus, NetworkReady);
    EXPECT_TRUE(facebook().isFbLoggedIn());
    EXPECT_EQ(presenceOnServer(uid), AtHome);
}

TEST_F(Linked, StartCompletesAnInterruptedSignIn) {
    // In the first case only the social network knows of the login, in the second the server has
    // linked it but the game hasn't recorded that. In the third there is no account at all, and
    // the next start has no connection either.
    enum Interruption { BeforeTheLink, AfterTheLink, WithoutAccountAndOffline };
    // Each case needs another login, because the server stays the same and the previous one
    // already belongs to an account.
    for (auto [interruption, login] :
         {std::pair{BeforeTheLink, Asha}, {AfterTheLink, Ravi}, {WithoutAccountAndOffline, Lena}}) {
        SCOPED_TRACE(interruption);
        bool hasAccount = interruption != WithoutAccountAndOffline;
        auto& game = hasAccount ? guest(StoresData) : device(StoresData);
        auto uid = game.uid();
        {
            Game::In in(game);
            setProgress(/*matches=*/5, /*levels=*/1);
            logInToNetworkOnly(login);
            // Links directly at the cloud and ignores the reply, so the game's own steps after a
            // link, such as storing the mapping, don't run.
            if (interruption == AfterTheLink)
                cloud().auth.link({AuthUser::SocialNetwork, facebook().accessToken()}, {});
            wait(1);
        }

        restart(game);
        game.connector().isOffline = interruption == WithoutAccountAndOffline;
        Game::In in(signIn(game));
        game.connector().isOffline = false;
        wait(3);

        EXPECT_TRUE(hub().isUserFbLoggedIn());
        // A guest must keep the account. Without one, the sign-in creates it, so there is no
        // earlier id to compare with.
        EXPECT_TRUE(game.uid() == uid || !hasAccount);
        EXPECT_EQ(mappedAccount(login), game.uid());
        EXPECT_EQ(progressOnServer(game.uid()), matchesAndLevels(5, 1));
    }
}

TEST_F(Linked, AnAccountWhoseLoginHasGoneIsSignedOutAtTheNextStart) {
    auto& game = signedInPlayer(Asha, StoresData);
    {
        Game::In in(game);
        facebook().forgetLogin();
    }
    restart(game);
    startGame(*game.app);
    wait(2);
    Game::In in(game);
    // The player must be gone from both places: the signed-in account and the record stored on the
    // device.
    EXPECT_EQ(game.uid(), "");
    EXPECT_EQ(Prefs::PlayerInfo.get(), "");
    EXPECT_EQ(SceneManager::GetCurrentSceneName(), SceneManager::loginSceneName);
}

TEST_F(Linked, InterruptedSignInCompletesAfterReconnecting) {
    auto ashasAccount = signedInPlayer(Asha).uid();
    auto& game = guest();
    Game::In in(game);
    setProgress(/*matches=*/20, /*levels=*/9);
    logIn(Asha);
    auto& chooser = openScreen<StatsComparisonPopup>();
    // Neither press waits, so that the loop below can follow the switch frame by frame. Its limit
    // of 100 frames keeps the test from hanging if the account never changes.
    press(chooser.otherAccount.ProfileBtn, 0);
    press(chooser.ContinueBtn, 0);

    // The connection is lost when the server has signed the player in, but the game hasn't loaded the
    // account's data yet.
    for (int frames = 0; game.uid() != ashasAccount && frames < 100; ++frames) frame();
    game.connector().isOffline = true;
    wait(20);
    // The id is already Asha's, but without the account's data the player mustn't count as signed
    // in.
    EXPECT_FALSE(hub().isUserLoggedIn());
    game.connector().isOffline = false;
    wait(3);
    EXPECT_TRUE(hub().isUserFbLoggedIn());
    EXPECT_EQ(game.uid(), ashasAccount);
    EXPECT_EQ(PlayerIdentity::MyName(), "Asha");
    EXPECT_EQ(progress(), PlayedAsGuest);
}

TEST_F(Linked, SocialLoginEndsIfTheServerHasLostTheAccount) {
    auto& game = signedInPlayer(Asha);
    Game::In in(game);
    // The new storage is empty, so the device's stored sign-in refers to an account that the
    // server doesn't know.
    server = makeServer(std::make_unique<MemoryStorage>()); // without any records
    wait(3);
    EXPECT_FALSE(facebook().isFbLoggedIn());
    EXPECT_TRUE(hub().isLogged()) << "with a new guest account";
    EXPECT_EQ(progressOnServer(game.uid()), PlayedAsGuest) << "sent again by the device";
}

/// Providers whose login is missing on this device are left out, and so are those before them in the
/// account's list. "0" takes their place.
TEST_F(Linked, ProvidersAreListedIfTheDeviceHasTheirLogins) {
    constexpr auto Social = AuthUser::SocialNetwork, Apple = AuthUser::Apple; // their codes are "1" and "2"
    const CloudUser noLogins{"uid"}, socialThenApple{"uid", {{Social, Asha}, {Apple, "a.b"}}},
        appleThenSocial{"uid", {{Apple, "a.b"}, {Social, Asha}}};
    Game::In in(guest());
    // This stored id is how the device knows that it has Apple's login. The social login is still
    // missing.
    Prefs::AppleUserId = "a.b";
    EXPECT_EQ(linking().getAllProviders(noLogins, Apple), "2") << "the provider of the current sign-in";
    EXPECT_EQ(linking().getAllProviders(socialThenApple, Apple), "0,2");
    // Apple's login exists here, but it stands before the missing social one and is dropped with
    // it. In the other order, Apple comes after the gap and remains: "0,2".
    EXPECT_EQ(linking().getAllProviders(appleThenSocial, Apple), "0");

    logInToNetworkOnly(Asha); // now the device has both logins
    EXPECT_EQ(linking().getAllProviders(socialThenApple, Apple), "1,2");
    // The result follows the order of the account's list, not that of the codes.
    EXPECT_EQ(linking().getAllProviders(appleThenSocial, Social), "2,1");
}

} // namespace
