#include "FakeAds.h"
#include "FakeConnection.h"
#include "Game.h"
#include "ReplaceService.h"
#include "drive/Driver.h"
#include "drive/MatchByHand.h"
#include "match/MatchScene.h"
#include "match/board/BoardPrefs.h"
#include "match/board/OfflineAssets.h"
#include "match/computer/ComputerPrefs.h"
#include "matchui/chooser/ChooseModePopUp.h"
#include "matchui/chooser/ChooserRoles.h"
#include "platform/Scenes.h"
#include "records/Room.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/services/Backend.h"
#include "shared/services/Toasts.h"
#include "shell/SceneManager.h"

#include <gmock/gmock.h>

using enum GameTypeEnum;
using enum GameModeEnum;
using testing::ElementsAre;

namespace {

// Buttons of the popup.
constexpr const char *TwoPlayersTab = "Tab_1", *TeamsTab = "Tab_2";
constexpr const char *Classic = "CarromBWBtn", *FreestyleButton = "FreeStyleBtn",
                     *DiscPoolButton = "DiscPoolBtn";

/// Ids of items for offline matches. The first three are the default ones. Walnut is unlocked from the start.
enum Item { PlainBoard = 1, PlainTokens = 9, Sapphire = 5, Walnut = 2, Marble = 3, Jade = 12, Peacock = 13 };

/// Returns the preference that sets these items for the next match.
std::string itemsInUse(Item board, Item striker, Item tokens) {
    return R"({"BOARD":)" + std::to_string(board) + R"(,"STRIKER":)" + std::to_string(striker) +
           R"(,"TOKENS":)" + std::to_string(tokens) + "}";
}

/// Fake services around the popup in which players choose a match. Online, classic matches are open now,
/// freestyle opens later, and disc pool isn't offered.
struct FakeSurroundings : Object, Toasts, PrivateMatchScreens, LiveMatchTimers {
    FakeSurroundings() {
        replaceService<Toasts>(*this);
        provide<PrivateMatchScreens>(*this);
        replaceService<LiveMatchTimers>(*this);
    }
    void ShowToast(const std::string& term, Text::Parameters, double) override { shown.push_back(term); }
    void PrivateMatchBtn_OnClick() override { shown.push_back("private matches"); }
    void Show_RoomCreatorPanel(const ChosenMatch& match) override {
        shown.push_back("room creator");
        room = match;
    }
    void ShowTeamupModeScreen(const ChosenMatch&) override { shown.push_back("team-up screen"); }
    bool Active(GameModeEnum variant, GameVSTypeEnum) const override { return variant != DISCPOOL; }
    bool GameModeStarted(GameModeEnum variant, GameVSTypeEnum) const override { return variant == BW; }
    void ShowGameModeWarningPopup(GameModeEnum, GameVSTypeEnum) override { shown.push_back("opening hours"); }
    void ResetUI(GameModeEnum, GameVSTypeEnum, VariantHours& timer) override { timer = "19:00"; }

    std::vector<std::string> shown; ///< toasts (their text keys) and screens that were opened
    ChosenMatch room;
};

struct ChooserTest : testing::Test {
    App game{{.assets = "assets"}};
    App::Enter in{game};
    Driver driver{game};
    FakeConnection* connection = nullptr;
    FakeSurroundings* around = nullptr;
    Ref<ChooseModePopUp> chooser;

