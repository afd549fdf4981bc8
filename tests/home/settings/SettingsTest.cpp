#include "FakeAudio.h"
#include "FakePhone.h"
#include "RecordedToasts.h"
#include "ReplaceService.h"
#include "backend/hub/AppleSignIn.h"
#include "backend/hub/HubPrefs.h"
#include "backend/login/SignInWorld.h"
#include "drive/Driver.h"
#include "drive/PairedCalls.h"
#include "home/feedback/Feedback.h"
#include "home/settings/AccountView.h"
#include "home/settings/LanguageManager.h"
#include "home/settings/SettingUi.h"
#include "server/numbers/SocialAccount.h"
#include "shared/Constants.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/prefs/FirstGamesPrefs.h"
#include "shared/prefs/PrefsRow.h"
#include "shared/prefs/SettingsPrefs.h"
#include "shared/prefs/VoicePrefs.h"
#include "shared/services/Sound.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"
#include "shell/developer/DeveloperAccess.h"
#include "shell/home/HomePage.h"
#include "shell/popups/PopupUi.h"

namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

/// Fixture for the settings scene. Most tests use a device without an account.
struct Settings : SignInWorld {
    static constexpr const char *HomeScene = SceneManager::maineMenuSceneName2,
                                *SettingsScene = SceneManager::settingSceneName;

    SettingUi& openSettings() {
        sceneManager().GoToSetting();
        wait(0.5);
        return openScreen<SettingUi>();
    }
    static std::string scene() { return SceneManager::GetCurrentSceneName(); }
    void goBack() {
        app().back();
        wait(0.5);
    }
};

TEST_F(Settings, EachSwitchChangesAndStoresItsSetting) {
    Game::In in(device());
    // Without voice calls, their switch is hidden.
    app().make<PairedCalls>(std::make_shared<PairedCalls::CallMap>());
    VoicePrefs::IsVoiceActive = true;
    const struct {
        Toggle SettingUi::*toggle;
        const Pref<bool>& setting;
    } switches[] = {{&SettingUi::musicButton, Prefs::IsMusicOn},
                    {&SettingUi::sfxButton, Prefs::IsSfxOn},
                    {&SettingUi::ChatButton, Prefs::IsChatOn},
                    {&SettingUi::VoiceButton, VoicePrefs::IsVoiceChatActiveFromBetOrSetting},
                    {&SettingUi::HDAnimationButton, Prefs::IsHighPerformanceOn}};
    for (auto& pressed : switches) { // all switches are on at first
        ASSERT_TRUE((openSettings().*pressed.toggle).press());
        auto& reopened = openSettings();
        for (auto& each : switches) {
            bool isOn = &each != &pressed;
            EXPECT_EQ(each.setting.get(), isOn) << each.setting.row.name;
            EXPECT_EQ((reopened.*each.toggle).isOn, isOn) << each.setting.row.name;
        }
        (reopened.*pressed.toggle).press();
        EXPECT_TRUE(pressed.setting.get());
    }
}

TEST_F(Settings, MusicSwitchPausesAndResumesTheMusic) {
    Game::In in(device());
    auto& audio = app().make<FakeAudio>();
    find<Sound>()->PlayHomeMusic();
    auto& settings = openSettings();
    for (auto* effect : {"pause music", "start home-music looped"}) {
        audio.calls.clear();
        settings.musicButton.press();
        EXPECT_THAT(audio.calls, Contains(effect));
    }
}

TEST_F(Settings, HomeShowsCoinsInTheChosenFormat) {
    auto& game = guest();
    Game::In in(game);
    setCoinsOnServer(game.uid(), 1'250'000);
    Prefs::TutorialAB = "B"; // a new player whose home is neither locked nor covered by a popup
    Driver driver(app());
    sceneManager().GoToMainMenu();
    wait(2);
    const struct {
        Button SettingUi::*button;
        bool isInNumber;
        const char* coinsAtHome;
    } formats[] = {{.button = &SettingUi::InNumberBtn, .isInNumber = true, .coinsAtHome = "1,250,000"},
                   {.button = &SettingUi::InMillianBtn, .isInNumber = false, .coinsAtHome = "1.25M"}};
    for (auto& format : formats) {
        ASSERT_EQ(driver.run("press SettingBtn")["ok"], true);
        wait(0.5);
        auto& settings = openScreen<SettingUi>();
        EXPECT_NE(settings.inNumber, format.isInNumber) << "the other format was chosen before";
        press(settings.*format.button, 0);
        EXPECT_EQ(settings.inNumber, format.isInNumber);
        press(settings.backBtn);
        EXPECT_THAT(driver.run("get topBar.coins").dump(), HasSubstr(format.coinsAtHome));
    }
}

