/*
 * Runs Apple sign-in against a test server and checks which account, name, progress and stored
 * logins are left afterwards. `FakeApple` answers at once with a token made of the user's id and
 * the hashed nonce, and the fixture's `appleIdOf` takes that token apart on the server's side.
 * `createAppleAccount` gives Kim's login an account, which other devices then merge with or
 * collide with. The fixture's sign-in clears `outcomes` first, so comparing the whole vector also
 * shows that exactly one reply came.
 */
#include "backend/cloud/Cloud.h"
#include "backend/hub/UserRecords.h"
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
using AppleState = AppleSignIn::CredentialState;

constexpr const char* KimsAppleId = "001.ab.7";

/// A fake Apple sign-in, in which Kim logs in. Its token contains the user's id and the nonce of the request.
struct FakeApple : Object, AppleSignIn {
    FakeApple() { provide<AppleSignIn>(*this); }
    void login(const std::string& hashedNonce, Reply<AppleLogin> done) override {
        done({.userId = KimsAppleId,
              .displayName = name,
              .idToken = std::string(KimsAppleId) + " " + hashedNonce});
    }
    void credentialState(const std::string&, Reply<std::optional<CredentialState>> done) override {
        done(state);
    }
    std::string name = "Kim";
    std::optional<CredentialState> state = CredentialState::Authorized;
};

struct Apple : SignInWorld {
    Apple() {
        // Plays the server's check of a token such as "001.ab.7 <hash>". The server gets the nonce
        // unhashed, so it hashes it and compares the result with the token's end. If they match,
        // the text before the first space, "001.ab.7", is the user's id; otherwise the id is
        // empty.
        data->appleIdOf = [](const std::string& token, const std::string& nonce) {
            return token.ends_with(" " + sha256Text(nonce)) ? token.substr(0, token.find(' ')) : "";
        };
    }
    /// Signs in to the game with Kim's Apple login, and stores the result in `outcomes`.
    void signInWithApple() {
        // A test that needs other answers must make its own `FakeApple` before calling this,
        // because an existing one is kept.
        if (!find<AppleSignIn>()) app().make<FakeApple>();
        outcomes.clear();
        SignInFlow::withApple(&hub(), [this](auto outcome) { outcomes.push_back(outcome); });
        wait(2);
    }
    /// Links Kim's Apple login to the account of a new guest, who has already played `PlayedAsGuest`. Returns
    /// the account's id.
    std::string createAppleAccount() {
        Game::In in(guest());
        setProgress(PlayedAsGuest.first, PlayedAsGuest.second);
        signInWithApple();
        return hub().getCurrentUserId();
    }
    std::vector<SignInFlow::Outcome> outcomes;
};

TEST(AppleNonce, HasTheRightLengthAndCharacters) {
    EXPECT_THROW(SignInWithAppleCallback::GenerateRandomString(/*length=*/0), std::invalid_argument);
    auto text = SignInWithAppleCallback::GenerateRandomString(3000);
    EXPECT_EQ(text.size(), 3000u);
    // The pattern allows 10 digits, 25 capitals (no W), 26 small letters and 3 signs, which gives
    // the 64 checked below. With 3000 evenly drawn characters, the chance that one of them is
    // missing is negligible.
    EXPECT_THAT(text, testing::MatchesRegex("[0-9A-VXYZa-z._-]*"));
    EXPECT_EQ(std::set(text.begin(), text.end()).size(), 64u) << "each allowed character occurs";
}

TEST_F(Apple, SignInLinksAGuestAndMergesProgressOfANewDevice) {
    auto uid = createAppleAccount();
    EXPECT_EQ(outcomes, std::vector{SignedIn});
    auto profile = profileOnServer(uid);
    EXPECT_EQ(profile.name, "Kim");
    EXPECT_EQ(profile.provider, AuthUser::Apple);
    EXPECT_EQ(profile.allProvider, AuthUser::Apple);
    EXPECT_EQ(profile.fbId, "") << "no login at the social network";
    EXPECT_EQ(serverValue("buddy/F/001~ab~7"), uid) << "Kim's id at Apple. Keys can't contain dots";

    auto& newDevice = device();
    Game::In in(newDevice);
    setProgress(/*matches=*/8, /*levels=*/1);
    app().make<FakeApple>().name = ""; // Apple sends the name only with the first login
    signInWithApple();
    EXPECT_EQ(newDevice.uid(), uid);
    EXPECT_EQ(PlayerIdentity::MyName(), "Kim");
    EXPECT_EQ(progressOnServer(uid), matchesAndLevels(PlayedAsGuest.first + 8, PlayedAsGuest.second))
        << "all matches, and the better of the levels";
}

TEST_F(Apple, AFailedLinkKeepsTheGuest) {
    createAppleAccount();
    auto& game = guest();
    Game::In in(game);
    auto uid = game.uid();

    game.connector().isOffline = true;
    wait(1);
    signInWithApple();
    // Going online again before the checks gives a sign-in that was left pending the chance to
    // run. The guest must still be unchanged after that.
    game.connector().isOffline = false;
    wait(2);

    EXPECT_EQ(outcomes, std::vector{Failed});
    EXPECT_EQ(game.uid(), uid);
    EXPECT_TRUE(hub().isUserGuestLoggedIn());
    EXPECT_EQ(Prefs::AppleUserId.get(), "");
}

