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

using Linked = SignInWorld;
using std::pair;

TEST_F(Linked, GuestKeepsTheAccountAndGetsNameAndPicture) {
    auto& game = guest();
    Game::In in(game);
    auto uid = game.uid();
    play(7, 4);
    EXPECT_EQ(*logIn(Asha).all, std::vector{true});

    EXPECT_EQ(game.uid(), uid);
    EXPECT_TRUE(hub().isUserFbLoggedIn());
    auto record = serverValue("default/E/" + uid);
    EXPECT_EQ((Json{record["a"], record["n"], record["p"], record["f"], record["ap"]}).dump(),
              R"(["0","Asha","1","7000001","1"])");
    EXPECT_EQ(progressOnServer(uid), pair(7, 4));
    EXPECT_EQ(serverValue("buddy/F/7000001"), uid);
    EXPECT_EQ(Prefs::MapUser.get(), "0");
    EXPECT_EQ(serverValue("economy/S/" + uid + "/b/f"), 3);
    EXPECT_FALSE(hub().isNewUser);
    EXPECT_FALSE(find<ProgressBar>()->IsActive());
    EXPECT_THAT(serverLog, testing::IsEmpty());
}

TEST_F(Linked, FirstSignInStoresTheProgressForASecondDevice) {
    std::string uid;
    {
        auto& first = device();
        Game::In in(first);
        play(7, 4);
        ASSERT_TRUE(logIn(Asha).last());
        uid = first.uid();
        EXPECT_TRUE(hub().isNewUser);
        EXPECT_EQ(progressOnServer(uid), pair(7, 4));
        updateUserInfo("Queen", "5", "IN", {});
        setServerValue("default/Y/" + uid + "/m/c", 31000);
    }
    auto& second = device();
    Game::In in(second);
    play(1, 6);
    ASSERT_TRUE(logIn(Asha).last());
    EXPECT_EQ(second.uid(), uid);
    EXPECT_FALSE(hub().isNewUser);
    EXPECT_EQ(PlayerIdentity::MyName(), "Queen");
    EXPECT_EQ(PlayerIdentity::PlayerAvatarId(), "5");
    EXPECT_EQ(onlineStats().totalCoins, 31000);
    EXPECT_EQ(played(), pair(8, 6)) << "all matches, and the better of the levels";
    EXPECT_EQ(progressOnServer(uid), pair(8, 6));
}

TEST_F(Linked, ChosenAccountGetsNoProgressOfTheGuest) {
    auto other = signedInPlayer(Asha).uid();
    setServerValue("default/Y/" + other + "/m/u", 95);
    for (bool wereStatsLoaded : {true, false}) {
        auto& game = guest();
        Game::In in(game);
        auto left = game.uid();
        play(20, 9);
        auto done = logIn(Asha, 30);
        ASSERT_EQ(done.count(), 0u) << "the time limit excludes the player's choice";
        if (!wereStatsLoaded) Prefs::StatsLoadedFor = "";

        auto& chooser = openScreen<StatsComparisonPopup>();
        EXPECT_EQ(chooser.otherAccount.ProfileName.text(), "Asha");
        EXPECT_THAT(chooser.otherAccount.ProfileImage.source.get(), testing::StartsWith("data:"));
        EXPECT_EQ(chooser.otherAccount.gems.text(), "95");
        EXPECT_EQ(chooser.otherAccount.matches.text(), "3");
        EXPECT_EQ(chooser.ownAccount.campaign.text(), "9");
        EXPECT_FALSE(chooser.warningText.shown());
        app().back();
        press(chooser.otherAccount.ProfileBtn);
        EXPECT_TRUE(chooser.warningText.shown());
        press(chooser.ContinueBtn);

        EXPECT_EQ(*done.all, std::vector{true});
        EXPECT_EQ(game.uid(), other);
        EXPECT_EQ(played(), pair(3, 2));
        EXPECT_EQ(progressOnServer(other), pair(3, 2));
        EXPECT_EQ(progressOnServer(left), pair(20, 9));
        EXPECT_EQ(serverValue("presence/P/" + left), 0);
    }
}