TEST_F(Settings, FeedbackAndLegalPagesOpen) {
    struct FeedbackForm : Object, Feedback {
        FeedbackForm() { replaceService<Feedback>(*this); }
        void ShowIssueDialogDropDown(const std::string& subject, bool) override {
            openedFor.push_back(subject);
        }
        std::vector<std::string> openedFor;
    };
    Game::In in(device());
    auto& feedback = app().make<FeedbackForm>();
    auto& phone = app().make<FakePhone>();
    auto& settings = openSettings();
    for (auto* button : {&settings.writeToUsBtn, &settings.privacyBtn, &settings.termsBtn}) press(*button, 0);
    EXPECT_THAT(feedback.openedFor, ElementsAre("Carrom | Feedback - "));
    EXPECT_THAT(phone.openedLinks,
                ElementsAre(Constants::PRIVACY_POLICY_URL, Constants::TERMS_AND_CONDITIONS_URL));
    EXPECT_EQ(settings.versionText.text(), "CARROM ZELVAR V1.0");

    feedback.destroy();
    EXPECT_FALSE(openSettings().writeToUsBtn.shown()) << "without the form, there is no button for it";
}

TEST_F(Settings, LanguageChangesImmediately) {
    struct Listener : Object {
        void languageChanged() override { ++changes; }
        int changes = 0;
    };
    constexpr size_t English = 0, Turkish = 3, German = 5; // rows of the list
    Game::In in(device());
    auto& settings = openSettings();
    auto& listener = app().make<Listener>();
    press(settings.LanguageBtn);
    auto& rows = openScreen<LanguageManager>().LanguageHolder;
    ASSERT_EQ(rows.size(), 21u);
    press(rows[English].pickBtn, 0);
    EXPECT_EQ(listener.changes, 0) << "choosing the current language changes nothing";

    press(rows[German].pickBtn, 0);
    EXPECT_EQ(settings.title.text(), "Einstellungen");
    EXPECT_EQ(settings.LanguageLabel.text(), "Deutsch");
    EXPECT_EQ(rows[Turkish].label.text(), "Türkçe") << "each language keeps its own name";
    for (auto& row : rows) EXPECT_EQ(row.isCurrent, row.language == "German") << row.language;
}

TEST_F(Settings, BackClosesOneScreenAtATime) {
    Game::In in(signedInPlayer(Asha));
    auto& settings = openSettings();
    press(settings.AccountBtn);
    settings.OpenLanguageSetting();
    wait(0.5);
    goBack();
    EXPECT_FALSE(findScreen<LanguageManager>());

    press(openScreen<AccountView>().FacebookLogin.button); // asks whether the player wants to sign out
    goBack();
    EXPECT_FALSE(findScreen<PopupUi>());
    EXPECT_TRUE(findScreen<AccountView>() && hub().isUserFbLoggedIn());
    goBack();
    EXPECT_EQ(scene(), SettingsScene);

    userPrefs().TabNumber = TabNumber::Shop; // the page of home that was open last
    app().back();
    EXPECT_EQ(userPrefs().TabNumber, TabNumber::Home);
    wait(0.5);
    EXPECT_EQ(scene(), HomeScene);
}

// `Crashbtn` is the hidden way to the developers' scene. After ten taps, it shows a field for the code.
TEST_F(Settings, DeveloperSceneNeedsTenTapsAndTheCode) {
    Game::In in(device());
    const char *code = "k7Qx2m", *developerScene = SceneManager::DebugSceneName;
    if (!app().scenes().has(developerScene)) app().scenes().add(developerScene, [](Object&) {});
    EXPECT_FALSE(openSettings().Crashbtn.press()) << "without a configured code, the button is disabled";

    developerAccess().code = code;
    openSettings().Crashbtn.press(); // each visit counts the taps from zero
    auto& settings = openSettings();
    settings.DebugInputField.text = code; // has no effect while the field is hidden
    for (int tap = 1; tap <= 10; ++tap) {
        press(settings.Crashbtn, 0.1);
        ASSERT_EQ(scene(), SettingsScene);
        EXPECT_EQ(settings.DebugInputField.shown(), tap == 10);
    }
    for (auto* wrong : {"", "k7Qx2", "k7qx2m", "k7Qx2mm"}) {
        settings.DebugInputField.type(wrong);
        press(settings.Crashbtn, 0.1);
        ASSERT_FALSE(developerAccess().isGranted) << wrong;
    }
    settings.DebugInputField.type(code);
    press(settings.Crashbtn);
    EXPECT_TRUE(developerAccess().isGranted);
    EXPECT_EQ(scene(), developerScene);
}

