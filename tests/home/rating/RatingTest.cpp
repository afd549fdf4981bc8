#include "drive/MatchByHand.h"
#include "home/PhoneWorld.h"
#include "home/feedback/IssueDialogDropDownMenu.h"
#include "home/rating/RatingPrefs.h"
#include "home/rating/ReviewPopup.h"
#include "home/rating/StoreReview.h"
#include "match/MatchScene.h"
#include "matchui/result/GameOverUIManager.h"
#include "shared/Constants.h"
#include "shared/prefs/HomePrefs.h"
#include "shared/services/RatingPrompt.h"
#include "shell/SceneManager.h"
#include "shell/popups/PopupManager.h"
#include "shell/queue/HomePopupQueue.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

/// Fixture with a guest who has never been asked to rate the game.
struct RatingTest : PhoneWorld {
    /// Requests a rating from the player. Returns whether the game's own popup, with the stars, has opened.
    bool ratingPopupOpens() {
        find<RatingPrompt>()->ShowReviewPopup();
        wait(2);
        return findScreen<ReviewPopup>();
    }
    /// True if the device has stored that the player was asked for a rating.
    static bool wasAsked() { return Prefs::Reviewed; }
    /// Picks a number of stars. The player can correct this within a second.
    void rate(int stars, double thenSeconds) {
        press(openScreen<ReviewPopup>().stars[size_t(stars - 1)].pickBtn, thenSeconds);
    }
};

// Between two prompts, there must be a gap of some days, which the server's configuration sets.
TEST_F(RatingTest, PromptIsRareAndNeverFollowsALowRating) {
    const char *today = "2026-01-01", *sixDayGap = R"({"daysgap":6})", *invalidRules = "{daysgap";
    const struct {
        bool wasAsked = true, hasRatedLow = false;
        const char* lastPrompt; ///< the date of the last prompt
        const char* rules;
        bool isAsked;
    } cases[] = {
        {.wasAsked = false, .lastPrompt = today, .rules = sixDayGap, .isAsked = true}, // for the first time
        {.lastPrompt = "2025-12-27", .rules = sixDayGap, .isAsked = false},            // after 5 days
        {.lastPrompt = "2025-12-26", .rules = sixDayGap, .isAsked = true},             // after 6 days
        {.lastPrompt = "", .rules = sixDayGap, .isAsked = false},      // unknown, so the gap begins today
        {.lastPrompt = today, .rules = invalidRules, .isAsked = true}, // there is no gap
        {.wasAsked = false,
         .hasRatedLow = true,
         .lastPrompt = "2020-01-01",
         .rules = sixDayGap,
         .isAsked = false},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(std::string("last prompt: ") + c.lastPrompt + ", rules: " + c.rules);
        Prefs::Reviewed = c.wasAsked;
        Prefs::HasSelectedNegativeRating = c.hasRatedLow;
        Prefs::LastRatingTimeStamp = c.lastPrompt;
        Prefs::Rating_go = c.rules;
        EXPECT_EQ(ratingPopupOpens(), c.isAsked);
        bool isDateMissing = !*c.lastPrompt;
        EXPECT_EQ(Prefs::LastRatingTimeStamp.get(), c.isAsked || isDateMissing ? today : c.lastPrompt);
        back();
    }
}

TEST_F(RatingTest, PromptThatCannotOpenIsNotCounted) {
    const struct {
        const char* name;
        std::function<void()> begin;
    } obstacles[] = {
        {"another scene", [this] { enter("Empty"); }},
        {"another scene is loading",
         [this] {
             wait(0.9); // the popup opens after a second
             sceneManager().GoToMainMenu();
         }},
        {"an open dialog", [] { find<PopupManager>()->showLogoutConfirmationDialog({}); }},
    };
    for (auto& obstacle : obstacles) {
        SCOPED_TRACE(obstacle.name);
        find<RatingPrompt>()->ShowReviewPopup();
        obstacle.begin();
        wait(2);
        EXPECT_FALSE(findScreen<ReviewPopup>());
        EXPECT_FALSE(wasAsked());
        enter("Empty");
    }
    back();

    game.connector().isOffline = true;
    wait(5);
    EXPECT_FALSE(ratingPopupOpens()) << "offline";
    game.connector().isOffline = false;
    wait(30);
    EXPECT_TRUE(ratingPopupOpens());
    EXPECT_TRUE(wasAsked());
}

