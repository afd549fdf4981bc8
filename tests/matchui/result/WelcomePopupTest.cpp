#include "matchui/result/WelcomePopup.h"

#include "StandIn.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/services/Backend.h"
#include "shell/SmallGame.h"
#include "shell/waiting/ProgressBar.h"

using WelcomePopupTest = SmallGame;

// The server grants the gift, rejects it or doesn't answer. In each case, the popup closes once.
TEST_F(WelcomePopupTest, GiftIsClaimedOnce) {
    struct Gifts : Object, SignInGift {
        Gifts() { standIn<SignInGift>(*this); }
        void Add_FB_Gem_Listner(Reply<> known) override { known(); }
        void Claim_FB_Login_Gems(Reply<bool> granted) override { asked.push_back(granted); }
        std::vector<Reply<bool>> asked;
    };
    auto& overlay = game.make<ProgressBar>();
    auto& gifts = game.make<Gifts>();
    for (int answer : {1, 0, -1}) {
        SCOPED_TRACE(answer);
        gifts.asked.clear();
        gifts.canShowWelcomePoupup = true;
        Ref<WelcomePopup> popup = &game.make<WelcomePopup>();
        int closed = 0;
        popup->onClosed = {&gifts, [&] { ++closed; }};
        wait(0.5);
        EXPECT_EQ(popup->ClaimText.text(), "Claim 30");
        ASSERT_TRUE(popup->ClaimBtn.press());
        EXPECT_FALSE(popup->ClaimBtn.press());
        ASSERT_EQ(gifts.asked.size(), 1u);
        EXPECT_TRUE(overlay.IsActive());
        if (answer >= 0) gifts.asked[0](answer == 1);
        wait(0.5);
        EXPECT_EQ(bool(popup), answer != 0) << "the popup stays open while the gems arrive";
        wait(answer < 0 ? 10 : 1.5);
        EXPECT_FALSE(popup);
        EXPECT_FALSE(overlay.IsActive());
        EXPECT_EQ(closed, 1);
        EXPECT_EQ(gifts.canShowWelcomePoupup, answer != 1);
    }
    Prefs::Recieved_FB_Gem = "1";
    Ref<WelcomePopup> popup = &game.make<WelcomePopup>();
    wait(0.5);
    EXPECT_EQ(popup->ClaimText.text(), "OK");
    EXPECT_TRUE(popup->ClaimBtn.press());
    wait(0.5);
    EXPECT_FALSE(popup);
    EXPECT_EQ(gifts.asked.size(), 1u);
}
