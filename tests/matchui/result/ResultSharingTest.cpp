#include "matchui/result/ResultSharing.h"

#include "Game.h"
#include "StandIn.h"
#include "drive/Driver.h"
#include "match/PlayedMatch.h"
#include "matchui/result/SharingPhone.h"
#include "shared/services/Backend.h"
#include "shared/services/SocialNetwork.h"

#include <gmock/gmock.h>

using testing::HasSubstr;

namespace {

struct Network : Object, SocialNetwork {
    explicit Network(bool signedIn) : signedIn(signedIn) { standIn<SocialNetwork>(*this); }
    bool isFbLoggedIn() const override { return signedIn; }
    bool isUserFbLoggedIn() const override { return signedIn; }
    void loginWithFacebook(Reply<bool> done) override { asked = done; }
    void Invite_Friend(const std::string&, const std::string& link) override { invited = link; }
    bool signedIn;
    Reply<bool> asked;
    std::string invited;
};

struct Gifts : Object, SignInGift {
    Gifts() { standIn<SignInGift>(*this); }
    void Add_FB_Gem_Listner(Reply<> reply) override { known = reply; }
    void Claim_FB_Login_Gems(Reply<bool>) override {}
    Reply<> known;
};

/// Fixture with a match against the computer that the player has won or lost.
struct Result : PlayedMatch {
    Driver driver{game};
    explicit Result(bool won) : PlayedMatch(GameModeEnum::BW, 60, 1, GameTypeEnum::COMPUTER) {
        match().scores.setPlayerScore(won ? 0 : 2, won ? 0 : 1);
    }
    void open() {
        game.find<MatchHud>()->gameOver();
        step(6.5);
    }
    bool press(const std::string& name) { return driver.run("press " + name)["ok"] == true; }
    /// Returns the letters of the visible buttons: sign in ("s"), share in the social network ("n") and share
    /// with any app ("a").
    std::string offered() {
        std::string all;
        for (auto [name, sign] : {std::pair("FacebookBtn", 's'), {"FbShareBtn", 'n'}, {"ShareBtn", 'a'}})
            if (driver.run("get sharing")["shown"] == true &&
                driver.run(std::string("get ") + name)["shown"] == true)
                all += sign;
        return all;
    }
};

TEST(ResultSharing, ButtonsDependOnResultAndSignIn) {
    struct {
        bool won;
        int network; // 0: no social network, 1: signed out, 2: signed in
        const char* offered;
    } cases[] = {{true, 0, "a"}, {true, 1, "s"}, {true, 2, "na"}, {false, 2, ""}};
    for (auto& c : cases) {
        SCOPED_TRACE(c.network);
        Result result(c.won);
        if (c.network) result.game.make<Network>(c.network == 2);
        result.open();
        EXPECT_EQ(result.offered(), c.offered);
    }
}

TEST(ResultSharing, SharesATextWithALinkOnce) {
    Result result(true);
    auto& phone = result.game.make<SharingPhone>();
    result.open();
    ASSERT_TRUE(result.press("ShareBtn"));
    EXPECT_FALSE(result.press("ShareBtn"));
    result.step(0.5);
    ASSERT_EQ(phone.shared.size(), 1u);
    EXPECT_THAT(phone.shared[0], HasSubstr("against the computer"));
    EXPECT_THAT(phone.shared[0], HasSubstr("https://"));
    EXPECT_TRUE(result.press("ShareBtn"));
}

TEST(ResultSharing, SignInFromTheResultOpensTheWelcomePopup) {
    Result result(true);
    auto& network = result.game.make<Network>(false);
    auto& gifts = result.game.make<Gifts>();
    result.open();
    ASSERT_TRUE(result.press("FacebookBtn"));
    network.asked(false);
    result.step(0.5);
    EXPECT_EQ(result.offered(), "s") << "the player has cancelled the sign-in";

    ASSERT_TRUE(result.press("FacebookBtn"));
    network.signedIn = true;
    network.asked(true);
    result.step(0.5);
    EXPECT_EQ(result.offered(), "na");
    EXPECT_EQ(result.driver.run("get WelcomePopup")["ok"], false)
        << "the popup waits until the gift is loaded";
    gifts.known();
    result.step(0.5);
    ASSERT_TRUE(result.press("WelcomePopup.closeBtn"));
    result.step(0.5);
    ASSERT_TRUE(result.press("FbShareBtn"));
    EXPECT_THAT(network.invited, HasSubstr("https://"));
}

} // namespace
