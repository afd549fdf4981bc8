#include "backend/login/SignInFlow.h"
#include "backend/login/SignInWorld.h"
#include "platform/Crypto.h"
#include "records/AuthUser.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/session/PlayerIdentity.h"
#include "shell/SceneManager.h"
#include "shell/popups/PopupUi.h"

namespace {

using enum SignInFlow::Outcome;
using State = AppleSignIn::CredentialState;

/// A fake Apple sign-in. Its token contains the user's id and the nonce of the request.
struct Phone : Object, AppleSignIn {
    Phone() { provide<AppleSignIn>(*this); }
    void login(const std::string& hashedNonce, Reply<AppleLogin> done) override {
        done({.userId = "001.ab.7", .displayName = name, .idToken = "001.ab.7 " + hashedNonce});
    }
    void credentialState(const std::string&, Reply<std::optional<CredentialState>> done) override {
        done(state);
    }
    std::string name = "Kim";
    std::optional<CredentialState> state = CredentialState::Authorized;
};

struct Apple : SignInWorld {
    Apple() {
        data->appleIdOf = [](const std::string& token, const std::string& nonce) {
            return token.ends_with(" " + sha256Text(nonce)) ? token.substr(0, token.find(' ')) : "";
        };
    }
    void withApple() {
        if (!find<AppleSignIn>()) app().make<Phone>();
        outcomes.clear();
        SignInFlow::withApple(&hub(), [this](auto outcome) { outcomes.push_back(outcome); });
        wait(2);
    }
    std::string appleMember() {
        Game::In in(guest());
        play(3, 2);
        withApple();
        return hub().getCurrentUserId();
    }
    std::vector<SignInFlow::Outcome> outcomes;
};

TEST(AppleNonce, HasTheRightLengthAndCharacters) {
    EXPECT_THROW(SignInWithAppleCallback::GenerateRandomString(0), std::invalid_argument);
    auto text = SignInWithAppleCallback::GenerateRandomString(3000);
    EXPECT_EQ(text.size(), 3000u);
    EXPECT_THAT(text, testing::MatchesRegex("[0-9A-VXYZa-z._-]*"));
    EXPECT_EQ(std::set(text.begin(), text.end()).size(), 64u);
}

TEST_F(Apple, SignInLinksAGuestAndMergesProgressOfANewDevice) {
    auto uid = appleMember();
    EXPECT_EQ(outcomes, std::vector{SignedIn});
    auto record = serverValue("default/E/" + uid);
    EXPECT_EQ((Json{record["n"], record["p"], record["f"], record["ap"]}).dump(), R"(["Kim","2","","2"])");
    EXPECT_EQ(serverValue("buddy/F/001~ab~7"), uid);

    auto& game = device();
    Game::In in(game);
    play(8, 1);
    app().make<Phone>().name = "";
    withApple();
    EXPECT_EQ(game.uid(), uid);
    EXPECT_EQ(PlayerIdentity::MyName(), "Kim");
    EXPECT_EQ(progressOnServer(uid), std::pair(3 + 8, 2));
}

TEST_F(Apple, AFailedLinkKeepsTheGuest) {
    appleMember();
    auto& game = guest();
    Game::In in(game);
    auto uid = game.uid();
    game.connector().isOffline = true;
    wait(1);
    withApple();
    game.connector().isOffline = false;
    wait(2);
    EXPECT_EQ(outcomes, std::vector{Failed});
    EXPECT_EQ(game.uid(), uid);
    EXPECT_TRUE(hub().isUserGuestLoggedIn());
    EXPECT_EQ(Prefs::AppleUserId.get(), "");
}

TEST_F(Apple, AConflictShowsTheOtherAccountsOwnName) {
    auto other = appleMember();
    setServerValue("default/E/" + other + "/n", "Striker");
    auto& game = signedInPlayer(Asha);
    Game::In in(game);
    withApple();
    EXPECT_EQ(openScreen<StatsComparisonPopup>().otherAccount.ProfileName.text(), "Striker");
    choose(true);
    EXPECT_EQ(outcomes, std::vector{SignedIn});
    EXPECT_EQ(game.uid(), other);
    EXPECT_FALSE(facebook().isFbLoggedIn());
    EXPECT_EQ(PlayerIdentity::UserData()->provider, "2");
    EXPECT_EQ(PlayerIdentity::MyName(), "Striker");
}

TEST_F(Apple, MemberMayStayIfTheOtherAccountIsUnknown) {
    auto other = appleMember();
    setServerValue("buddy/F/001~ab~7", nullptr);
    auto& game = signedInPlayer(Asha);
    Game::In in(game);
    auto own = game.uid();
    for (bool leaves : {false, true}) {
        withApple();
        auto& notice = openScreen<PopupUi>();
        EXPECT_EQ(notice.YesText.term(), "logout_login");
        press(leaves ? notice.YesBtn : notice.closeBtn);
        EXPECT_EQ(game.uid(), leaves ? other : own);
        EXPECT_EQ(Prefs::AppleUserId.get(), leaves ? "001.ab.7" : "");
    }
}

TEST_F(Apple, StartKeepsOnlyValidLogins) {
    const struct {
        bool wasSocial, isSocial;
        std::optional<State> state;
        const char* providers; ///< empty if the player is signed out
    } cases[] = {
        {false, false, State::Authorized, "2"}, {false, false, {}, "2"},
        {false, false, State::Revoked, ""},     {true, true, State::NotFound, "1,2"},
        {true, true, State::Revoked, "1"},      {true, false, State::Authorized, "2"},
        {true, false, State::Revoked, ""},
    };
    for (int row = 0; auto& [wasSocial, isSocial, state, providers] : cases) {
        SCOPED_TRACE(row++);
        for (auto& before : games) before.app.reset();
        server = makeServer(std::make_unique<MemoryStorage>());
        auto& game = wasSocial ? signedInPlayer(Asha, true) : guest(true);
        {
            Game::In in(game);
            withApple();
            if (!isSocial) facebook().forgetLogin();
        }
        restart(game);
        game.app->make<Phone>().state = state;
        startGame(*game.app);
        wait(2);
        Game::In in(game);
        EXPECT_EQ(PlayerIdentity::UserData().value_or(AuthUser()).allProvider, providers);
        EXPECT_EQ(SceneManager::GetCurrentSceneName() == "LoginScene", !*providers);
        if (*providers) {
            EXPECT_EQ(serverValue("default/E/" + game.uid() + "/ap"), providers);
            EXPECT_EQ(serverValue("presence/P/" + game.uid()), 1);
        }
        EXPECT_EQ(app().failures(), 0);
    }
}

} // namespace