    ChooserTest() {
        installGame(game);
        connection = &game.make<FakeConnection>();
        around = &game.make<FakeSurroundings>();
        game.scenes().add("Bet_Scene2", [](Object&) {});
    }
    void open(GameTypeEnum match, int type = ChooseModePopUp::Usual, int privateRoomType = Room::Duel) {
        chooser = &game.make<ChooseModePopUp>();
        chooser->ShowPopup(type, {.GameType = match, .PrivateRoomType = privateRoomType});
        driver.step(0.5);
    }
    /// Opens the page with the computer's strength and the items, for a match against the computer.
    void openSecondPage() {
        open(COMPUTER);
        press(Classic);
        driver.step(4); // until the cards of the items have stopped scrolling
    }
    /// Returns false if there is no such button, or it can't be pressed now.
    bool press(const std::string& name) {
        bool isPressed = driver.run("press " + name)["ok"] == true;
        driver.step(0.5);
        return isPressed;
    }
    void back() {
        game.back();
        driver.step(0.5);
    }
    std::string boardInMatch() {
        return dynamic_cast<MatchScene&>(*game.scenes().root()->children()[0]).board.look.get();
    }
};

// In an offline match of two teams, `teamUpType` says where people play: one person (SOLO), two in one team
// (DUO), one in each team (VSSOLO), or four (VSDUO).
TEST_F(ChooserTest, TabsAndVariantStartTheRightMatch) {
    using enum TeamUpEnum;
    using enum ChooseModePopUp::Type;
    struct {
        GameTypeEnum openedFor;
        ChooseModePopUp::Type type;
        std::vector<const char*> presses; ///< then "StartBtn"
        GameTypeEnum startedMatch;
        TeamUpEnum teamUpType;
    } cases[] = {
        {COMPUTER, Usual, {Classic}, COMPUTER, SOLO},
        {COMPUTER, Usual, {TeamsTab, FreestyleButton}, TEAM_UP, SOLO},
        {COMPUTER, Usual, {TeamsTab, TwoPlayersTab, FreestyleButton}, COMPUTER, SOLO},
        {LOCAL, Local, {DiscPoolButton}, LOCAL, SOLO},
        {LOCAL, Local, {TeamsTab, DiscPoolButton}, TEAM_UP, VSDUO},
        {LOCAL, Local, {TeamsTab, "VSSOLO", DiscPoolButton}, TEAM_UP, VSSOLO},
        {LOCAL, Local, {TeamsTab, "DUO", TwoPlayersTab, DiscPoolButton}, LOCAL, DUO},
        {LOCAL, Usual, {Classic}, LOCAL, SOLO},
        {TEAM_UP, Local, {DiscPoolButton}, TEAM_UP, VSDUO},
        {TEAM_UP, Local, {TwoPlayersTab, DiscPoolButton}, LOCAL, VSDUO},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(testing::PrintToString(c.presses));
        open(c.openedFor, c.type);
        for (auto* name : c.presses) EXPECT_TRUE(press(name)) << name;
        EXPECT_TRUE(press("StartBtn"));
        EXPECT_EQ(chosenMatch().GameType, c.startedMatch);
        EXPECT_EQ(chosenMatch().TeamUpType, c.teamUpType);
        EXPECT_EQ(game.scenes().active(), c.startedMatch == TEAM_UP ? "Game_TeamUp" : "Game_Local");
        if (chooser) chooser->destroy();
        driver.step(0.1);
    }
}

// The second tap could hit the start button of the next page, so this button is disabled for a moment.
TEST_F(ChooserTest, FastDoubleTapStartsNoMatch) {
    open(COMPUTER);
    ASSERT_EQ(driver.run("press CarromBWBtn")["ok"], true);
    for (int i = 0; i < 15; ++i) {
        EXPECT_EQ(driver.run("press StartBtn")["ok"], false);
        driver.step(0.02);
    }
    EXPECT_EQ(chooser->TXT_ComputerAlt.term(), "CARROM_BW");
    driver.step(0.5);

    // The back key first returns to the page with the game modes. Pressed again, it closes the popup.
    back();
    EXPECT_TRUE(chooser && chooser->panel1.shown());
    back();
    EXPECT_FALSE(chooser);
}

TEST_F(ChooserTest, TierAndItemsAreStoredForTheNextMatch) {
    Prefs::AITier = AITier::HARD;
    open(COMPUTER);
    press(Classic);
    EXPECT_EQ(Prefs::AITier, AITier::MEDIUM) << "the popup always begins with this tier";
    EXPECT_EQ(Prefs::AssetsInUse, itemsInUse(PlainBoard, Sapphire, PlainTokens));
    EXPECT_FALSE(press("mediumBtn")) << "the selected tier can't be deselected";
    press("easyBtn");
    EXPECT_EQ(Prefs::AITier, AITier::EASY);

    driver.step(4); // until the cards have stopped scrolling
    press("RightButton");
    ASSERT_TRUE(press("assets_Items[1].useBtn")); // the board of walnut
    EXPECT_EQ(Prefs::AssetsInUse, itemsInUse(Walnut, Sapphire, PlainTokens));
    auto& panel = chooser->dificultyPopup;
    std::vector<int> cardsInUse;
    for (auto& card : panel.assets_Items)
        if (card.state == CarromAssets::InUse) cardsInUse.push_back(card.item.Id);
    EXPECT_THAT(cardsInUse, ElementsAre(Walnut, PlainTokens, Sapphire));
    EXPECT_EQ(panel.boardTab.picture.get(), "walnut");

    // Each tab scrolls to the selected card: the striker, the board or the tokens in use.
    for (auto [tab, item] :
         {std::pair{"strikerTab", Sapphire}, {"boardTab", Walnut}, {"tokensTab", PlainTokens}}) {
        ASSERT_TRUE(press(tab));
        EXPECT_FALSE(press(tab)) << "the tab is already selected";
        EXPECT_EQ(panel.assets_Items[size_t(int(panel.cardScrollRect.selectedCardIndex))].item.Id, item);
    }
    press("closeBtn");
    press(FreestyleButton);
    EXPECT_EQ(Prefs::AITier, AITier::EASY) << "the chosen tier is kept";
}

TEST_F(ChooserTest, TierIsOfferedOnlyIfTheComputerPlays) {
    open(LOCAL, ChooseModePopUp::Local);
    press(Classic);
    auto& panel = chooser->dificultyPopup;
    EXPECT_FALSE(panel.easyBtn.shown());
    driver.step(4); // until the cards have stopped scrolling
    press("RightButton");
    ASSERT_TRUE(press("assets_Items[1].useBtn")); // the board of walnut
    press("closeBtn");

    for (auto [teams, hasComputer] : {std::pair{"VSDUO", false}, {"DUO", true}, {"VSSOLO", true}}) {
        press(TeamsTab);
        press(teams);
        press(Classic);
        EXPECT_EQ(panel.easyBtn.shown(), hasComputer) << teams;
        press("closeBtn");
    }

    press(TwoPlayersTab);
    press(Classic);
    press("StartBtn");
    EXPECT_EQ(boardInMatch(), "walnut") << "the first choice is still valid";
}

TEST_F(ChooserTest, CardsScrollBySwipeAndByArrows) {
    openSecondPage();
    auto& panel = chooser->dificultyPopup;
    press("RightButton");
    auto& finger = panel.cardScrollRect.drag;
    for (int card : {0, 1, 0}) {
        ASSERT_TRUE(finger.grab());
        finger.slide(card);
        finger.letGo();
        EXPECT_EQ(panel.cardScrollRect.selectedCardIndex, card);
        EXPECT_TRUE(panel.AmInView(panel.assets_Items[size_t(card)]))
            << "only the middle card can be selected";
        press("RightButton");
    }
}

TEST_F(ChooserTest, TapOnANeighbourScrollsToIt) {
    open(COMPUTER);
    press(Classic);
    EXPECT_FALSE(press("RightCard")) << "disabled during the scroll animation";
    driver.step(4);
    auto& cards = chooser->dificultyPopup.assets_Items;
    EXPECT_FALSE(press("LeftCard")) << "the first card has no left neighbour";
    for (size_t card = 1; card < cards.size(); ++card) {
        ASSERT_TRUE(press("RightCard"));
        EXPECT_TRUE(chooser->dificultyPopup.AmInView(cards[card]));
    }
    EXPECT_FALSE(press("RightCard")) << "the last card has no right neighbour";
    ASSERT_TRUE(press("LeftCard"));
    EXPECT_TRUE(chooser->dificultyPopup.AmInView(cards[cards.size() - 2]));
}

struct ChooserVideoTest : ChooserTest {
    FakeAds& ads = game.make<FakeAds>();