// --- The account

/// Fixture for the list of the account's logins. Each login has a button that links it, removes it
/// ("Unlink"), or signs the player out if it is the only one.
struct SettingsAccount : Settings {
    static constexpr const char* AppleId = "001.ab.7";
    /// The remaining login of an account, as stored in the server's records.
    static constexpr const char *SocialNetwork = "1", *Apple = "2";

    struct FakeAppleSignIn : Object, AppleSignIn {
        FakeAppleSignIn() { provide<AppleSignIn>(*this); }
        void login(const std::string&, Reply<::AppleLogin> done) override {
            done({.userId = AppleId, .displayName = "Kim", .idToken = "token"});
        }
        void credentialState(const std::string&, Reply<std::optional<CredentialState>> done) override {
            done(CredentialState::Authorized);
        }
    };
    SettingsAccount() {
        data->appleIdOf = [](auto&, auto&) { return std::string(AppleId); };
    }
    AccountView& openAccount() {
        press(openSettings().AccountBtn, 0.5);
        return openScreen<AccountView>();
    }
    /// Removes a login, or signs the player out if it is the only one.
    void removeLogin(AccountView::Login& login, double thenSeconds = 3) {
        press(login.button, 0.5);
        press(openScreen<PopupUi>().YesBtn, thenSeconds);
    }
    /// Returns the text key on the button of a login. Empty if the button is hidden.
    static std::string buttonText(const AccountView::Login& login) {
        return login.shown() ? login.label.term() : "";
    }
};

TEST_F(SettingsAccount, AGuestSignsInAndIsWelcomedAtHome) {
    auto& game = guest();
    Game::In in(game);
    auto uid = game.uid();
    auto& view = openAccount();
    EXPECT_EQ(buttonText(view.FacebookLogin), "Link");
    EXPECT_EQ(buttonText(view.AppleLogin), "") << "an Apple login can't be added, only removed";
    EXPECT_TRUE(view.benefit.shown()) << "the text with the advantages of a login";

    press(view.FacebookLogin.button, 0.5);
    goBack(); // the player cancels the sign-in
    ASSERT_EQ(scene(), SettingsScene);
    press(view.FacebookLogin.button, 0);
    pickAccount(Asha, 4);
    EXPECT_EQ(scene(), HomeScene);
    EXPECT_EQ(game.uid(), uid) << "the login was linked to the guest's account";
    EXPECT_THAT(Driver(app()).run("screens").dump(), HasSubstr("WelcomePopup"));

    auto& reopened = openAccount();
    EXPECT_EQ(buttonText(reopened.FacebookLogin), "signout");
    EXPECT_EQ(buttonText(reopened.AppleLogin), "");
    EXPECT_EQ(reopened.player.AccountText.term(), "faecbook_account");
    EXPECT_FALSE(reopened.benefit.shown());
}

TEST_F(SettingsAccount, SocialSignInIsHiddenIfNotConfigured) {
    data->social.clear();
    Game::In in(guest());
    auto& view = openAccount();
    EXPECT_FALSE(view.FacebookLogin.shown());
    EXPECT_FALSE(view.benefit.shown());
}

TEST_F(SettingsAccount, BackDoesNothingWhileTwoAccountsAreCompared) {
    signedInPlayer(Asha);
    Game::In in(guest());
    press(openAccount().FacebookLogin.button, 0);
    pickAccount(Asha); // the login belongs to the account of the other device
    goBack();
    EXPECT_TRUE(findScreen<StatsComparisonPopup>() && findScreen<AccountView>());
    chooseAccount(OtherAccount);
    EXPECT_EQ(scene(), HomeScene);
    EXPECT_EQ(progress(), PlayedAsGuest) << "the progress of the other account";
}

TEST_F(SettingsAccount, SlowSignInUnblocksTheScreenAndStillSucceeds) {
    Game::In in(guest());
    auto& view = openAccount();
    press(view.FacebookLogin.button, 0);
    pickAccount(Asha, 0);
    while (!facebook().isFbLoggedIn()) frame();
    waitWithoutServer(11); // longer than the app blocks the screen
    press(view.closeBtn, 0);
    waitWithoutServer(0.5);
    EXPECT_EQ(scene(), SettingsScene);

    wait(10);
    EXPECT_TRUE(hub().isUserFbLoggedIn());
    EXPECT_EQ(scene(), HomeScene);
}