// "emoji" is the percentage of prompts that open the game's own popup. The others open the store's dialog.
TEST_F(RatingTest, StoreReviewIsUsedForItsConfiguredShare) {
    struct Store : Object, StoreReview {
        Store() { provide<StoreReview>(*this); }
        void RequestReview(Reply<bool> launched) override { ++requests, launched(canOpen); }
        int requests = 0;
        bool canOpen = false;
    };
    auto& store = app().make<Store>();
    Prefs::Rating_go = R"({"emoji":0})";
    EXPECT_FALSE(ratingPopupOpens());
    EXPECT_FALSE(wasAsked()) << "the store's dialog hasn't opened";
    store.canOpen = true;
    EXPECT_FALSE(ratingPopupOpens());
    EXPECT_TRUE(wasAsked());

    Prefs::Rating_go = R"({"emoji":80})";
    store.requests = 0;
    int ownPopups = 0;
    for (int i = 0; i < 100; ++i, back()) ownPopups += ratingPopupOpens();
    EXPECT_NEAR(ownPopups, 80, 12);
    EXPECT_EQ(ownPopups + store.requests, 100);
}

TEST_F(RatingTest, FourStarsOpenTheStoreOnce) {
    find<RatingPrompt>()->ShowReviewPopup();
    wait(0.5);
    ASSERT_TRUE(ratingPopupOpens()); // the second request has no effect
    rate(4, 0.1);
    rate(4, 0.9);
    EXPECT_THAT(phone.openedLinks, IsEmpty()) << "the player can still correct the rating";
    wait(3);
    EXPECT_THAT(phone.openedLinks, ElementsAre(Constants::GameLinkAndroid));
    EXPECT_FALSE(Prefs::HasSelectedNegativeRating);
    EXPECT_FALSE(homePopupQueue().isPopupOpen());
    EXPECT_FALSE(app().back()) << "no closed popup handles the back key";
}

TEST_F(RatingTest, LastTapCountsAndALowRatingOpensTheFeedback) {
    ASSERT_TRUE(ratingPopupOpens());
    rate(5, 0.8);
    rate(3, 2);
    EXPECT_THAT(phone.openedLinks, IsEmpty()) << "the store opens for high ratings only";
    EXPECT_FALSE(findScreen<ReviewPopup>());
    const char* firstSubjectAboutMatches = "match_issue_list_1";
    EXPECT_EQ(openScreen<IssueDialogDropDownMenu>().dropDown.label.term(), firstSubjectAboutMatches);
}

TEST_F(RatingTest, ClosingThePopupStillStoresALowRating) {
    ASSERT_TRUE(ratingPopupOpens());
    rate(3, 0.9);
    press(openScreen<ReviewPopup>().CloseBtn);
    EXPECT_FALSE(findScreen<IssueDialogDropDownMenu>());
    EXPECT_TRUE(Prefs::HasSelectedNegativeRating);
}

TEST_F(RatingTest, PromptAfterAWinDoesNotBlockTheResultButtons) {
    matchByHand().GameType = GameTypeEnum::COMPUTER;
    enter(SceneManager::localMatchSceneName, 0.5);
    auto& match = dynamic_cast<MatchScene&>(*app().scenes().root()->children()[0]).match;
    constexpr int OwnSeat = 0;
    match.scores.setPlayerScore(OwnSeat, Tokens::Black); // more than the computer, so the player wins
    find<MatchHud>()->gameOver();
    for (int frames = 0; frames < 300 && !findScreen<ReviewPopup>(); ++frames) frame();
    EXPECT_EQ(openScreen<GameOverUIManager>().entrance, ResultScreen::Phase::Names);

    wait(0.6);
    EXPECT_FALSE(openScreen<ReviewPopup>().stars[0].pickBtn.press())
        << "the popup ignores taps right after it opens";
    EXPECT_TRUE(openScreen<GameOverUIManager>().ReplayBtn.canTouch());
    wait(0.3);
    back();
    EXPECT_FALSE(findScreen<ReviewPopup>()) << "the back key closes the newest popup";
    EXPECT_TRUE(findScreen<GameOverUIManager>());
}

} // namespace