    /// Scrolls to the card of an item. If the popup isn't open yet, opens it first.
    AssetItem& scrollTo(Item item) {
        if (!chooser) openSecondPage();
        for (auto& card : chooser->dificultyPopup.assets_Items)
            if (card.item.Id == item) {
                while (!chooser->dificultyPopup.AmInView(card)) press("RightButton");
                return card;
            }
        throw std::logic_error("no such card");
    }
};

TEST_F(ChooserTest, WithoutVideosOnlyFreeItemsAreOffered) {
    Prefs::AdsStatus = R"({"reward":"0"})"; // switches videos off
    open(COMPUTER);
    press(Classic);
    int boards = 0, tokens = 0, strikers = 0;
    for (auto& card : chooser->dificultyPopup.assets_Items) {
        EXPECT_FALSE(card.AdsBtn.shown());
        using enum OfflineAssetsType;
        ++(card.item.Type == BOARD ? boards : card.item.Type == TOKENS ? tokens : strikers);
    }
    EXPECT_GT(boards, 1);
    EXPECT_GT(tokens, 1);
    EXPECT_GT(strikers, 1);
}

TEST_F(ChooserVideoTest, VideosUnlockItemsForOneMatch) {
    for (auto item : {Marble, Jade, Peacock}) {
        auto& card = scrollTo(item);
        EXPECT_EQ(card.addCounterText.text(), "2") << "the number of videos";
        for (bool isWatchedToTheEnd : {true, false, true}) {
            EXPECT_FALSE(card.useBtn.press());
            ASSERT_TRUE(card.AdsBtn.press());
            ads.endVideo(isWatchedToTheEnd);
            driver.step(0.1);
            EXPECT_EQ(card.addCounterText.text(), "1");
        }
        ASSERT_TRUE(card.useBtn.press());
    }

    // The player has unlocked these items with videos, for one match. The second match has the default items.
    for (bool isFirstMatch : {true, false}) {
        SCOPED_TRACE(isFirstMatch);
        sceneManager().startMatch({.GameType = COMPUTER});
        driver.step(0.1);
        auto& board = dynamic_cast<MatchScene&>(*game.scenes().root()->children()[0]).board;
        EXPECT_EQ(board.look.get(), isFirstMatch ? "marble" : "");
        EXPECT_EQ(board.coins[Tokens::Queen].look.get(), isFirstMatch ? "jade/queen" : "queen");
        EXPECT_EQ(board.strikers[0]->look.get(), isFirstMatch ? "peacock" : "sapphire");
        for (auto& item : CarromAssets::all())
            EXPECT_EQ(item.LoadAssetsState(), item.isDefault ? CarromAssets::Unlocked : CarromAssets::Locked);
    }
}

TEST_F(ChooserVideoTest, VideoOpensOnlyWhileItsCardIsVisible) {
    ads.loaded = false;
    auto& card = scrollTo(Peacock);
    ASSERT_TRUE(card.AdsBtn.press());
    driver.step(0.1);
    ASSERT_EQ(ads.pendingLoads.size(), 2u) << "the app loads adverts of two kinds";
    auto &firstAdvert = ads.pendingLoads[0], &secondAdvert = ads.pendingLoads[1];
    firstAdvert(/*isLoaded=*/false);
    driver.step(0.1);
    EXPECT_TRUE(card.adLoadingObj.IsActive()) << "the other advert may still load";
    secondAdvert(/*isLoaded=*/false);
    driver.step(0.1);
    EXPECT_THAT(around->shown, ElementsAre("NO_ADS_AVAILABLE"));

    // The player scrolls to the next card before the adverts have loaded or failed.
    for (bool isLoaded : {false, true}) {
        ads.pendingLoads.clear();
        ASSERT_TRUE(scrollTo(Peacock).AdsBtn.press());
        driver.step(0.1);
        press("RightButton");
        for (auto& advert : ads.pendingLoads) advert(isLoaded);
        driver.step(0.1);
        EXPECT_EQ(around->shown.size(), 1u) << "no other message";
        EXPECT_FALSE(ads.endVideo.isWanted()) << "no video";
    }
}

// Here, classic matches are open now, freestyle opens later, and disc pool isn't offered online.
TEST_F(ChooserTest, LiveVariantsAreAvailableOnlyAtTheirHours) {
    struct {
        bool isConnected = true, hasFourSeats = false;
        const char* variant;
        std::vector<std::string> shown = {}; ///< nothing if the match can be played
    } cases[] = {
        {.isConnected = false, .variant = Classic, .shown = {"check_your_internet_and_try_again"}},
        {.variant = FreestyleButton, .shown = {"opening hours"}},
        {.variant = DiscPoolButton, .shown = {"Coming_Soon!"}},
        {.hasFourSeats = true, .variant = DiscPoolButton, .shown = {"Coming_Soon!"}},
        {.variant = Classic},
        {.hasFourSeats = true, .variant = Classic},
    };
    Prefs::Is2VS2Active = true;
    for (auto& c : cases) {
        SCOPED_TRACE(c.variant);
        around->shown.clear();
        connection->isUp = c.isConnected;
        Prefs::IsComingFromBetRoom = c.hasFourSeats ? 2 : 1; // selects the tab
        open(MULTIPLAYER);
        EXPECT_EQ(chooser->match.IsGame2VS2(), c.hasFourSeats);
        press(c.variant);
        EXPECT_EQ(around->shown, c.shown);
        EXPECT_TRUE(chooser);
        chooser->destroy();
        driver.step(0.1);
    }

    // The server's configuration can switch off online matches of four.
    Prefs::Is2VS2Active = false;
    open(MULTIPLAYER);
    EXPECT_FALSE(press(TeamsTab)) << "the tab is covered";
    EXPECT_FALSE(chooser->match.IsGame2VS2());
}

TEST_F(ChooserTest, PrivateMatchContinuesAtTheRightScreen) {
    open(PRIVATE);
    press(TeamsTab);
    EXPECT_EQ(chooser->match.PrivateRoomType, Room::Teams);
    press(FreestyleButton);
    EXPECT_EQ(around->room.GameMode, FREESTYLE);
    EXPECT_THAT(around->shown, ElementsAre("room creator"));
    EXPECT_FALSE(chooser);

    // Two friends look for two opponents online, where disc pool isn't offered.
    around->shown.clear();
    open(PRIVATE, ChooseModePopUp::Usual, Room::Pair);
    EXPECT_FALSE(press(TwoPlayersTab));
    press(DiscPoolButton);
    EXPECT_THAT(around->shown, ElementsAre("Coming_Soon!"));
    press(FreestyleButton);
    EXPECT_THAT(around->shown, ElementsAre("Coming_Soon!", "team-up screen"))
        << "for friends, freestyle is open at any hour";
}

// A player who is setting up a private match can open this popup for a local match instead. When they close
// it, they return to the private match: to its room, or to the first screen if they have looked at the tab
// for teams. Private matches need a connection.
TEST_F(ChooserTest, ClosesToWhereItWasOpenedFrom) {
    using enum ChooseModePopUp::Type;
    struct {
        bool isSettingUpPrivateMatch = false; ///< otherwise, the home screen has opened the popup
        ChooseModePopUp::Type type;
        bool choosesTeams = false, isConnected = true;
        std::vector<std::string> shown = {}; ///< after the popup was closed
    } cases[] = {
        {.type = Usual},
        {.type = Local, .choosesTeams = true},
        {.isSettingUpPrivateMatch = true, .type = Local, .shown = {"room creator"}},
        {.isSettingUpPrivateMatch = true, .type = Local, .choosesTeams = true, .shown = {"private matches"}},
        {.isSettingUpPrivateMatch = true, .type = Local, .isConnected = false, .shown = {}},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(testing::Message()
                     << c.isSettingUpPrivateMatch << ", " << c.choosesTeams << ", " << c.isConnected);
        around->shown.clear();
        connection->isUp = c.isConnected;
        chooser = &game.make<ChooseModePopUp>();
        std::optional<ChosenMatch> interrupted;
        if (c.isSettingUpPrivateMatch) interrupted = {.GameType = PRIVATE};
        chooser->ShowPopup(c.type, {.GameType = LOCAL}, {}, interrupted);
        driver.step(0.5);
        if (c.choosesTeams) press(TeamsTab);
        press("closeBtn");
        EXPECT_FALSE(chooser);
        EXPECT_EQ(around->shown, c.shown);
    }
}

} // namespace