// The player has both logins, and removes one after the other, in either order.
TEST_F(SettingsAccount, FirstLoginIsUnlinkedAndTheLastSignsOut) {
    for (bool isAppleFirst : {false, true}) {
        SCOPED_TRACE(isAppleFirst ? "Apple first" : "social network first");
        for (auto& earlier : games) earlier.app.reset();
        server = makeServer(std::make_unique<MemoryStorage>());
        auto& game = signedInPlayer(Asha);
        Game::In in(game);
        auto uid = game.uid();
        app().make<FakeAppleSignIn>();
        openAccount().BtnClick_AppleLogin();
        wait(3);
        ASSERT_EQ(scene(), HomeScene);
        auto first = &AccountView::FacebookLogin, last = &AccountView::AppleLogin;
        if (isAppleFirst) std::swap(first, last);

        auto& bothLinked = openAccount();
        EXPECT_EQ(buttonText(bothLinked.*first), "Unlink");
        EXPECT_EQ(buttonText(bothLinked.*last), "Unlink");
        removeLogin(bothLinked.*first);
        EXPECT_EQ(scene(), HomeScene);
        EXPECT_EQ(game.uid(), uid) << "the player is still signed in";
        EXPECT_EQ(profileOnServer(uid).allProvider, isAppleFirst ? SocialNetwork : Apple);
        EXPECT_EQ(presenceOnServer(uid), AtHome);
        EXPECT_EQ(facebook().isFbLoggedIn(), isAppleFirst);
        EXPECT_EQ(Prefs::AppleUserId == "", isAppleFirst);

        auto& oneLinked = openAccount();
        const char* appleCannotBeLinkedAgain = "";
        EXPECT_EQ(buttonText(oneLinked.*first), isAppleFirst ? appleCannotBeLinkedAgain : "Link");
        EXPECT_EQ(buttonText(oneLinked.*last), "signout");
        removeLogin(oneLinked.*last);
        EXPECT_EQ(scene(), HomeScene);
        EXPECT_TRUE(hub().isUserGuestLoggedIn());
        EXPECT_NE(game.uid(), uid) << "the player is a new guest";
        EXPECT_EQ(progress().first, 0) << "who hasn't played yet";
        EXPECT_FALSE(facebook().isFbLoggedIn() || Prefs::AppleUserId != "" || Prefs::HasSignedOut);
        EXPECT_EQ(presenceOnServer(uid), Away);
        EXPECT_EQ(app().failures(), 0);
    }
}

TEST_F(SettingsAccount, SignOutWaitsUntilTheServerHasTheStatistics) {
    const auto newProgress = matchesAndLevels(9, 4);
    const char* offlineMessage = "check_your_internet_and_try_again";
    auto& game = signedInPlayer(Asha);
    Game::In in(game);
    auto uid = game.uid();
    auto& toasts = app().make<RecordedToasts>().all;
    auto& view = openAccount();

    // The connection is lost while the app asks the player to confirm the sign-out. Then the app must only
    // report that it is offline.
    press(view.FacebookLogin.button, 0.5);
    game.connector().isOffline = true;
    setProgress(newProgress.first, newProgress.second);
    press(openScreen<PopupUi>().YesBtn);
    press(view.FacebookLogin.button);
    EXPECT_FALSE(findScreen<PopupUi>());
    EXPECT_THAT(toasts, ElementsAre(offlineMessage, offlineMessage));

    // The connection is back, but the server answers the sign-out only after the timeout. The late answer
    // must not sign the player out.
    game.connector().isOffline = false;
    auto pausedServer = std::move(server);
    wait(1.5);
    removeLogin(view.FacebookLogin, 11);
    server = std::move(pausedServer);
    wait(10);
    EXPECT_EQ(toasts.size(), 3u) << "the player also sees that the server didn't answer";
    ASSERT_EQ(game.uid(), uid);
    EXPECT_EQ(progress(), newProgress);

    removeLogin(view.FacebookLogin);
    EXPECT_NE(game.uid(), uid);
    EXPECT_EQ(progressOnServer(uid), newProgress);
}

TEST_F(SettingsAccount, SignOutFirstSendsMatchesPlayedBeforeTheRecordLoaded) {
    auto& game = signedInPlayer(Asha);
    Game::In in(game);
    auto uid = game.uid();
    // As long as the server's record of the player isn't loaded, new matches are stored on the device only.
    Prefs::StatsLoadedFor = "";
    statsSync().stopListening();
    setProgress(/*matches=*/9, /*levels=*/4);
    ASSERT_EQ(progressOnServer(uid), PlayedAsGuest) << "the server doesn't know the new matches yet";

    removeLogin(openAccount().FacebookLogin);
    EXPECT_NE(game.uid(), uid);
    EXPECT_EQ(progressOnServer(uid), matchesAndLevels(9, 4));
}

} // namespace
