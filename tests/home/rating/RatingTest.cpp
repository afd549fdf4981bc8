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

struct RatingTest : PhoneWorld {
    /// Asks the player to rate the app. Returns whether the popup with the stars has opened.
    bool prompt() {
        find<RatingPrompt>()->ShowReviewPopup();
        wait(2);
        return findScreen<ReviewPopup>();
    }
    void rate(int stars, double thenSeconds) {
        press(openScreen<ReviewPopup>().stars[size_t(stars - 1)].pickBtn, thenSeconds);
    }
};

TEST_F(RatingTest, PromptIsRareAndNeverFollowsALowRating) {
    struct {
        bool reviewed, negative;
        const char *last, *rules;
        bool asks;
    } cases[] = {
        // Today is 2026-01-01. `last` is the date of the last request for a rating.
        {false, false, "2026-01-01", R"({"daysgap":6})", true},
        {true, false, "2025-12-27", R"({"daysgap":6})", false},
        {true, false, "2025-12-26", R"({"daysgap":6})", true},
        {true, false, "", R"({"daysgap":6})", false},
        {true, false, "2026-01-01", "{daysgap", true},
        {false, true, "2020-01-01", R"({"daysgap":6})", false},
    };
    for (auto& [reviewed, negative, last, rules, asks] : cases) {
        SCOPED_TRACE(std::string(last) + rules);
        Prefs::Reviewed = reviewed;
        Prefs::HasSelectedNegativeRating = negative;
        Prefs::LastRatingTimeStamp = last;
        Prefs::Rating_go = rules;
        EXPECT_EQ(prompt(), asks);
        EXPECT_EQ(Prefs::LastRatingTimeStamp.get(), asks || !*last ? "2026-01-01" : last);
        back();
    }
}

TEST_F(RatingTest, PromptThatCannotOpenIsNotCounted) {
    std::pair<const char*, std::function<void()>> obstacles[] = {
        {"another scene", [this] { enter("Empty"); }},
        {"while another scene loads",
         [this] {
             wait(0.9);
             sceneManager().GoToMainMenu();
         }},
        {"an open dialog", [] { find<PopupManager>()->showLogoutConfirmationDialog({}); }},
    };
    for (auto& [name, happen] : obstacles) {
        SCOPED_TRACE(name);
        find<RatingPrompt>()->ShowReviewPopup();
        happen();
        wait(2);
        EXPECT_FALSE(findScreen<ReviewPopup>());
        EXPECT_FALSE(Prefs::Reviewed);
        enter("Empty");
    }
    back();
    game.connector().isOffline = true;
    wait(5);
    EXPECT_FALSE(prompt()) << "offline";
    game.connector().isOffline = false;
    wait(30);
    EXPECT_TRUE(prompt());
    EXPECT_TRUE(Prefs::Reviewed);
}

TEST_F(RatingTest, StoreReviewIsUsedForItsConfiguredShare) {
    struct Store : Object, StoreReview {
        Store() { provide<StoreReview>(*this); }
        void RequestReview(Reply<bool> launched) override { ++requests, launched(works); }
        int requests = 0;
        bool works = false;
    };
    auto& store = app().make<Store>();
    Prefs::Rating_go = R"({"emoji":0})";
    EXPECT_FALSE(prompt());
    EXPECT_FALSE(Prefs::Reviewed);
    store.works = true;
    EXPECT_FALSE(prompt());
    EXPECT_TRUE(Prefs::Reviewed);

    Prefs::Rating_go = R"({"emoji":80})";
    store.requests = 0;
    int stars = 0;
    for (int i = 0; i < 100; ++i, back()) stars += prompt();
    EXPECT_NEAR(stars, 80, 12);
    EXPECT_EQ(stars + store.requests, 100);
}

TEST_F(RatingTest, FourStarsOpenTheStoreOnce) {
    find<RatingPrompt>()->ShowReviewPopup();
    wait(0.5);
    ASSERT_TRUE(prompt());
    rate(4, 0.1);
    rate(4, 0.9);
    EXPECT_THAT(phone.opened, IsEmpty());
    wait(3);
    EXPECT_THAT(phone.opened, ElementsAre(Constants::GameLinkAndroid));
    EXPECT_FALSE(Prefs::HasSelectedNegativeRating);
    EXPECT_FALSE(homePopupQueue().isPopupOpen());
    EXPECT_FALSE(app().back()) << "no closed popup handles the back key";
}

TEST_F(RatingTest, LastTapCountsAndALowRatingOpensTheFeedback) {
    ASSERT_TRUE(prompt());
    rate(5, 0.8);
    rate(3, 2);
    EXPECT_THAT(phone.opened, IsEmpty());
    EXPECT_FALSE(findScreen<ReviewPopup>());
    EXPECT_EQ(openScreen<IssueDialogDropDownMenu>().dropDown.label.term(), "match_issue_list_1");
}

TEST_F(RatingTest, ClosingThePopupStillStoresALowRating) {
    ASSERT_TRUE(prompt());
    rate(3, 0.9);
    press(openScreen<ReviewPopup>().CloseBtn);
    EXPECT_FALSE(findScreen<IssueDialogDropDownMenu>());
    EXPECT_TRUE(Prefs::HasSelectedNegativeRating);
}

TEST_F(RatingTest, PromptAfterAWinDoesNotBlockTheResultButtons) {
    matchByHand().GameType = GameTypeEnum::COMPUTER;
    enter("Game_Local", 0.5);
    dynamic_cast<MatchScene&>(*app().scenes().root()->children()[0]).match.scores.setPlayerScore(0, 0);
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
