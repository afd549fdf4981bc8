#include "FakeAudio.h"
#include "StandIn.h"
#include "backend/hub/AppleSignIn.h"
#include "backend/hub/HubPrefs.h"
#include "backend/login/SignInWorld.h"
#include "drive/Driver.h"
#include "drive/PairedCalls.h"
#include "home/feedback/Feedback.h"
#include "home/settings/AccountView.h"
#include "home/settings/LanguageManager.h"
#include "home/settings/SettingUi.h"
#include "platform/Device.h"
#include "records/MultiplayerStats_Node.h"
#include "server/numbers/SocialAccount.h"
#include "shared/Constants.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/prefs/FirstGamesPrefs.h"
#include "shared/prefs/PrefsRow.h"
#include "shared/prefs/SettingsPrefs.h"
#include "shared/prefs/VoicePrefs.h"
#include "shared/services/Sound.h"
#include "shared/services/Toasts.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"
#include "shell/developer/DeveloperAccess.h"
#include "shell/popups/PopupUi.h"

namespace {

using testing::Contains;
using testing::ElementsAre;

struct Settings : SignInWorld {
    static constexpr const char *Home = SceneManager::maineMenuSceneName2,
                                *Offline = "check_your_internet_and_try_again";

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
    app().make<PairedCalls>(std::make_shared<PairedCalls::CallMap>());
    VoicePrefs::IsVoiceActive = true;
    const std::pair<Toggle SettingUi::*, const Pref<bool>*> switches[] = {
        {&SettingUi::musicButton, &Prefs::IsMusicOn},
        {&SettingUi::sfxButton, &Prefs::IsSfxOn},
        {&SettingUi::ChatButton, &Prefs::IsChatOn},
        {&SettingUi::VoiceButton, &VoicePrefs::IsVoiceChatActiveFromBetOrSetting},
        {&SettingUi::HDAnimationButton, &Prefs::IsHighPerformanceOn}};
    for (auto [toggle, setting] : switches) {
        ASSERT_TRUE((openSettings().*toggle).press());
        auto& again = openSettings();
        for (auto [other, its] : switches) {
            EXPECT_EQ(its->get(), other != toggle) << its->row.name;
            EXPECT_EQ((again.*other).isOn, other != toggle) << its->row.name;
        }
        (again.*toggle).press();
        EXPECT_TRUE(setting->get());
    }
}

TEST_F(Settings, MusicSwitchPausesAndResumesTheMusic) {
    Game::In in(device());
    auto& audio = app().make<FakeAudio>();
    find<Sound>()->PlayHomeMusic();
    auto& settings = openSettings();
    for (auto* heard : {"pause music", "start home-music looped"}) {
        audio.heard.clear();
        settings.musicButton.press();
        EXPECT_THAT(audio.heard, Contains(heard));
    }
}

TEST_F(Settings, HomeShowsCoinsInTheChosenFormat) {
    auto& game = guest();
    Game::In in(game);
    setServerValue("default/Y/" + game.uid() + "/m",
                   Json::parse(recordText(MultiplayerStats_Node{.totalCoins = 1250000})));
    Prefs::TutorialAB = "B"; // a new player whose home is neither locked nor covered by a popup
    Driver driver(app());
    sceneManager().GoToMainMenu();
    wait(2);
    for (auto [button, coins] :
         {std::pair(&SettingUi::InNumberBtn, "1,250,000"), {&SettingUi::InMillianBtn, "1.25M"}}) {
        ASSERT_EQ(driver.run("press SettingBtn")["ok"], true);
        wait(0.5);
        auto& settings = openScreen<SettingUi>();
        EXPECT_NE(settings.inNumber, button == &SettingUi::InNumberBtn);
        press(settings.*button, 0);
        EXPECT_EQ(settings.inNumber, button == &SettingUi::InNumberBtn);
        press(settings.backBtn);
        EXPECT_THAT(driver.run("get topBar.coins").dump(), testing::HasSubstr(coins));
    }
}

TEST_F(Settings, FeedbackAndLegalPagesOpen) {
    struct Makers : Object, Feedback {
        Makers() { standIn<Feedback>(*this); }
        void ShowIssueDialogDropDown(const std::string& type, bool) override { subjects.push_back(type); }
        std::vector<std::string> subjects;
    };
    struct Browser : Object, DeviceActions {
        Browser() { provide<DeviceActions>(*this); }
        void openLink(const std::string& address) override { opened.push_back(address); }
        void share(const SharedContent&) override {}
        bool hasApp(const std::string&) const override { return false; }
        void capture(const std::string&, Reply<bool>) override {}
        void quit() override {}
        std::vector<std::string> opened;
    };
    Game::In in(device());
    auto& makers = app().make<Makers>();
    auto& browser = app().make<Browser>();
    auto& settings = openSettings();
    for (auto* button : {&settings.writeToUsBtn, &settings.privacyBtn, &settings.termsBtn}) press(*button, 0);
    EXPECT_THAT(makers.subjects, ElementsAre("Carrom | Feedback - "));
    EXPECT_THAT(browser.opened,
                ElementsAre(Constants::PRIVACY_POLICY_URL, Constants::TERMS_AND_CONDITIONS_URL));
    EXPECT_EQ(settings.versionText.text(), "CARROM ZELVAR V1.0");
    makers.destroy();
    EXPECT_FALSE(openSettings().writeToUsBtn.shown());
}

TEST_F(Settings, LanguageChangesImmediately) {
    struct Listener : Object {
        void languageChanged() override { ++changes; }
        int changes = 0;
    };
    Game::In in(device());
    auto& settings = openSettings();
    auto& listener = app().make<Listener>();
    press(settings.LanguageBtn);
    auto& rows = openScreen<LanguageManager>().LanguageHolder;
    ASSERT_EQ(rows.size(), 21u);
    press(rows[0].pickBtn, 0);
    EXPECT_EQ(listener.changes, 0) << "choosing the current language changes nothing";
    press(rows[5].pickBtn, 0);
    EXPECT_EQ(settings.title.text(), "Einstellungen");
    EXPECT_EQ(settings.LanguageLabel.text(), "Deutsch");
    EXPECT_EQ(rows[3].label.text(), "Türkçe");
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
    press(openScreen<AccountView>().FacebookLogin.button);
    goBack();
    EXPECT_FALSE(findScreen<PopupUi>());
    EXPECT_TRUE(findScreen<AccountView>() && hub().isUserFbLoggedIn());
    goBack();
    EXPECT_EQ(scene(), "Setting");
    userPrefs().TabNumber = 0;
    app().back();
    EXPECT_EQ(userPrefs().TabNumber, 2);
    wait(0.5);
    EXPECT_EQ(scene(), Home);
}

TEST_F(Settings, DeveloperSceneNeedsTenTapsAndTheCode) {
    Game::In in(device());
    if (!app().scenes().has("DebugScene")) app().scenes().add("DebugScene", [](Object&) {});
    EXPECT_FALSE(openSettings().Crashbtn.press()) << "without a configured code, the button is disabled";

    developerAccess().code = "k7Qx2m";
    openSettings().Crashbtn.press(); // each visit counts the taps from zero
    auto& settings = openSettings();
    settings.DebugInputField.text = "k7Qx2m";
    for (int tap = 1; tap <= 10; ++tap) {
        press(settings.Crashbtn, 0.1);
        ASSERT_EQ(scene(), "Setting");
        EXPECT_EQ(settings.DebugInputField.shown(), tap == 10);
    }
    for (auto* wrong : {"", "k7Qx2", "k7qx2m", "k7Qx2mm"}) {
        settings.DebugInputField.type(wrong);
        press(settings.Crashbtn, 0.1);
        ASSERT_FALSE(developerAccess().isGranted) << wrong;
    }
    settings.DebugInputField.type("k7Qx2m");
    press(settings.Crashbtn);
    EXPECT_TRUE(developerAccess().isGranted);
    EXPECT_EQ(scene(), "DebugScene");
}

// --- The account

struct Notes : Object, Toasts {
    Notes() { standIn<Toasts>(*this); }
    void ShowToast(const std::string& term, Text::Parameters, double) override { said.push_back(term); }
    std::vector<std::string> said;
};

struct SettingsAccount : Settings {
    struct Phone : Object, AppleSignIn {
        Phone() { provide<AppleSignIn>(*this); }
        void login(const std::string&, Reply<::AppleLogin> done) override {
            done({.userId = "001.ab.7", .displayName = "Kim", .idToken = "token"});
        }
        void credentialState(const std::string&, Reply<std::optional<CredentialState>> done) override {
            done(CredentialState::Authorized);
        }
    };
    SettingsAccount() {
        data->appleIdOf = [](auto&, auto&) { return std::string("001.ab.7"); };
    }
    AccountView& openAccount() {
        press(openSettings().AccountBtn, 0.5);
        return openScreen<AccountView>();
    }
    void leave(AccountView::Login& login, double thenSeconds = 3) {
        press(login.button, 0.5);
        press(openScreen<PopupUi>().YesBtn, thenSeconds);
    }
    /// Returns the text key on the button of a login. Empty if the button is hidden.
    static std::string offer(const AccountView::Login& login) {
        return login.shown() ? login.label.term() : "";
    }
};

TEST_F(SettingsAccount, AGuestSignsInAndIsWelcomedAtHome) {
    auto& game = guest();
    Game::In in(game);
    auto uid = game.uid();
    auto& view = openAccount();
    EXPECT_EQ(offer(view.FacebookLogin) + offer(view.AppleLogin), "Link");
    EXPECT_TRUE(view.benefit.shown());
    press(view.FacebookLogin.button, 0.5);
    goBack(); // the player cancels the sign-in
    ASSERT_EQ(scene(), "Setting");
    press(view.FacebookLogin.button, 0);
    pick(Asha, 4);
    EXPECT_EQ(scene(), Home);
    EXPECT_EQ(game.uid(), uid);
    EXPECT_THAT(Driver(app()).run("screens").dump(), testing::HasSubstr("WelcomePopup"));

    auto& again = openAccount();
    EXPECT_EQ(offer(again.FacebookLogin) + offer(again.AppleLogin), "signout");
    EXPECT_EQ(again.player.AccountText.term(), "faecbook_account");
    EXPECT_FALSE(again.benefit.shown());
}

TEST_F(SettingsAccount, SocialSignInIsHiddenIfNotConfigured) {
    data->social.clear();
    Game::In in(guest());
    auto& view = openAccount();
    EXPECT_FALSE(view.FacebookLogin.shown() || view.benefit.shown());
}

TEST_F(SettingsAccount, BackDoesNothingWhileTwoAccountsAreCompared) {
    signedInPlayer(Asha);
    Game::In in(guest());
    press(openAccount().FacebookLogin.button, 0);
    pick(Asha);
    goBack();
    EXPECT_TRUE(findScreen<StatsComparisonPopup>() && findScreen<AccountView>());
    choose(true);
    EXPECT_EQ(scene(), Home);
    EXPECT_EQ(played(), std::pair(3, 2));
}

TEST_F(SettingsAccount, SlowSignInUnblocksTheScreenAndStillSucceeds) {
    Game::In in(guest());
    auto& view = openAccount();
    press(view.FacebookLogin.button, 0);
    pick(Asha, 0);
    while (!facebook().isFbLoggedIn()) frame();
    waitWithoutServer(11);
    press(view.closeBtn, 0);
    waitWithoutServer(0.5);
    EXPECT_EQ(scene(), "Setting");
    wait(10);
    EXPECT_TRUE(hub().isUserFbLoggedIn());
    EXPECT_EQ(scene(), Home);
}

TEST_F(SettingsAccount, FirstLoginIsUnlinkedAndTheLastSignsOut) {
    for (bool appleFirst : {false, true}) {
        SCOPED_TRACE(appleFirst);
        for (auto& before : games) before.app.reset();
        server = makeServer(std::make_unique<MemoryStorage>());
        auto& game = signedInPlayer(Asha);
        Game::In in(game);
        auto uid = game.uid();
        app().make<Phone>();
        openAccount().BtnClick_AppleLogin();
        wait(3);
        ASSERT_EQ(scene(), Home);
        auto first = &AccountView::FacebookLogin, last = &AccountView::AppleLogin;
        if (appleFirst) std::swap(first, last);

        auto& both = openAccount();
        EXPECT_EQ(offer(both.*first) + offer(both.*last), "UnlinkUnlink");
        leave(both.*first);
        EXPECT_EQ(scene(), Home);
        EXPECT_EQ(game.uid(), uid);
        EXPECT_EQ(serverValue("default/E/" + uid + "/ap"), appleFirst ? "1" : "2");
        EXPECT_EQ(serverValue("presence/P/" + uid), 1);
        EXPECT_EQ(facebook().isFbLoggedIn(), appleFirst);
        EXPECT_EQ(Prefs::AppleUserId == "", appleFirst);

        auto& one = openAccount();
        EXPECT_EQ(offer(one.*first) + offer(one.*last), appleFirst ? "signout" : "Linksignout");
        leave(one.*last);
        EXPECT_EQ(scene(), Home);
        EXPECT_TRUE(hub().isUserGuestLoggedIn());
        EXPECT_NE(game.uid(), uid);
        EXPECT_EQ(played().first, 0);
        EXPECT_FALSE(facebook().isFbLoggedIn() || Prefs::AppleUserId != "" || Prefs::HasSignedOut);
        EXPECT_EQ(serverValue("presence/P/" + uid), 0);
        EXPECT_EQ(app().failures(), 0);
    }
}

TEST_F(SettingsAccount, SignOutWaitsUntilTheServerHasTheStatistics) {
    auto& game = signedInPlayer(Asha);
    Game::In in(game);
    auto uid = game.uid();
    auto& notes = app().make<Notes>();
    auto& view = openAccount();

    // The connection is lost while the app asks the player to confirm the sign-out. Then the app must only
    // report that it is offline.
    press(view.FacebookLogin.button, 0.5);
    game.connector().isOffline = true;
    play(9, 4);
    press(openScreen<PopupUi>().YesBtn);
    press(view.FacebookLogin.button);
    EXPECT_FALSE(findScreen<PopupUi>());
    EXPECT_THAT(notes.said, ElementsAre(Offline, Offline));

    // The connection is back, but the server answers the sign-out only after the timeout. The late answer
    // must not sign the player out.
    game.connector().isOffline = false;
    auto asleep = std::move(server);
    wait(1.5);
    leave(view.FacebookLogin, 11);
    server = std::move(asleep);
    wait(10);
    EXPECT_EQ(notes.said.size(), 3u);
    ASSERT_EQ(game.uid(), uid);
    EXPECT_EQ(played(), std::pair(9, 4));

    leave(view.FacebookLogin);
    EXPECT_NE(game.uid(), uid);
    EXPECT_EQ(progressOnServer(uid), std::pair(9, 4));
}

TEST_F(SettingsAccount, SignOutFirstSendsMatchesPlayedBeforeTheRecordLoaded) {
    auto& game = signedInPlayer(Asha);
    Game::In in(game);
    auto uid = game.uid();
    Prefs::StatsLoadedFor = "";
    statsSync().stopListening();
    play(9, 4);
    ASSERT_EQ(progressOnServer(uid), std::pair(3, 2));
    leave(openAccount().FacebookLogin);
    EXPECT_NE(game.uid(), uid);
    EXPECT_EQ(progressOnServer(uid), std::pair(9, 4));
}

} // namespace
