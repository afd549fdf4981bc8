#include "backend/login/Login.h"

#include "backend/hub/AccountSession.h"
#include "backend/hub/SocialGems.h"
#include "backend/internet/NoInternetUI.h"
#include "backend/login/LoginPopup.h"
#include "backend/login/SignInWorld.h"
#include "drive/MatchByHand.h"
#include "matchui/result/ResultSharing.h"
#include "matchui/result/WelcomePopup.h"
#include "platform/Device.h"
#include "records/MultiplayerStats_Node.h"
#include "records/Room.h"
#include "server/numbers/SocialAccount.h"
#include "shared/Constants.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/session/PlayerIdentity.h"
#include "shared/session/PlayerStats.h"
#include "shared/session/Tutorials.h"
#include "shell/SceneManager.h"
#include "shell/waiting/ProgressBar.h"

#include <set>

namespace {

constexpr auto LoginScene = SceneManager::loginSceneName, Home = SceneManager::maineMenuSceneName2,
               Tutorial = SceneManager::TutorialSceneName, Exit = SceneManager::exitSceneName;

struct LoginScreen : SignInWorld {
    /// Value of `Prefs::FirstInstall` after the player has chosen a language.
    static constexpr int LanguageIsChosen = 0;

    /// Opens the login screen for a player who has finished both tutorials. Returns the part with the buttons
    /// for signing in.
    Login::Choices& openLogin() {
        Prefs::FirstInstall = LanguageIsChosen;
        tutorials().SetTutorial(false);
        tutorials().SetTutorial2(false);
        return openScene().LoginPanel;
    }
    /// Opens the login screen. A new player must choose a language there.
    Login& openScene() {
        sceneManager().GoToLoginScene();
        wait(1);
        return openScreen<Login>();
    }
    /// How long the player waits for the server's answer to a sign-in, in seconds.
    static constexpr double TimeLimit = Constants::LOGIN_TIMEOUT_DURATION;
    static std::string scene() { return SceneManager::GetCurrentSceneName(); }
};

TEST_F(LoginScreen, NewGuestGetsTheTutorialAndAKnownOneGoesHome) {
    auto& game = device();
    Game::In in(game);
    auto& login = openScene();
    // A new player sees only the languages. Choosing one also creates the guest account.
    EXPECT_FALSE(login.LoginPanel.GuestButton.canTouch());
    EXPECT_FALSE(login.LoginPanel.FbButton.canTouch());
    press(login.LanguageSelect_Panel.En_Button);
    EXPECT_TRUE(hub().isUserGuestLoggedIn());
    EXPECT_EQ(scene(), Tutorial);

    auto uid = game.uid();
    press(openLogin().GuestButton);
    EXPECT_EQ(scene(), Home);
    EXPECT_EQ(game.uid(), uid);
}

TEST_F(LoginScreen, TheDevicesLanguageComesFirstAndArabicAndHindiAreAlwaysThere) {
    const struct {
        const char* deviceLanguage;
        const char* offered[3];
    } cases[] = {{"en", {"English", "Arabic", "Hindi"}},
                 {"xx", {"English", "Arabic", "Hindi"}}, // a language that the game doesn't have
                 {"ru", {"Russian", "Arabic", "Hindi"}},
                 {"ar", {"Arabic", "English", "Hindi"}},
                 {"hi", {"Hindi", "Arabic", "English"}}};
    for (auto& [deviceLanguage, offered] : cases)
        for (int button = 0; button < 3; ++button) {
            SCOPED_TRACE(testing::Message() << deviceLanguage << ", button " << button);
            games.clear();
            Game::In in(device());
            app().device().language = deviceLanguage;
            // The buttons have the names of the languages that they offer on an English device.
            auto& panel = openScene().LanguageSelect_Panel;
            auto& choice = *std::array{&panel.En_Button, &panel.Ar_Button, &panel.Hi_Button}[size_t(button)];
            EXPECT_EQ(choice.label.text(), Texts::find(offered[button])->ownName);
            press(choice, 0);
            EXPECT_EQ(app().singleton<Texts>().languageName(), offered[button]);
            EXPECT_EQ(Prefs::FirstInstall, LanguageIsChosen);
            EXPECT_EQ(panel.En_Button.isChosen, button == 0);
        }
}

TEST_F(LoginScreen, LoginOpensADueTutorialAndGoesBackToTheLanguages) {
    auto& game = device();
    Game::In in(game);
    Prefs::FirstInstall = LanguageIsChosen;
    sceneManager().GoToLoginScene();
    wait(1);
    EXPECT_EQ(scene(), Tutorial);

    tutorials().SetTutorial(false);
    auto& login = openScene();
    EXPECT_FALSE(login.LanguageSelect_Panel.shown());
    app().back(); // opens the languages
    // While the player chooses a language, the sign-in buttons must stay hidden, even when the connection
    // returns.
    for (bool isOffline : {true, false}) {
        game.connector().isOffline = isOffline;
        wait(2);
    }
    EXPECT_TRUE(login.LanguageSelect_Panel.Hi_Button.canTouch());
    EXPECT_FALSE(login.LoginPanel.GuestButton.canTouch());
}

TEST_F(LoginScreen, ReturningGuestSeesTheirAccount) {
    for (bool isKnown : {false, true}) {
        auto& game = isKnown ? guest() : device();
        Game::In in(game);
        if (isKnown) setLevelOnServer(game.uid(), 7);
        openLogin();
        auto& login = openScreen<Login>();
        EXPECT_EQ(login.player.shown(), isKnown);
        if (!isKnown) continue;
        EXPECT_EQ(login.player.userName.text(), PlayerIdentity::PlayerName());
        EXPECT_EQ(login.level.text(), "7");
    }
}

// Signing in needs a connection, but matches against the computer don't.
TEST_F(LoginScreen, OfflineLoginOffersPractice) {
    auto& game = device();
    Game::In in(game);
    game.connector().isOffline = true;
    auto& choices = openLogin();
    EXPECT_FALSE(choices.GuestButton.canTouch());
    EXPECT_TRUE(openScreen<NoInternetUI>().practiceMode.canTouch());
    game.connector().isOffline = false;
    wait(2);
    EXPECT_TRUE(choices.GuestButton.canTouch());
    EXPECT_TRUE(choices.FbButton.canTouch());
}

TEST_F(LoginScreen, SignedOutPlayerBecomesAGuestOnceConnected) {
    auto& game = guest();
    Game::In in(game);
    accountSession().signOutUser();
    constexpr int MatchesWithoutAccount = 2;
    setProgress(/*matches=*/MatchesWithoutAccount, /*levels=*/0);

    auto& choices = openLogin();
    game.connector().isOffline = true;
    frame();
    press(choices.GuestButton);
    EXPECT_EQ(scene(), Home);

    game.connector().isOffline = false;
    wait(2);
    EXPECT_TRUE(hub().isUserGuestLoggedIn());
    EXPECT_EQ(progressOnServer(game.uid()).first, MatchesWithoutAccount);
}

TEST_F(LoginScreen, LateGuestSignInDoesNotChangeTheScene) {
    Game::In in(device());
    press(openScene().LanguageSelect_Panel.En_Button, 0);
    waitWithoutServer(TimeLimit - 1);
    EXPECT_EQ(scene(), LoginScene);
    app().back(); // doesn't end the wait
    waitWithoutServer(1.5);
    EXPECT_EQ(scene(), Tutorial) << "the time limit has ended the wait for the server";

    sceneManager().GoToExitScene();
    wait(8); // now the server answers
    EXPECT_TRUE(hub().isUserGuestLoggedIn());
    EXPECT_EQ(scene(), Exit);
}

TEST_F(LoginScreen, SlowSocialSignInUnblocksThePlayerAndStillCounts) {
    Game::In in(device());
    press(openLogin().FbButton);
    pickAccount(Asha, 0);
    for (int i = 0; i < 40 && !facebook().isFbLoggedIn(); ++i) frame();

    // The social network has accepted the login, but the game's server doesn't answer.
    waitWithoutServer(TimeLimit - 1);
    EXPECT_TRUE(find<ProgressBar>()->IsActive());
    waitWithoutServer(1.5);
    EXPECT_FALSE(find<ProgressBar>()->IsActive());
    EXPECT_EQ(scene(), LoginScene);

    wait(8); // now the server answers
    EXPECT_TRUE(hub().isUserFbLoggedIn());
    EXPECT_EQ(scene(), Home);
}

// On a slow line, the sign-in takes longer than the player has to wait for it.
TEST_F(LoginScreen, LateSignInIsReportedAsASuccess) {
    auto& game = guest();
    Game::In in(game);
    Replies<LoginPopup::Answer> answer;
    auto& popup = app().make<LoginPopup>(answer);
    wait(1);
    game.network.latency = 1.5;
    press(popup.FbButton, 8);
    pickAccount(Ravi, 0);
    std::set<std::string> toasts;
    for (int frames = 0; frames < 600; ++frames) {
        frame();
        toasts.insert(toastKey());
    }
    EXPECT_THAT(toasts, testing::ElementsAre("", "Done_when_online"));
    EXPECT_EQ(*answer.all, std::vector{LoginPopup::Answer::SignedIn});
}

TEST_F(LoginScreen, CancelledLoginChangesNothing) {
    Game::In in(device());
    auto& panel = openLogin();
    EXPECT_FALSE(panel.AppleBtn.shown());
    openScreen<Login>().BtnClick_AppleLogin(); // fails, because this device has no Apple login
    press(panel.FbButton);
    app().back(); // closes the login dialog of the social network
    wait(1);
    EXPECT_EQ(scene(), LoginScene);
    EXPECT_FALSE(facebook().isFbLoggedIn());
    EXPECT_TRUE(panel.GuestButton.canTouch());

    app().back();
    wait(1);
    EXPECT_EQ(scene(), Exit) << "asks whether to leave the game";
    app().back();
    wait(1);
    EXPECT_EQ(scene(), LoginScene);
}

// The dialog can open again while a first login succeeds. Then home opens.
TEST_F(LoginScreen, LoginDialogDoesNotCoverTheNextScene) {
    Game::In in(device());
    auto& panel = openLogin();
    press(panel.FbButton);
    ASSERT_TRUE(findScreen<SocialPicker>());
    sceneManager().GoToMainMenu();
    wait(2);
    EXPECT_EQ(scene(), Home);
    EXPECT_FALSE(findScreen<SocialPicker>());
}

// After a slow sign-in, the welcome may open when the player has opened the login dialog again.
TEST_F(LoginScreen, LoginDialogStaysAboveOtherPopups) {
    Game::In in(guest());
    find<SocialNetwork>()->loginWithFacebook({});
    wait(1);
    app().make<WelcomePopup>();
    wait(1);
    EXPECT_EQ(app().screens().back(), findScreen<SocialPicker>())
        << "the dialog pauses the game, so a popup above it could never close";
}

TEST_F(LoginScreen, PromisedGemsArePaidOnce) {
    for (bool isFirstDevice : {true, false}) {
        Game::In in(device());
        EXPECT_EQ(openLogin().FreeGem.text(), std::to_string(SignInGems));
        press(openScreen<Login>().LoginPanel.FbButton);
        pickAccount(Asha, 3);
        EXPECT_EQ(scene(), Home);
        ASSERT_EQ(app().screens().back(), findScreen<WelcomePopup>());
        EXPECT_EQ(openScreen<WelcomePopup>().hasGift, isFirstDevice)
            << "Asha has claimed it on the first device";
        press(openScreen<WelcomePopup>().ClaimBtn);
        EXPECT_EQ(onlineStats().totalGems, StartGems + SignInGems);

        socialGems().Claim_FB_Login_Gems({}); // again
        wait(1);
        EXPECT_EQ(onlineStats().totalGems, StartGems + SignInGems);
    }
}

/// A result screen, with only its buttons to share the result.
struct ResultScreen : Screen {
    ResultScreen() : Screen("Result", Layer::Scene) { sharing.offerShare("Welcome_gift"); }
    ResultSharing sharing{*this};
};

TEST_F(LoginScreen, AResultScreenSignsInAndHandsOutTheGems) {
    Game::In in(guest());
    auto& sharing = app().make<ResultScreen>().sharing;
    press(sharing.FacebookBtn);
    pickAccount(Asha, 3);
    press(openScreen<WelcomePopup>().ClaimBtn);
    EXPECT_EQ(onlineStats().totalGems, StartGems + SignInGems);
    EXPECT_TRUE(sharing.FbShareBtn.shown());
}

TEST_F(LoginScreen, ServerWithoutASocialNetworkOffersNoSocialLogin) {
    data->social.clear();
    Game::In in(guest());
    EXPECT_EQ(facebook().fbSdkStatus, 0) << "the social network isn't available";
    EXPECT_FALSE(openLogin().FbButton.shown());
    auto& sharing = app().make<ResultScreen>().sharing;
    EXPECT_FALSE(sharing.FacebookBtn.shown());
    EXPECT_TRUE(sharing.ShareBtn.shown());
}

TEST_F(LoginScreen, ThePopupCoversTheChoicesUntilItIsAnswered) {
    Game::In in(guest());
    auto& panel = openLogin();
    Replies<LoginPopup::Answer> answer;
    matchByHand().PrivateRoomType = Room::Pair; // the player was searching for opponents with a friend
    EXPECT_EQ(app().make<LoginPopup>(answer, &panel).btnTxt.term(), "HOME")
        << "the button leads home, because this search can't continue";
    wait(1);
    EXPECT_FALSE(panel.shown());
    app().back(); // closes the popup
    wait(1);
    EXPECT_TRUE(panel.shown());
    EXPECT_EQ(scene(), LoginScene);
    EXPECT_EQ(answer.last(), LoginPopup::Answer::Closed);

    auto& popup = app().make<LoginPopup>(answer);
    wait(1);
    press(popup.FbButton);
    pickAccount(Ravi, 3);
    EXPECT_EQ(answer.last(), LoginPopup::Answer::SignedIn);
}

} // namespace
