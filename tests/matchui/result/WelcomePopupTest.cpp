/*
 * Runs the welcome popup against a fake gift whose claims the test answers itself. One overlay and
 * one gift serve all rounds, so each round first resets the list of claims and the flag that
 * allows the popup.
 */
#include "matchui/result/WelcomePopup.h"

#include "ReplaceService.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/services/Backend.h"
#include "shell/SmallGame.h"
#include "shell/waiting/ProgressBar.h"

using WelcomePopupTest = SmallGame;

// A player who signs in for the first time gets 30 gems. The server grants them, rejects the claim or doesn't
// answer. In each case, the popup closes once.
TEST_F(WelcomePopupTest, GiftIsClaimedOnce) {
    struct FakeGift : Object, SignInGift {
        FakeGift() { replaceService<SignInGift>(*this); }
        // Replies at once, as if the gift were already loaded.
        void Add_FB_Gem_Listner(Reply<> onLoaded) override { onLoaded(); }
        void Claim_FB_Login_Gems(Reply<bool> onAnswer) override { claims.push_back(onAnswer); }
        std::vector<Reply<bool>> claims;
    };
    auto& overlay = game.make<ProgressBar>();
    auto& gift = game.make<FakeGift>();
    enum Answer { Granted, Rejected, NoAnswer };
    for (auto answer : {Granted, Rejected, NoAnswer}) {
        SCOPED_TRACE(answer);
        gift.claims.clear();
        gift.canShowWelcomePoupup = true;
        // The reference becomes false when the popup is destroyed, which is how the test sees that
        // it has closed.
        Ref<WelcomePopup> popup = &game.make<WelcomePopup>();
        int timesClosed = 0;
        popup->onClosed = {&gift, [&] { ++timesClosed; }};
        wait(0.5);
        EXPECT_EQ(popup->ClaimText.text(), "Claim 30");
        ASSERT_TRUE(popup->ClaimBtn.press());
        EXPECT_FALSE(popup->ClaimBtn.press());
        ASSERT_EQ(gift.claims.size(), 1u);
        EXPECT_TRUE(overlay.IsActive());

        // Without an answer, the claim stays pending, and only the passing of time can close the
        // popup.
        if (answer != NoAnswer) gift.claims[0](answer == Granted);
        wait(0.5);
        EXPECT_EQ(bool(popup), answer != Rejected)
            << "the popup stays open while the gems arrive, or while it waits for the answer";
        // A granted gift has 2 seconds in all (0.5 + 1.5) until the popup must be gone, a missing
        // answer 10.5.
        wait(answer == NoAnswer ? 10 : 1.5);
        EXPECT_FALSE(popup);
        EXPECT_FALSE(overlay.IsActive());
        EXPECT_EQ(timesClosed, 1);
        EXPECT_EQ(gift.canShowWelcomePoupup, answer != Granted) << "otherwise, the player can try again";
    }

    // A player who already has the gift sees the popup without it.
    Prefs::Recieved_FB_Gem = "1";
    Ref<WelcomePopup> popup = &game.make<WelcomePopup>();
    wait(0.5);
    EXPECT_EQ(popup->ClaimText.text(), "OK");
    EXPECT_TRUE(popup->ClaimBtn.press());
    wait(0.5);
    EXPECT_FALSE(popup);
    // The one claim is left from the `NoAnswer` round, since the list was last cleared at its
    // start.
    EXPECT_EQ(gift.claims.size(), 1u) << "no further claim";
}
