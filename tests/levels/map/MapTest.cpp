#include "StandIn.h"
#include "drive/MatchByHand.h"
#include "home/PhoneWorld.h"
#include "home/feedback/IssueDialogDropDownMenu.h"
#include "home/rating/ReviewPopup.h"
#include "levels/map/Levels.h"
#include "records/ChallengeStats_Node.h"
#include "shared/prefs/FirstGamesPrefs.h"
#include "shared/prefs/HomePrefs.h"
#include "shared/prefs/LevelPrefs.h"
#include "shared/prefs/SettingsPrefs.h"
#include "shared/services/Ads.h"
#include "shared/services/Toasts.h"
#include "shared/session/PlayerStats.h"
#include "shared/session/Tutorials.h"
#include "shared/session/UserPrefs.h"
#include "shell/home/HomePage.h"

using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;
using enum LevelButton::State;

namespace {

struct MapTest : PhoneWorld {
    int levelsStarted = 0;

    MapTest() {
        app().scenes().add("Game_Level", [this](Object&) { ++levelsStarted; });
        tutorials().SetTutorial2(false);
    }
    void openMap(int levels, int reached) {
        giveLevels(levels, levelManager().SelectedLevel = reached);
        enter("Empty");
        enter("LevelScene");
    }
    static LevelUI& map() { return *findScreen<LevelUI>(); }
    static LevelPopup* popup() { return findScreen<LevelPopup>(); }
    static std::vector<int> blocksThere() {
        std::vector<int> blocks;
        for (auto& holder : map().contectView) blocks.push_back(holder.index);
        return blocks;
    }
    void choose(int position) { press(levelOnMap(position)->button, 0.4); }
    static const std::string& sceneNow() { return app().scenes().active(); }
};

TEST_F(MapTest, ShowsCompleteBlocksWithTheStateOfEachLevel) {
    openMap(40, 17);
    EXPECT_THAT(blocksThere(), ElementsAre(0, 1));
    campaignStats().starList.resize(15);
    wait(0.1);
    struct {
        int position;
        const char* number;
        LevelButton::State state;
        int stars;
    } cases[] = {{0, "1", Completed, 3},   {1, "2", Completed, 2},
                 {14, "15", Completed, 1}, {15, "BOSS LEVEL", Completed, 1},
                 {16, "16", Completed, 1}, {17, "17", Current, 0},
                 {30, "30", Locked, 0},    {31, "BOSS LEVEL", Locked, 0}};
    for (auto& [position, number, state, stars] : cases) {
        SCOPED_TRACE(position);
        EXPECT_EQ(levelOnMap(position)->DisplayNumber.text(), number);
        EXPECT_EQ(levelOnMap(position)->state.get(), state);
        EXPECT_EQ(levelOnMap(position)->stars.get(), stars);
    }
    EXPECT_EQ(map().contectView[0].range.text(), "1-15");
    EXPECT_EQ(map().contectView[0].starsText.text(), "31/48");
    EXPECT_EQ(map().contectView[1].range.text(), "16-30");
    EXPECT_EQ(map().starsText.text(), "32/96");
}

TEST_F(MapTest, OpensAtTheLastSelectedLevel) {
    struct {
        int selected, reached, opensAt;
    } cases[] = {{3, 50, 3}, {100, 50, 79}};
    for (auto& [selected, reached, opensAt] : cases) {
        openMap(85, reached);
        enter("Empty");
        levelManager().SelectedLevel = selected;
        enter("LevelScene");
        EXPECT_EQ(map().opensAt.get(), opensAt);
        EXPECT_TRUE(levelOnMap(opensAt));
    }
}

TEST_F(MapTest, KeepsOnlyTheBlocksNearTheView) {
    openMap(1120, 1100);
    EXPECT_THAT(blocksThere(), UnorderedElementsAre(67, 68, 69));
    auto* stays = levelOnMap(67 * 16);
    map().scroll.slide(67);
    EXPECT_THAT(blocksThere(), UnorderedElementsAre(66, 67, 68));
    EXPECT_EQ(levelOnMap(67 * 16), stays);
    map().scroll.slide(0);
    EXPECT_THAT(blocksThere(), UnorderedElementsAre(0, 1, 2));
    choose(17);
    EXPECT_EQ(popup()->headingTxt.text(), "LEVEL 17");
    back();
    press(map().CurrentLevelBtn, 0.4);
    EXPECT_EQ(popup()->headingTxt.text(), "LEVEL 1033") << "only every 16th level is a boss level";
}

TEST_F(MapTest, PopupShowsTheLevelOrThatItIsLocked) {
    openMap(32, 16);
    choose(4);
    EXPECT_EQ(popup()->tokenText.text(), std::to_string(popup()->tokens.size()));
    EXPECT_EQ(popup()->stars.get(), 2);
    EXPECT_EQ(popup()->tokens[4].look.get(), "queen");
    EXPECT_NEAR(popup()->tokens[4].z, 0.7, 1e-6);
    EXPECT_NEAR(popup()->obstacles[1].radius, 0.3, 1e-6);
    EXPECT_FALSE(popup()->dataText.shown());
    press(popup()->closeBtn, 0.3);
    choose(15);
    EXPECT_EQ(popup()->headingTxt.text(), "BOSS LEVEL");
    back();
    choose(17);
    EXPECT_EQ(popup()->headingTxt.term(), "Locked_Level_Title");
    EXPECT_FALSE(popup()->saveBtn.press());
    EXPECT_EQ(levelManager().SelectedLevel, 15);
    back();
    EXPECT_EQ(sceneNow(), "LevelScene");
}

TEST_F(MapTest, PlayStartsTheLevelOnce) {
    matchByHand().GameMode = GameModeEnum::DISCPOOL;
    openMap(32, 16);
    choose(7);
    EXPECT_TRUE(popup()->saveBtn.press());
    EXPECT_FALSE(popup()->saveBtn.press());
    while (sceneNow() == "LevelScene" && app().time() < 100) {
        EXPECT_FALSE(map().CurrentLevelBtn.press());
        app().back();
        wait(Frame);
    }
    wait(1);
    EXPECT_EQ(sceneNow(), "Game_Level");
    EXPECT_EQ(levelsStarted, 1);
    EXPECT_EQ(levelManager().SelectedLevel, 7);
    EXPECT_EQ(chosenMatch().GameType, GameTypeEnum::CHALLENGE);
    EXPECT_TRUE(chosenMatch().IsCarrom());
}

TEST_F(MapTest, AbortedTutorialRestartsBeforeTheFirstLevel) {
    for (bool isDue : {true, false}) {
        tutorials().SetTutorial(isDue);
        openMap(32, 0);
        choose(0);
        press(popup()->saveBtn, 1);
        EXPECT_EQ(sceneNow(), isDue ? "Tutorial" : "Game_Level");
    }
}

TEST_F(MapTest, MapUpdatesWhenTheLevelsAreReplaced) {
    struct Notes : Object, Toasts {
        Notes() { standIn<Toasts>(*this); }
        void ShowToast(const std::string& term, Text::Parameters, double) override { terms.push_back(term); }
        std::vector<std::string> terms;
    };
    auto& notes = app().make<Notes>();
    openMap(160, 100);
    choose(100);
    levelManager().LevelList.resize(32);
    press(popup()->saveBtn, 0.5);
    EXPECT_EQ(levelsStarted, 0);
    EXPECT_THAT(blocksThere(), ElementsAre(0, 1));
    EXPECT_FALSE(map().CurrentLevelBtn.shown());

    levelManager().LevelList.resize(15);
    choose(20); // in the same frame, before the map has changed
    EXPECT_FALSE(popup());
    EXPECT_THAT(notes.terms, ElementsAre("Level_not_defined", "Level_not_defined"));
    EXPECT_THAT(blocksThere(), IsEmpty());
    back();
    EXPECT_EQ(sceneNow(), "MainMenu_NewUI");
}

TEST_F(MapTest, NextLevelsPopupOpensAfterTheRatingPrompt) {
    auto rate = [this](size_t stars) { press(openScreen<ReviewPopup>().stars[stars - 1].pickBtn, 2); };
    std::pair<const char*, std::function<void()>> ends[] = {{"closed", [&] { back(); }},
                                                            {"liked", [&] { rate(5); }},
                                                            {"disliked",
                                                             [&] {
                                                                 rate(1);
                                                                 EXPECT_TRUE(
                                                                     findScreen<IssueDialogDropDownMenu>());
                                                                 EXPECT_FALSE(popup());
                                                                 back();
                                                             }},
                                                            {"no second rating prompt", nullptr}};
    for (auto& [name, end] : ends) {
        SCOPED_TRACE(name);
        Prefs::Reviewed = false;
        levelManager().IsComingFromGame = levelManager().CanShowReviewPopup = true;
        openMap(32, 16);
        if (end) {
            wait(2);
            ASSERT_TRUE(findScreen<ReviewPopup>());
            EXPECT_FALSE(popup());
            end();
        }
        wait(0.5);
        ASSERT_TRUE(popup());
        EXPECT_EQ(popup()->headingTxt.text(), "LEVEL 16");
        EXPECT_EQ(levelManager().SelectedLevel, 16);
        EXPECT_FALSE(levelManager().CanShowReviewPopup);
        back();
        wait(2);
        EXPECT_FALSE(popup());
    }
}

TEST_F(MapTest, NoPopupOpensAfterTheLastLevel) {
    levelManager().IsComingFromGame = true;
    for (int levels : {16, 32}) {
        openMap(levels, 16);
        wait(1);
        EXPECT_FALSE(popup());
    }
}

TEST_F(MapTest, NewPlayerIsGuidedToTheFirstLevelButCanLeave) {
    tutorials().SetTutorial(true);
    tutorials().SetTutorial2(true);
    openMap(48, 0);
    EXPECT_TRUE(map().guiding);
    EXPECT_FALSE(levelOnMap(1)->button.press());
    choose(0);
    EXPECT_TRUE(popup()->saveBtn.canTouch());
    back();
    EXPECT_TRUE(map().BackBtn.press());
    EXPECT_EQ(userPrefs().TabNumber, TabNumber::Home);
    wait(0.5);
    EXPECT_EQ(sceneNow(), "MainMenu_NewUI");
    EXPECT_FALSE(Prefs::canShowTutorial);
    openMap(48, 1);
    EXPECT_FALSE(map().guiding);
}

TEST_F(MapTest, AdvertIsShownExceptToNewPlayers) {
    struct Adverts : Object, Ads {
        Adverts() { standIn<Ads>(*this); }
        void load(RewardedAd, Reply<bool>) override {}
        bool isLoaded(RewardedAd) const override { return false; }
        void show(RewardedAd, Reply<bool>) override {}
        void request(InterstitialAd ad) override { loaded = ad == InterstitialAd::Level; }
        bool canShow(InterstitialAd) const override { return loaded; }
        void show(InterstitialAd ad, Reply<>) override { seen += ad == InterstitialAd::Level; }
        bool loaded = false;
        int seen = 0;
    };
    auto& ads = app().make<Adverts>();
    for (auto [isNew, seen] : {std::pair{false, 0}, {true, 0}, {false, 1}}) {
        tutorials().SetTutorial2(isNew);
        openMap(16, 0);
        wait(1);
        EXPECT_EQ(ads.seen, seen);
    }
}

TEST_F(MapTest, FirstTimeLevelsAreInitializedFromWonLevels) {
    Prefs::DevModeOn = true;
    openMap(32, 0);
    EXPECT_EQ(levelOnMap(31)->state.get(), Completed);
    EXPECT_FALSE(map().CurrentLevelBtn.shown());
    EXPECT_EQ(Prefs::LevelEntryFirstTime.get(), -1);
    for (int reached : {7, 9}) {
        openMap(32, reached);
        EXPECT_EQ(Prefs::LevelEntryFirstTime.get(), 7);
        EXPECT_EQ(Prefs::LevelCompletionFirstTime.get(), 6);
    }
}

} // namespace