TEST_F(Linked, GuestWhoStaysIsUnchanged) {
    signedInPlayer(Asha);
    for (bool isCut : {false, true}) {
        auto& game = guest();
        Game::In in(game);
        auto uid = game.uid();
        play(20, 9);
        auto done = logIn(Asha);
        game.connector().isOffline = isCut;
        choose(isCut);
        game.connector().isOffline = false;
        wait(1);
        EXPECT_EQ(*done.all, std::vector{false});
        EXPECT_EQ(game.uid(), uid);
        EXPECT_TRUE(hub().isUserGuestLoggedIn());
        EXPECT_EQ(facebook().isFbLoggedIn(), isCut)
            << "after a failed switch, the game asks again at the next start";
        EXPECT_EQ(played(), pair(20, 9));
        EXPECT_EQ(serverValue("presence/P/" + uid), 1);
    }
}

TEST_F(Linked, PlayerChoosesBetweenTwoSocialAccounts) {
    auto other = signedInPlayer(Asha).uid();
    auto& game = signedInPlayer(Ravi);
    Game::In in(game);
    auto own = game.uid();
    logIn(Asha);
    choose(false);
    EXPECT_EQ(game.uid(), own);
    EXPECT_EQ(facebook().userId(), Ravi) << "otherwise the next start would sign the player out";

    logIn(Asha);
    press(openScreen<StatsComparisonPopup>().otherAccount.ProfileBtn);
    EXPECT_FALSE(openScreen<StatsComparisonPopup>().warningText.shown());
    choose(true);
    EXPECT_EQ(game.uid(), other);
    EXPECT_EQ(PlayerIdentity::MyName(), "Asha");
}

TEST_F(Linked, GuestIsAskedIfTheOtherAccountIsUnknown) {
    auto other = signedInPlayer(Asha).uid();
    setServerValue("buddy/F/7000001", nullptr);
    auto& game = guest();
    Game::In in(game);
    auto own = game.uid();
    for (bool leaves : {false, true}) {
        auto done = logIn(Asha);
        auto& question = openScreen<PopupUi>();
        press(leaves ? question.YesBtn : question.NoBtn);
        EXPECT_EQ(*done.all, std::vector{leaves});
        EXPECT_EQ(game.uid(), leaves ? other : own);
        EXPECT_EQ(facebook().isFbLoggedIn(), leaves);
    }
    EXPECT_EQ(serverValue("buddy/F/7000001"), other);
}

TEST_F(Linked, RejectedMappingIsSentAgainLater) {
    auto& game = signedInPlayer(Asha);
    Game::In in(game);
    ApplemapUser("not.his.id");
    wait(1);
    EXPECT_EQ(Prefs::AppleMapUser.get(), "1");
}

TEST_F(Linked, SignInDoesNotCreateAnotherGuest) {
    auto uid = signedInPlayer(Asha).uid();
    auto& game = device();
    Game::In in(game);
    wait(0.5);
    logInOnly(Asha);
    Replies<std::string> record;
    linking().loginFacebookAsync(record, facebook().accessToken());
    accountSession().playAsGuest({});
    wait(2);
    EXPECT_TRUE(accountSession().completeSignIn(record.last(), AuthUser::SocialNetwork));
    game.connector().isOffline = true;
    wait(1);
    game.connector().isOffline = false;
    wait(2);
    EXPECT_EQ(game.uid(), uid);
}

// --- The next start

TEST_F(Linked, OfflineStartDoesNotSignThePlayerOut) {
    auto& game = signedInPlayer(Asha, true);
    auto uid = game.uid();
    restart(game);
    game.connector().isOffline = true;
    Game::In in(signIn(game));
    EXPECT_TRUE(hub().isUserFbLoggedIn());
    EXPECT_EQ(facebook().fbSdkStatus, 0);
    game.connector().isOffline = false;
    wait(1);
    EXPECT_EQ(facebook().fbSdkStatus, 1);
    EXPECT_TRUE(facebook().isFbLoggedIn());
    EXPECT_EQ(serverValue("presence/P/" + uid), 1);
}

