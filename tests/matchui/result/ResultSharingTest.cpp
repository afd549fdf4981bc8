/*
 * Tests how a finished match against the computer can be shared, with fakes in place of the social
 * network, the sign-in gift and the device. The fakes store callbacks, links and texts, so a test
 * decides when an answer arrives and then checks what the app has sent. Buttons are pressed and
 * queried by name through the driver, and time advances only when a test steps it.
 */
#include "matchui/result/ResultSharing.h"

#include "Game.h"
#include "ReplaceService.h"
#include "drive/Driver.h"
#include "match/PlayedMatch.h"
#include "matchui/result/SharingPhone.h"
#include "shared/services/Backend.h"
#include "shared/services/SocialNetwork.h"

#include <gmock/gmock.h>

using testing::ElementsAre, testing::HasSubstr;

namespace {

/// Fake social network. The test answers when the player signs in.
struct FakeNetwork : Object, SocialNetwork {
    explicit FakeNetwork(bool isSignedIn) : isSignedIn(isSignedIn) { replaceService<SocialNetwork>(*this); }
    bool isFbLoggedIn() const override { return isSignedIn; }
    bool isUserFbLoggedIn() const override { return isSignedIn; }
    // Keeps the callback without calling it, so the sign-in stays pending until the test calls
    // `onSignIn`.
    void loginWithFacebook(Reply<bool> done) override { onSignIn = done; }
    void Invite_Friend(const std::string&, const std::string& link) override { sharedLink = link; }
    bool isSignedIn;
    Reply<bool> onSignIn;
    std::string sharedLink;
};

/// Fake gift for the first sign-in. The test decides when it is loaded.
struct FakeSignInGift : Object, SignInGift {
    FakeSignInGift() { replaceService<SignInGift>(*this); }
    void Add_FB_Gem_Listner(Reply<> reply) override { onLoaded = reply; }
    // Drops the callback, so a claim made here would never be answered.
    void Claim_FB_Login_Gems(Reply<bool>) override {}
    Reply<> onLoaded;
};

/// Fixture with a match against the computer that the player has won or lost.
struct FinishedMatch : PlayedMatch {
    Driver driver{game};
    explicit FinishedMatch(bool hasWon)
        : PlayedMatch(GameModeEnum::BW, /*fps=*/60, /*seed=*/1, GameTypeEnum::COMPUTER) {
        // In a match of two, the players have seats 0 and 2. A single token decides who has won.
        constexpr int OwnSeat = 0, ComputersSeat = 2;
        if (hasWon)
            match().scores.setPlayerScore(OwnSeat, Tokens::Black);
        else
            match().scores.setPlayerScore(ComputersSeat, Tokens::White);
    }
    // Ends the match and waits 6.5 seconds, so that the delayed result is open before a test looks
    // for its buttons.
    void openResult() {
        game.find<MatchHud>()->gameOver();
        step(6.5);
    }
    bool press(const std::string& name) { return driver.run("press " + name)["ok"] == true; }
    bool isVisible(const std::string& name) { return driver.run("get " + name)["shown"] == true; }
    // Lists the buttons in a fixed order, so tests can compare whole lists. A button counts only
    // if the "sharing" group around it is shown too.
    std::vector<std::string> visibleButtons() {
        std::vector<std::string> all;
        for (auto* name : {SignIn, ShareInNetwork, ShareWithAnyApp})
            if (isVisible("sharing") && isVisible(name)) all.push_back(name);
        return all;
    }
    static constexpr const char *SignIn = "FacebookBtn", *ShareInNetwork = "FbShareBtn",
                                *ShareWithAnyApp = "ShareBtn";
};

// Only a win can be shared. If the device has a social network, the player must sign in to it first.
TEST(ResultSharing, ButtonsDependOnResultAndSignIn) {
    using Match = FinishedMatch;
    enum Network { None, SignedOut, SignedIn };
    struct {
        bool hasWon;
        Network network;
        std::vector<std::string> buttons;
    } cases[] = {
        {.hasWon = true, .network = None, .buttons = {Match::ShareWithAnyApp}},
        {.hasWon = true, .network = SignedOut, .buttons = {Match::SignIn}},
        {.hasWon = true, .network = SignedIn, .buttons = {Match::ShareInNetwork, Match::ShareWithAnyApp}},
        {.hasWon = false, .network = SignedIn, .buttons = {}},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(testing::PrintToString(c.buttons));
        Match match(c.hasWon);
        // With `None`, no fake is made and the app keeps the service that it had. The fake must
        // exist before the result opens.
        if (c.network != None) match.game.make<FakeNetwork>(c.network == SignedIn);
        match.openResult();
        EXPECT_EQ(match.visibleButtons(), c.buttons);
    }
}

TEST(ResultSharing, SharesATextWithALinkOnce) {
    FinishedMatch match(/*hasWon=*/true);
    auto& phone = match.game.make<SharingPhone>();
    match.openResult();
    ASSERT_TRUE(match.press("ShareBtn"));
    // No time has passed since the first press, so this one must be refused. Otherwise, a double
    // tap would share twice.
    EXPECT_FALSE(match.press("ShareBtn"));
    match.step(0.5);
    ASSERT_EQ(phone.shared.size(), 1u);
    EXPECT_THAT(phone.shared[0], HasSubstr("against the computer"));
    EXPECT_THAT(phone.shared[0], HasSubstr("https://"));
    EXPECT_TRUE(match.press("ShareBtn")) << "the player can share it again later";
}

TEST(ResultSharing, SignInFromTheResultOpensTheWelcomePopup) {
    FinishedMatch match(/*hasWon=*/true);
    auto& network = match.game.make<FakeNetwork>(/*isSignedIn=*/false);
    auto& gift = match.game.make<FakeSignInGift>();
    match.openResult();
    ASSERT_TRUE(match.press(match.SignIn));
    network.onSignIn(false);
    match.step(0.5);
    EXPECT_THAT(match.visibleButtons(), ElementsAre(match.SignIn)) << "the player has cancelled the sign-in";

    ASSERT_TRUE(match.press(match.SignIn));
    // Changes the state before the reply, so that code which asks the network during the callback
    // already finds the player signed in.
    network.isSignedIn = true;
    network.onSignIn(true);
    match.step(0.5);
    EXPECT_THAT(match.visibleButtons(), ElementsAre(match.ShareInNetwork, match.ShareWithAnyApp));
    EXPECT_EQ(match.driver.run("get WelcomePopup")["ok"], false)
        << "the popup waits until the gift is loaded";

    // The app must have passed its callback to the gift by now, as calling an empty one would
    // fail.
    gift.onLoaded();
    match.step(0.5);
    ASSERT_TRUE(match.press("WelcomePopup.closeBtn"));
    match.step(0.5);
    ASSERT_TRUE(match.press(match.ShareInNetwork));
    EXPECT_THAT(network.sharedLink, HasSubstr("https://"));
}

} // namespace
