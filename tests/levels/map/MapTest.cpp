#include "FakeAds.h"
#include "RecordedToasts.h"
#include "drive/MatchByHand.h"
#include "home/PhoneWorld.h"
#include "home/feedback/IssueDialogDropDownMenu.h"
#include "home/rating/ReviewPopup.h"
#include "levels/LevelScenes.h"
#include "levels/map/Levels.h"
#include "records/ChallengeStats_Node.h"
#include "shared/prefs/FirstGamesPrefs.h"
#include "shared/prefs/HomePrefs.h"
#include "shared/prefs/LevelPrefs.h"
#include "shared/prefs/SettingsPrefs.h"
#include "shared/session/PlayerStats.h"
#include "shared/session/Tutorials.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"
#include "shell/home/HomePage.h"

using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;
using enum LevelButton::State;

namespace {

/// Fixture with the map of a campaign that has as many levels as the test needs. Positions of levels count
/// from 0. The map shows blocks of 16 levels, and the last level of each block is a boss level.
struct MapTest : PhoneWorld {
    struct Campaign {
        int levels, won;
    };
    int levelsStarted = 0;

    MapTest() {
        app().scenes().add(LevelScene, [this](Object&) { ++levelsStarted; });
        tutorials().SetTutorial2(false);
    }
    void openMap(Campaign campaign) {
        giveLevels(campaign.levels, campaign.won);
        reopenMap(/*selectedLevel=*/campaign.won);
    }
    void reopenMap(int selectedLevel) {
        enter("Empty");
        levelManager().SelectedLevel = selectedLevel;
        enter(MapScene);
    }
    static LevelUI& map() { return *findScreen<LevelUI>(); }
    /// The blocks of levels that exist as objects.
    static std::vector<int> loadedBlocks() {
        std::vector<int> blocks;
        for (auto& holder : map().contectView) blocks.push_back(holder.index);
        return blocks;
    }
    void pressLevel(int position) { press(levelOnMap(position)->button, 0.4); }
    /// The popup that opens when the player presses a level. Null if it isn't open.
    static LevelPopup* popup() { return findScreen<LevelPopup>(); }
    static const std::string& scene() { return app().scenes().active(); }
};

// `openMap` gives the won levels 3, 2, 1, 3, 2, 1 stars and so on. Boss levels aren't numbered.
TEST_F(MapTest, ShowsCompleteBlocksWithTheStateOfEachLevel) {
    openMap({.levels = 40, .won = 17});
    EXPECT_THAT(loadedBlocks(), ElementsAre(0, 1)) << "the last 8 levels are no complete block";
    campaignStats().starList.resize(15); // without the stars of the last two levels, which have at least one
    wait(0.1);
    struct {
        int position;
        const char* number;
        LevelButton::State state;
        int stars;
    } levels[] = {
        {.position = 0, .number = "1", .state = Completed, .stars = 3},
        {.position = 1, .number = "2", .state = Completed, .stars = 2},
        {.position = 14, .number = "15", .state = Completed, .stars = 1},
        {.position = 15, .number = "BOSS LEVEL", .state = Completed, .stars = 1},
        {.position = 16, .number = "16", .state = Completed, .stars = 1},
        {.position = 17, .number = "17", .state = Current, .stars = 0},
        {.position = 30, .number = "30", .state = Locked, .stars = 0},
        {.position = 31, .number = "BOSS LEVEL", .state = Locked, .stars = 0},
    };
    for (auto& level : levels) {
        SCOPED_TRACE(level.position);
        auto& button = *levelOnMap(level.position);
        EXPECT_EQ(button.DisplayNumber.text(), level.number);
        EXPECT_EQ(button.state.get(), level.state);
        EXPECT_EQ(button.stars.get(), level.stars);
    }
    EXPECT_EQ(map().contectView[0].range.text(), "1-15");
    EXPECT_EQ(map().contectView[0].starsText.text(), "31/48")
        << "5 * (3 + 2 + 1) stars, and one for the boss level; 3 for each of 16 levels are possible";
    EXPECT_EQ(map().contectView[1].range.text(), "16-30");
    EXPECT_EQ(map().starsText.text(), "32/96") << "one level of the second block is won, with one star";
}

TEST_F(MapTest, OpensAtTheLastSelectedLevel) {
    openMap({.levels = 85, .won = 50});
    reopenMap(/*selectedLevel=*/3);
    EXPECT_EQ(map().opensAt.get(), 3);
    EXPECT_TRUE(levelOnMap(3));

    reopenMap(/*selectedLevel=*/100); // there is no such level any more
    EXPECT_EQ(map().opensAt.get(), 79) << "the end of the last complete block: 85 levels are 5 blocks of 16";
    EXPECT_TRUE(levelOnMap(79));
}

TEST_F(MapTest, KeepsOnlyTheBlocksNearTheView) {
    openMap({.levels = 1120, .won = 1100});
    EXPECT_THAT(loadedBlocks(), UnorderedElementsAre(67, 68, 69))
        << "the next level, at position 1100, is in block 68";
    auto* firstLevelOfBlock67 = levelOnMap(67 * 16);
    map().scroll.slide(67);
    EXPECT_THAT(loadedBlocks(), UnorderedElementsAre(66, 67, 68));
    EXPECT_EQ(levelOnMap(67 * 16), firstLevelOfBlock67) << "a block that stays in view isn't created again";
    map().scroll.slide(0);
    EXPECT_THAT(loadedBlocks(), UnorderedElementsAre(0, 1, 2));

    pressLevel(17);
    EXPECT_EQ(popup()->headingTxt.text(), "LEVEL 17");
    back();
    press(map().CurrentLevelBtn, 0.4); // position 1100, after 68 boss levels, which have no number
    EXPECT_EQ(popup()->headingTxt.text(), "LEVEL 1033");
}

TEST_F(MapTest, PopupShowsTheLevelOrThatItIsLocked) {
    openMap({.levels = 32, .won = 16});
    pressLevel(4); // has five tokens, and the queen is the last one of them
    EXPECT_EQ(popup()->tokenText.text(), std::to_string(popup()->tokens.size()));
    EXPECT_EQ(popup()->stars.get(), 2) << "`openMap` gives the won levels 3, 2, 1, 3, 2 stars and so on";
    EXPECT_EQ(popup()->tokens[4].look.get(), "queen");
    EXPECT_NEAR(popup()->tokens[4].z, 0.7, 1e-6) << "0.1 more than in the level's data, as for all tokens";
    EXPECT_NEAR(popup()->obstacles[1].radius, 0.3, 1e-6) << "the size of \"obstacle_3\"";
    EXPECT_FALSE(popup()->dataText.shown()) << "it is unknown how many players fail this level";
    press(popup()->closeBtn, 0.3);

    pressLevel(15);
    EXPECT_EQ(popup()->headingTxt.text(), "BOSS LEVEL");
    back();

    pressLevel(17);
    EXPECT_EQ(popup()->headingTxt.term(), "Locked_Level_Title");
    EXPECT_FALSE(popup()->saveBtn.press());
    EXPECT_EQ(levelManager().SelectedLevel, 15) << "a locked level can't be selected";
    back();
    EXPECT_EQ(scene(), MapScene);
}

TEST_F(MapTest, PlayStartsTheLevelOnce) {
    matchByHand().GameMode = GameModeEnum::DISCPOOL; // of the last match, which must not influence the level
    openMap({.levels = 32, .won = 16});
    pressLevel(7);
    EXPECT_TRUE(popup()->saveBtn.press());
    EXPECT_FALSE(popup()->saveBtn.press());
    while (scene() == MapScene && app().time() < 100) { // while the level opens, the map ignores all input
        EXPECT_FALSE(map().CurrentLevelBtn.press());
        app().back();
        wait(Frame);
    }
    wait(1);
    EXPECT_EQ(scene(), LevelScene);
    EXPECT_EQ(levelsStarted, 1);
    EXPECT_EQ(levelManager().SelectedLevel, 7);
    EXPECT_EQ(chosenMatch().GameType, GameTypeEnum::CHALLENGE);
    EXPECT_TRUE(chosenMatch().IsCarrom());
}

TEST_F(MapTest, AbortedTutorialRestartsBeforeTheFirstLevel) {
    for (bool isTutorialAborted : {true, false}) {
        tutorials().SetTutorial(isTutorialAborted);
        openMap({.levels = 32, .won = 0});
        pressLevel(0);
        press(popup()->saveBtn, 1);
        EXPECT_EQ(scene(), isTutorialAborted ? SceneManager::TutorialSceneName : LevelScene);
    }
}

TEST_F(MapTest, MapUpdatesWhenTheLevelsAreReplaced) {
    auto& toasts = app().make<RecordedToasts>().all;
    openMap({.levels = 160, .won = 100});
    pressLevel(100);
    levelManager().LevelList.resize(32); // a shorter campaign, without the level in the popup
    press(popup()->saveBtn, 0.5);
    EXPECT_EQ(levelsStarted, 0) << "the level no longer exists";
    EXPECT_THAT(loadedBlocks(), ElementsAre(0, 1));
    EXPECT_FALSE(map().CurrentLevelBtn.shown()) << "all levels are won";

    levelManager().LevelList.resize(15); // not even one complete block
    pressLevel(20);                      // in the same frame, before the map has changed
    EXPECT_FALSE(popup());
    EXPECT_THAT(toasts, ElementsAre("Level_not_defined", "Level_not_defined")) << "one for each press";
    EXPECT_THAT(loadedBlocks(), IsEmpty());
    back();
    EXPECT_EQ(scene(), HomeScene);
}

TEST_F(MapTest, NextLevelsPopupOpensAfterTheRatingPrompt) {
    auto rate = [this](size_t stars) { press(openScreen<ReviewPopup>().stars[stars - 1].pickBtn, 2); };
    auto dislike = [&] {
        rate(1);
        EXPECT_TRUE(findScreen<IssueDialogDropDownMenu>()) << "asks for the reason";
        EXPECT_FALSE(popup());
        back();
    };
    struct {
        const char* name;
        std::function<void()> answerPrompt; ///< empty if no prompt may open
    } cases[] = {{.name = "closed", .answerPrompt = [&] { back(); }},
                 {.name = "liked", .answerPrompt = [&] { rate(5); }},
                 {.name = "disliked", .answerPrompt = dislike},
                 {.name = "no second rating prompt", .answerPrompt = nullptr}};
    for (auto& c : cases) {
        SCOPED_TRACE(c.name);
        Prefs::Reviewed = false;
        // The player has won a level, and has pressed "Next".
        levelManager().IsComingFromGame = levelManager().CanShowReviewPopup = true;
        openMap({.levels = 32, .won = 16});
        if (c.answerPrompt) {
            wait(2);
            ASSERT_TRUE(findScreen<ReviewPopup>());
            EXPECT_FALSE(popup());
            c.answerPrompt();
        }
        wait(0.5);
        ASSERT_TRUE(popup());
        EXPECT_EQ(popup()->headingTxt.text(), "LEVEL 16");
        EXPECT_EQ(levelManager().SelectedLevel, 16);
        EXPECT_FALSE(levelManager().CanShowReviewPopup);

        back();
        wait(2);
        EXPECT_FALSE(popup()) << "it opens only once by itself";
    }
}

TEST_F(MapTest, NoPopupOpensAfterTheLastLevel) {
    levelManager().IsComingFromGame = true;
    openMap({.levels = 16, .won = 16});
    wait(1);
    EXPECT_FALSE(popup());

    openMap({.levels = 32, .won = 16}); // new levels have arrived
    wait(1);
    EXPECT_FALSE(popup()) << "the player doesn't come from a level this time";
}

TEST_F(MapTest, NewPlayerIsGuidedToTheFirstLevelButCanLeave) {
    tutorials().SetTutorial(true);
    tutorials().SetTutorial2(true);
    openMap({.levels = 48, .won = 0});
    EXPECT_TRUE(map().guiding);
    EXPECT_FALSE(levelOnMap(1)->button.press()) << "only the first level can be opened";
    pressLevel(0);
    EXPECT_TRUE(popup()->saveBtn.canTouch());
    back();
    EXPECT_TRUE(map().BackBtn.press());
    EXPECT_EQ(userPrefs().TabNumber, TabNumber::Home);
    wait(0.5);
    EXPECT_EQ(scene(), HomeScene);
    EXPECT_FALSE(Prefs::canShowTutorial) << "a player who leaves the map skips the tutorial";

    openMap({.levels = 48, .won = 1});
    EXPECT_FALSE(map().guiding);
}

TEST_F(MapTest, AdvertIsShownExceptToNewPlayers) {
    struct Adverts : FakeAds {
        bool canShow(InterstitialAd ad) const override { return std::ranges::count(requested, ad) > 0; }
        void show(InterstitialAd ad, Reply<>) override { shown += ad == InterstitialAd::Level; }
        int shown = 0;
    };
    auto& adverts = app().make<Adverts>();
    auto openMapAs = [&](bool isNewPlayer) {
        tutorials().SetTutorial2(isNewPlayer);
        openMap({.levels = 16, .won = 0});
        wait(1);
    };
    openMapAs(/*isNewPlayer=*/false);
    EXPECT_EQ(adverts.shown, 0) << "the first visit only loads the advert";
    openMapAs(/*isNewPlayer=*/true);
    EXPECT_EQ(adverts.shown, 0) << "a new player sees no advert";
    openMapAs(/*isNewPlayer=*/false);
    EXPECT_EQ(adverts.shown, 1);
}

// The app reports each player's first start and first win of a level. It stores the highest reported
// positions, so that wins on another device aren't reported again.
TEST_F(MapTest, EarlierWinsCountAsReported) {
    constexpr int None = -1;
    Prefs::DevModeOn = true; // shows all levels as completed
    openMap({.levels = 32, .won = 0});
    EXPECT_EQ(levelOnMap(31)->state.get(), Completed);
    EXPECT_FALSE(map().CurrentLevelBtn.shown());
    EXPECT_EQ(Prefs::LevelEntryFirstTime.get(), None);

    for (int won : {7, 9}) { // only the first visit with won levels sets the positions
        openMap({.levels = 32, .won = won});
        EXPECT_EQ(Prefs::LevelEntryFirstTime.get(), 7) << "the first level that isn't won";
        EXPECT_EQ(Prefs::LevelCompletionFirstTime.get(), 6) << "the last of 7 won levels";
    }
}

} // namespace