// Apple sends the user's name only with the first login.
TEST_F(Apple, InterruptedLinkKeepsThePlayersName) {
    auto& game = guest(StoresData);
    {
        Game::In in(game);
        updateUserInfo("Queen", "5", "IN", {});
        wait(1);
        app().make<FakeApple>();
        // Calls the flow directly, because `signInWithApple` would wait until the sign-in is
        // complete. The loop below stops in the first frame in which the account has a provider,
        // so the game is killed right after the link.
        SignInFlow::withApple(&hub(), [](auto) {});
        while (cloud().auth.user()->providers.empty()) frame();
    }
    killAndStart(game);
    Game::In in(signIn(game));
    // Without a name from Apple, "Queen" can only come from what the game had stored before the
    // interruption.
    app().make<FakeApple>().name = "";
    signInWithApple();
    EXPECT_EQ(outcomes, std::vector{SignedIn});
    EXPECT_EQ(PlayerIdentity::MyName(), "Queen");
    EXPECT_EQ(profileOnServer(game.uid()).name, "Queen");
}

TEST_F(Apple, AConflictShowsTheOtherAccountsOwnName) {
    auto kimsAccount = createAppleAccount();
    setServerValue("default/E/" + kimsAccount + "/n", "Striker"); // Kim has chosen another name in the game
    auto& game = signedInPlayer(Asha);
    Game::In in(game);

    signInWithApple();
    EXPECT_EQ(openScreen<StatsComparisonPopup>().otherAccount.ProfileName.text(), "Striker");
    chooseAccount(OtherAccount);

    EXPECT_EQ(outcomes, std::vector{SignedIn});
    EXPECT_EQ(game.uid(), kimsAccount);
    EXPECT_FALSE(facebook().isFbLoggedIn()) << "Asha's login doesn't belong to Kim's account";
    EXPECT_EQ(PlayerIdentity::UserData()->provider, AuthUser::Apple);
    EXPECT_EQ(PlayerIdentity::MyName(), "Striker");
}

TEST_F(Apple, MemberMayStayIfTheOtherAccountIsUnknown) {
    auto kimsAccount = createAppleAccount();
    deleteMapping(KimsAppleId); // so the game can't find out which account the login belongs to
    auto& game = signedInPlayer(Asha);
    Game::In in(game);
    auto ownAccount = game.uid();
    // Staying comes first, because it leaves Asha's account signed in for the second pass. After a
    // switch, there would be no own account left to stay in.
    for (bool switches : {false, true}) {
        signInWithApple();
        auto& question = openScreen<PopupUi>();
        EXPECT_EQ(question.YesText.term(), "logout_login") << "\"Switch account\"";
        press(switches ? question.YesBtn : question.closeBtn);
        EXPECT_EQ(game.uid(), switches ? kimsAccount : ownAccount);
        EXPECT_EQ(Prefs::AppleUserId.get(), switches ? KimsAppleId : "");
    }
}

// Apple's login is dropped only if Apple says that the user has revoked it. The player is signed out if no
// login is left.
TEST_F(Apple, StartKeepsOnlyValidLogins) {
    enum SocialLogin { None, Valid, Lost };
    // These are values of `allProvider`: provider codes separated by commas, the social network's
    // before Apple's. `SignedOut` is what the check below gets from a default `AuthUser` if the
    // device has no record.
    constexpr std::string_view SignedOut = "", OnlySocial = AuthUser::SocialNetwork,
                               OnlyApple = AuthUser::Apple, Both = "1,2";
    // Row 3 and row 4 differ only in Apple's answer: `NotFound` keeps both logins, `Revoked` drops
    // Apple's. Row 1 shows that no answer at all keeps the login too.
    const struct {
        SocialLogin social;
        std::optional<AppleState> apple; ///< Apple's answer about its login; empty if it can't be reached
        std::string_view keptLogins;
    } cases[] = {
        {.social = None, .apple = AppleState::Authorized, .keptLogins = OnlyApple},
        {.social = None, .apple = {}, .keptLogins = OnlyApple},
        {.social = None, .apple = AppleState::Revoked, .keptLogins = SignedOut},
        {.social = Valid, .apple = AppleState::NotFound, .keptLogins = Both},
        {.social = Valid, .apple = AppleState::Revoked, .keptLogins = OnlySocial},
        {.social = Lost, .apple = AppleState::Authorized, .keptLogins = OnlyApple},
        {.social = Lost, .apple = AppleState::Revoked, .keptLogins = SignedOut},
    };
    for (int row = 0; auto& [social, apple, keptLogins] : cases) {
        SCOPED_TRACE(row++);
        // The apps of earlier rows must be gone before the server is replaced, or they could
        // connect to the new one and add their own records.
        for (auto& earlier : games) earlier.app.reset();
        server = makeServer(std::make_unique<MemoryStorage>());
        auto& game = social == None ? guest(StoresData) : signedInPlayer(Asha, StoresData);
        {
            Game::In in(game);
            signInWithApple();
            if (social == Lost) facebook().forgetLogin();
        }

        restart(game);
        // The restarted game has a new app, so it needs its own `FakeApple`. It must exist before
        // `startGame`, which is when the stored logins are checked.
        game.app->make<FakeApple>().state = apple;
        startGame(*game.app);
        wait(2);

        Game::In in(game);
        bool isSignedOut = keptLogins == SignedOut;
        EXPECT_EQ(PlayerIdentity::UserData().value_or(AuthUser()).allProvider, keptLogins);
        EXPECT_EQ(SceneManager::GetCurrentSceneName() == SceneManager::loginSceneName, isSignedOut);
        if (!isSignedOut) {
            EXPECT_EQ(profileOnServer(game.uid()).allProvider, keptLogins);
            EXPECT_EQ(presenceOnServer(game.uid()), AtHome);
        }
        EXPECT_EQ(app().failures(), 0);
    }
}

} // namespace