TEST_F(Linked, StartCompletesAnInterruptedSignIn) {
    enum { BeforeTheLink, AfterTheLink, WithoutAccountAndLine };
    for (auto [when, id] :
         {pair{BeforeTheLink, Asha}, {AfterTheLink, Ravi}, {WithoutAccountAndLine, "7000003"}}) {
        SCOPED_TRACE(when);
        auto& game = when == WithoutAccountAndLine ? device(true) : guest(true);
        auto uid = game.uid();
        {
            Game::In in(game);
            play(5, 1);
            logInOnly(id);
            if (when == AfterTheLink) cloud().auth.link({"1", facebook().accessToken()}, {});
            wait(1);
        }
        restart(game);
        game.connector().isOffline = when == WithoutAccountAndLine;
        Game::In in(signIn(game));
        game.connector().isOffline = false;
        wait(3);
        EXPECT_TRUE(hub().isUserFbLoggedIn());
        EXPECT_TRUE(uid.empty() || game.uid() == uid);
        EXPECT_EQ(serverValue("buddy/F/" + std::string(id)), game.uid());
        EXPECT_EQ(progressOnServer(game.uid()), pair(5, 1));
    }
}

TEST_F(Linked, AnAccountWhoseLoginHasGoneIsSignedOutAtTheNextStart) {
    auto& game = signedInPlayer(Asha, true);
    {
        Game::In in(game);
        facebook().forgetLogin();
    }
    restart(game);
    startGame(*game.app);
    wait(2);
    Game::In in(game);
    EXPECT_EQ(game.uid(), "");
    EXPECT_EQ(Prefs::PlayerInfo.get(), "");
    EXPECT_EQ(SceneManager::GetCurrentSceneName(), "LoginScene");
}

TEST_F(Linked, InterruptedSignInCompletesAfterReconnecting) {
    auto other = signedInPlayer(Asha).uid();
    auto& game = guest();
    Game::In in(game);
    play(20, 9);
    logIn(Asha);
    auto& chooser = openScreen<StatsComparisonPopup>();
    press(chooser.otherAccount.ProfileBtn, 0);
    press(chooser.ContinueBtn, 0);
    for (int frames = 0; game.uid() != other && frames < 100; ++frames) frame();
    game.connector().isOffline = true;
    wait(20);
    EXPECT_FALSE(hub().isUserLoggedIn());
    game.connector().isOffline = false;
    wait(3);
    EXPECT_TRUE(hub().isUserFbLoggedIn());
    EXPECT_EQ(game.uid(), other);
    EXPECT_EQ(PlayerIdentity::MyName(), "Asha");
    EXPECT_EQ(played(), pair(3, 2));
}

TEST_F(Linked, SocialLoginEndsIfTheServerHasLostTheAccount) {
    auto& game = signedInPlayer(Asha);
    Game::In in(game);
    server = makeServer(std::make_unique<MemoryStorage>());
    wait(3);
    EXPECT_FALSE(facebook().isFbLoggedIn());
    EXPECT_TRUE(hub().isLogged());
    EXPECT_EQ(progressOnServer(game.uid()), pair(3, 2));
}

TEST_F(Linked, ProvidersAreListedIfTheDeviceHasTheirLogins) {
    const CloudUser none{"u"}, both{"u", {{"1", Asha}, {"2", "a.b"}}},
        turned{"u", {{"2", "a.b"}, {"1", Asha}}};
    Game::In in(guest());
    Prefs::AppleUserId = "a.b";
    EXPECT_EQ(linking().getAllProviders(none, "2"), "2");
    EXPECT_EQ(linking().getAllProviders(both, "2"), "0,2");
    EXPECT_EQ(linking().getAllProviders(turned, "2"), "0");
    logInOnly(Asha);
    EXPECT_EQ(linking().getAllProviders(both, "2"), "1,2");
    EXPECT_EQ(linking().getAllProviders(turned, "1"), "2,1");
}

} // namespace
