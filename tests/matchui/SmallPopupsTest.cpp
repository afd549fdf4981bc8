/*
 * Checks toasts, a timed offer, a button that needs a connection and the gift popup by pressing
 * their buttons and advancing the game's clock. Each test gets a fresh game with a `ToastManager`.
 * Time passes only in `wait()`, and `notes()` reads the toasts back from the game's list of
 * screens.
 */
#include "matchui/offer/TimerPopup.h"
#include "matchui/result/WelcomePopup.h"
#include "platform/App.h"
#include "platform/Scenes.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/services/Backend.h"
#include "shell/ButtonScript.h"
#include "shell/toasts/ToastManager.h"
#include "shell/waiting/ProgressBar.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct SmallPopupsTest : testing::Test {
    App game{{.assets = "assets"}};
    App::Enter in{game};
    ToastManager& toasts = game.make<ToastManager>();

    void wait(double seconds) {
        // The small tolerance absorbs the rounding error of the repeated subtraction, which could
        // otherwise add a frame: 0.5 seconds must be 10 ticks.
        for (; seconds > 1e-9; seconds -= 0.05) game.tick(0.05, 0);
    }
    std::vector<std::string> notes() {
        std::vector<std::string> texts;
        for (auto* screen : game.screens())
            if (auto* toast = dynamic_cast<Toast*>(screen)) texts.push_back(toast->text.text());
        return texts;
    }
};

// A plain toast is dropped, not queued, while another one shows: "TRY_AGAIN" comes at 2.7 seconds,
// and at 3 seconds nothing is left. A green toast appears next to a plain one but replaces an
// earlier green one. Text that is not a known term shows unchanged.
TEST_F(SmallPopupsTest, OnePlainToastAtATimeAndGoodNewsAtOnce) {
    toasts.ShowToast("X_To_Y", {{"from", "A"}, {"to", "B"}});
    wait(2.7);
    toasts.ShowToast("TRY_AGAIN");
    EXPECT_THAT(notes(), ElementsAre("A To B")) << "it is still fading";
    wait(0.3);
    EXPECT_THAT(notes(), IsEmpty());
    toasts.ShowToast("not a term");
    toasts.ShowGreenToast("TRY_AGAIN");
    toasts.ShowGreenToast("Coming_Soon!");
    wait(0.05);
    EXPECT_THAT(notes(), ElementsAre("not a term", "Coming soon!"));
}

TEST_F(SmallPopupsTest, AToastGoesWithItsSceneUnlessItIsToStay) {
    game.scenes().add("A", [](Object&) {});
    game.scenes().load("A");
    wait(0.05);
    toasts.ShowToast("TRY_AGAIN");
    toasts.ShowGreenToast("Coming_Soon!");
    game.scenes().load("A");
    wait(0.1);
    EXPECT_THAT(notes(), IsEmpty()) << "the lead in a result would cover the next match's players";
    // The last argument keeps the toast when a scene loads.
    toasts.ShowGreenToast("Coming_Soon!", {}, 2, true);
    game.scenes().load("A");
    wait(0.1);
    EXPECT_THAT(notes(), ElementsAre("Coming soon!"));
    toasts.ShowToast("TRY_AGAIN");
    EXPECT_EQ(notes().size(), 2u);
}

// An offer accepts itself when its countdown of about five seconds ends. The checks join the
// timer's text and the callbacks heard, so "0a" means that the timer shows 0 and `onAccept` ran
// once.
TEST_F(SmallPopupsTest, AnOfferTakesItselfOrIsTurnedDownOnce) {
    std::string heard;
    auto offer = [&]() -> TimerPopup& {
        auto& popup = game.make<TimerPopup>();
        popup.onAccept = [&] { heard += 'a'; };
        popup.onCancel = [&] { heard += 'c'; };
        return popup;
    };
    auto& left = offer();
    wait(4.9);
    EXPECT_EQ(left.Timer.text() + heard, "1");
    wait(0.5);
    EXPECT_EQ(left.Timer.text() + heard, "0a");
    EXPECT_FALSE(left.saveBtn.press());
    game.back();
    wait(6);
    EXPECT_EQ(heard, "a");
    // An accepted offer stays on the screen until it is destroyed, unlike a declined one, which is
    // gone by the end of this test.
    left.destroy();

    heard.clear();
    auto& declined = offer();
    wait(2);
    EXPECT_TRUE(declined.closeBtn.press());
    EXPECT_FALSE(declined.saveBtn.press());
    // Together with the 2 seconds before, this outlasts the countdown, so an offer that still
    // accepted itself would add an "a".
    wait(6);
    EXPECT_EQ(heard, "c");
    EXPECT_THAT(game.screens(), IsEmpty());
}

TEST_F(SmallPopupsTest, AButtonThatNeedsAConnectionSaysSoWithoutOne) {
    struct Page : Screen {
        Page() : Screen("Page", Layer::Scene) {}
        ButtonScript live{*this, "live"};
    };
    auto& page = game.make<Page>();
    int clicks = 0;
    page.live.onClick = [&] { ++clicks; };
    // The press itself counts as done, although the toast takes the place of `onClick`.
    EXPECT_TRUE(page.live.press());
    EXPECT_EQ(clicks, 0);
    EXPECT_THAT(notes(), ElementsAre("Check your internet and try again"));
}

// Granted, refused, or no answer: the popup goes in the end, and says so once.
TEST_F(SmallPopupsTest, AGiftIsClaimedOnce) {
    // Keeps each claim's reply instead of answering, so that the test decides when the answer
    // comes, or that none does.
    struct Gifts : Object, SignInGift {
        Gifts() { provide<SignInGift>(*this); }
        void Add_FB_Gem_Listner(Reply<> known) override { known(); }
        void Claim_FB_Login_Gems(Reply<bool> granted) override { asked.push_back(granted); }
        std::vector<Reply<bool>> asked;
    };
    auto& overlay = game.make<ProgressBar>();
    auto& gifts = game.make<Gifts>();
    // 1 grants the gift, 0 refuses it, and -1 never answers.
    for (int answer : {1, 0, -1}) {
        SCOPED_TRACE(answer);
        gifts.asked.clear();
        gifts.canShowWelcomePoupup = true;
        // The popup destroys itself, and a `Ref` then turns false, where a plain reference would
        // dangle.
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
        // Without an answer, the popup must give up by itself within this time and also release
        // the overlay.
        wait(answer < 0 ? 10.5 : 0.5);
        EXPECT_FALSE(popup);
        EXPECT_FALSE(overlay.IsActive());
        EXPECT_EQ(closed, 1);
        EXPECT_EQ(gifts.canShowWelcomePoupup, answer != 1);
    }
    // Once the gift is marked as received, the button only closes the popup. The one claim counted
    // below is left from the loop's last round.
    Prefs::Recieved_FB_Gem = "1";
    Ref<WelcomePopup> popup = &game.make<WelcomePopup>();
    wait(0.5);
    EXPECT_EQ(popup->ClaimText.text(), "OK");
    EXPECT_TRUE(popup->ClaimBtn.press());
    wait(0.5);
    EXPECT_FALSE(popup);
    EXPECT_EQ(gifts.asked.size(), 1u);
}

} // namespace
