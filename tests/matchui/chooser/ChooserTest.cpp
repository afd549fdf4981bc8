#include "FakeAds.h"
#include "FakeConnection.h"
#include "Game.h"
#include "StandIn.h"
#include "drive/Driver.h"
#include "drive/MatchByHand.h"
#include "match/MatchScene.h"
#include "match/board/BoardPrefs.h"
#include "match/board/OfflineAssets.h"
#include "match/computer/ComputerPrefs.h"
#include "matchui/chooser/ChooseModePopUp.h"
#include "matchui/chooser/ChooserRoles.h"
#include "platform/Scenes.h"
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

/// Fake services around the popup in which players choose a match. `heard` records the toasts and the screens
/// that were opened.
struct Surroundings : Object, Toasts, PrivateMatchScreens, LiveMatchTimers {
    Surroundings() {
        standIn<Toasts>(*this);
        provide<PrivateMatchScreens>(*this);
        standIn<LiveMatchTimers>(*this);
    }
    void ShowToast(const std::string& term, Text::Parameters, double) override { heard.push_back(term); }
    void PrivateMatchBtn_OnClick() override { heard.push_back("private match"); }
    void Show_RoomCreatorPanel(const ChosenMatch& match) override {
        heard.push_back("room");
        room = match;
    }
    void ShowTeamupModeScreen(const ChosenMatch&) override { heard.push_back("team-up screen"); }
    bool Active(GameModeEnum variant, GameVSTypeEnum) const override { return variant != DISCPOOL; }
    bool GameModeStarted(GameModeEnum variant, GameVSTypeEnum) const override { return variant == BW; }
    void ShowGameModeWarningPopup(GameModeEnum, GameVSTypeEnum) override { heard.push_back("hours"); }
    void ResetUI(GameModeEnum, GameVSTypeEnum, VariantHours& timer) override { timer = "19:00"; }

    std::vector<std::string> heard;
    ChosenMatch room;
};

struct ChooserTest : testing::Test {
    App game{{.assets = "assets"}};
    App::Enter in{game};
    Driver driver{game};
    FakeConnection* connection = nullptr;
    Surroundings* around = nullptr;
    Ref<ChooseModePopUp> chooser;

    ChooserTest() {
        installGame(game);
        connection = &game.make<FakeConnection>();
        around = &game.make<Surroundings>();
        game.scenes().add("Bet_Scene2", [](Object&) {});
    }
    void open(GameTypeEnum match, int type = ChooseModePopUp::Usual, int privateRoomType = 0) {
        chooser = &game.make<ChooseModePopUp>();
        chooser->ShowPopup(type, {.GameType = match, .PrivateRoomType = privateRoomType});
        driver.step(0.5);
    }
    bool press(const std::string& name) {
        bool done = driver.run("press " + name)["ok"] == true;
        driver.step(0.5);
        return done;
    }
};

TEST_F(ChooserTest, TabsAndVariantStartTheRightMatch) {
    struct {
        GameTypeEnum match;
        int type;
        std::vector<const char*> presses;
        GameTypeEnum played;
        TeamUpEnum team;
        const char* scene;
    } cases[] = {
        {COMPUTER, 0, {"CarromBWBtn", "StartBtn"}, COMPUTER, TeamUpEnum::SOLO, "Game_Local"},
        {COMPUTER, 0, {"Tab_2", "FreeStyleBtn", "StartBtn"}, TEAM_UP, TeamUpEnum::SOLO, "Game_TeamUp"},
        {COMPUTER,
         0,
         {"Tab_2", "Tab_1", "FreeStyleBtn", "StartBtn"},
         COMPUTER,
         TeamUpEnum::SOLO,
         "Game_Local"},
        {LOCAL, 1, {"DiscPoolBtn", "StartBtn"}, LOCAL, TeamUpEnum::SOLO, "Game_Local"},
        {LOCAL, 1, {"Tab_2", "DiscPoolBtn", "StartBtn"}, TEAM_UP, TeamUpEnum::VSDUO, "Game_TeamUp"},
        {LOCAL,
         1,
         {"Tab_2", "VSSOLO", "DiscPoolBtn", "StartBtn"},
         TEAM_UP,
         TeamUpEnum::VSSOLO,
         "Game_TeamUp"},
        {LOCAL,
         1,
         {"Tab_2", "DUO", "Tab_1", "DiscPoolBtn", "StartBtn"},
         LOCAL,
         TeamUpEnum::DUO,
         "Game_Local"},
        {LOCAL, 0, {"CarromBWBtn", "StartBtn"}, LOCAL, TeamUpEnum::SOLO, "Game_Local"},
        {TEAM_UP, 1, {"DiscPoolBtn", "StartBtn"}, TEAM_UP, TeamUpEnum::VSDUO, "Game_TeamUp"},
        {TEAM_UP, 1, {"Tab_1", "DiscPoolBtn", "StartBtn"}, LOCAL, TeamUpEnum::VSDUO, "Game_Local"},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(testing::PrintToString(c.presses));
        open(c.match, c.type);
        for (auto* name : c.presses) EXPECT_TRUE(press(name)) << name;
        EXPECT_EQ(chosenMatch().GameType, c.played);
        EXPECT_EQ(chosenMatch().TeamUpType, c.team);
        EXPECT_EQ(game.scenes().active(), c.scene);
        if (chooser) chooser->destroy();
        driver.step(0.1);
    }
}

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
    game.back();
    driver.step(0.5);
    EXPECT_TRUE(chooser && chooser->panel1.shown());
    game.back();
    driver.step(0.5);
    EXPECT_FALSE(chooser);
}

TEST_F(ChooserTest, TierAndItemsAreStoredForTheNextMatch) {
    Prefs::AITier = AITier::HARD;
    open(COMPUTER);
    press("CarromBWBtn");
    EXPECT_EQ(Prefs::AITier, AITier::MEDIUM);
    EXPECT_EQ(Prefs::AssetsInUse, R"({"BOARD":1,"STRIKER":5,"TOKENS":9})");
    EXPECT_FALSE(press("mediumBtn")) << "the selected tier can't be deselected";
    press("easyBtn");
    EXPECT_EQ(Prefs::AITier, AITier::EASY);
    driver.step(4); // until the cards have stopped scrolling
    press("RightButton");
    ASSERT_TRUE(press("assets_Items[1].useBtn"));
    EXPECT_EQ(Prefs::AssetsInUse, R"({"BOARD":2,"STRIKER":5,"TOKENS":9})");
    auto& panel = chooser->dificultyPopup;
    std::vector<int> used;
    for (auto& card : panel.assets_Items)
        if (card.state == CarromAssets::InUse) used.push_back(card.item.Id);
    EXPECT_THAT(used, ElementsAre(2, 9, 5));
    EXPECT_EQ(panel.boardTab.picture.get(), "walnut");

    // Each tab scrolls to the selected card: the striker, the board or the tokens in use.
    for (auto [tab, id] : {std::pair{"strikerTab", 5}, {"boardTab", 2}, {"tokensTab", 9}}) {
        ASSERT_TRUE(press(tab));
        EXPECT_FALSE(press(tab)) << "the tab is already selected";
        EXPECT_EQ(panel.assets_Items[size_t(int(panel.cardScrollRect.selectedCardIndex))].item.Id, id);
    }
    press("closeBtn");
    press("FreeStyleBtn");
    EXPECT_EQ(Prefs::AITier, AITier::EASY) << "the chosen tier is kept";
}

TEST_F(ChooserTest, TierIsOfferedOnlyIfTheComputerPlays) {
    open(LOCAL, ChooseModePopUp::Local);
    press("CarromBWBtn");
    auto& panel = chooser->dificultyPopup;
    EXPECT_FALSE(panel.easyBtn.shown());
    driver.step(4);
    press("RightButton");
    ASSERT_TRUE(press("assets_Items[1].useBtn"));
    press("closeBtn");
    for (auto [seats, hasComputer] : {std::pair{"VSDUO", false}, {"DUO", true}, {"VSSOLO", true}}) {
        press("Tab_2");
        press(seats);
        press("CarromBWBtn");
        EXPECT_EQ(panel.easyBtn.shown(), hasComputer) << seats;
        press("closeBtn");
    }
    press("Tab_1");
    press("CarromBWBtn");
    press("StartBtn");
    EXPECT_EQ(dynamic_cast<MatchScene&>(*game.scenes().root()->children()[0]).board.look.get(), "walnut");
}

TEST_F(ChooserTest, CardsScrollBySwipeAndByArrows) {
    open(COMPUTER);
    press("CarromBWBtn");
    driver.step(4);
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
    press("CarromBWBtn");
    EXPECT_FALSE(press("RightCard")) << "disabled during the scroll animation";
    driver.step(4);
    auto& cards = chooser->dificultyPopup.assets_Items;
    EXPECT_FALSE(press("LeftCard")) << "the first card has no left neighbour";
    for (size_t card = 1; card < cards.size(); ++card) {
        ASSERT_TRUE(press("RightCard"));
        EXPECT_TRUE(chooser->dificultyPopup.AmInView(cards[card]));
    }
    EXPECT_FALSE(press("RightCard"));
    ASSERT_TRUE(press("LeftCard"));
    EXPECT_TRUE(chooser->dificultyPopup.AmInView(cards[cards.size() - 2]));
}

struct ChooserVideoTest : ChooserTest {
    FakeAds& ads = game.make<FakeAds>();

    /// Opens the page with the boards, tokens and strikers, and scrolls to the card with this id.
    AssetItem& show(int id) {
        if (!chooser) {
            open(COMPUTER);
            press("CarromBWBtn");
            driver.step(4);
        }
        for (auto& card : chooser->dificultyPopup.assets_Items)
            if (card.item.Id == id) {
                while (!chooser->dificultyPopup.AmInView(card)) press("RightButton");
                return card;
            }
        throw std::logic_error("no such card");
    }
};

TEST_F(ChooserTest, WithoutVideosOnlyFreeItemsAreOffered) {
    Prefs::AdsStatus = R"({"reward":"0"})";
    open(COMPUTER);
    press("CarromBWBtn");
    int kinds[3] = {};
    for (auto& card : chooser->dificultyPopup.assets_Items) {
        EXPECT_FALSE(card.AdsBtn.shown());
        ++kinds[int(card.item.Type)];
    }
    EXPECT_THAT(kinds, testing::Each(testing::Gt(1))) << "several free items of each kind";
}

TEST_F(ChooserVideoTest, VideosUnlockItemsForOneMatch) {
    constexpr int Marble = 3, Jade = 12, Peacock = 13;
    for (int id : {Marble, Jade, Peacock}) {
        auto& card = show(id);
        EXPECT_EQ(card.addCounterText.text(), "2");
        for (bool earned : {true, false, true}) {
            EXPECT_FALSE(card.useBtn.press());
            ASSERT_TRUE(card.AdsBtn.press());
            ads.running(earned);
            driver.step(0.1);
            EXPECT_EQ(card.addCounterText.text(), "1");
        }
        ASSERT_TRUE(card.useBtn.press());
    }
    // The player has unlocked these items with videos, for one match. The second match has the default items.
    for (auto [woods, token, striker] :
         {std::tuple{"marble", "jade/queen", "peacock"}, {"", "queen", "sapphire"}}) {
        sceneManager().startMatch({.GameType = COMPUTER});
        driver.step(0.1);
        auto& board = dynamic_cast<MatchScene&>(*game.scenes().root()->children()[0]).board;
        EXPECT_EQ(board.look.get(), woods);
        EXPECT_EQ(board.coins[18].look.get(), token);
        EXPECT_EQ(board.strikers[0]->look.get(), striker);
        for (auto& item : CarromAssets::all())
            EXPECT_EQ(item.LoadAssetsState(), item.isDefault ? CarromAssets::Unlocked : CarromAssets::Locked);
    }
}

TEST_F(ChooserVideoTest, VideoOpensOnlyWhileItsCardIsVisible) {
    ads.loaded = false;
    auto& card = show(13);
    ASSERT_TRUE(card.AdsBtn.press());
    driver.step(0.1);
    ASSERT_EQ(ads.asked.size(), 2u);
    ads.asked[0](false);
    driver.step(0.1);
    EXPECT_TRUE(card.adLoadingObj.IsActive()) << "the other advert may still load";
    ads.asked[1](false);
    driver.step(0.1);
    EXPECT_THAT(around->heard, ElementsAre("NO_ADS_AVAILABLE"));

    for (bool comes : {false, true}) {
        ads.asked.clear();
        ASSERT_TRUE(show(13).AdsBtn.press());
        driver.step(0.1);
        press("RightButton");
        for (auto& answer : ads.asked) answer(comes);
        driver.step(0.1);
        EXPECT_EQ(around->heard.size(), 1u);
        EXPECT_FALSE(ads.running.isWanted());
    }
}

TEST_F(ChooserTest, LiveVariantsAreAvailableOnlyAtTheirHours) {
    struct {
        bool connected, four;
        const char *button, *heard;
    } cases[] = {
        {false, false, "CarromBWBtn", "check_your_internet_and_try_again"},
        {true, false, "FreeStyleBtn", "hours"},
        {true, false, "DiscPoolBtn", "Coming_Soon!"},
        {true, true, "DiscPoolBtn", "Coming_Soon!"},
        {true, false, "CarromBWBtn", nullptr},
        {true, true, "CarromBWBtn", nullptr},
    };
    Prefs::Is2VS2Active = true;
    for (auto& c : cases) {
        SCOPED_TRACE(c.button);
        around->heard.clear();
        connection->isUp = c.connected;
        Prefs::IsComingFromBetRoom = c.four ? 2 : 1;
        open(MULTIPLAYER);
        EXPECT_EQ(chooser->match.IsGame2VS2(), c.four);
        press(c.button);
        EXPECT_EQ(around->heard, c.heard ? std::vector<std::string>{c.heard} : std::vector<std::string>{});
        EXPECT_TRUE(chooser);
        chooser->destroy();
        driver.step(0.1);
    }
    Prefs::Is2VS2Active = false;
    open(MULTIPLAYER);
    EXPECT_FALSE(press("Tab_2")) << "the tab is covered";
    EXPECT_FALSE(chooser->match.IsGame2VS2());
}

TEST_F(ChooserTest, PrivateMatchContinuesAtTheRightScreen) {
    open(PRIVATE);
    press("Tab_2");
    EXPECT_EQ(chooser->match.PrivateRoomType, 2);
    press("FreeStyleBtn");
    EXPECT_EQ(around->room.GameMode, FREESTYLE);
    EXPECT_THAT(around->heard, ElementsAre("room"));
    EXPECT_FALSE(chooser);

    open(PRIVATE, ChooseModePopUp::Usual, 1);
    EXPECT_FALSE(press("Tab_1"));
    for (auto* button : {"DiscPoolBtn", "FreeStyleBtn"}) press(button);
    EXPECT_THAT(around->heard, ElementsAre("room", "Coming_Soon!", "team-up screen"))
        << "private matches have no opening hours";
}

TEST_F(ChooserTest, ClosesToWhereItWasOpenedFrom) {
    struct {
        const char* what;
        GameTypeEnum before;
        int type;
        bool teams, connected;
        const char* heard;
    } cases[] = {
        {"the home screen's local button", LOCAL, 0, false, true, nullptr},
        {"the home screen's local button, with teams", LOCAL, 1, true, true, nullptr},
        {"the setup of a private match", PRIVATE, 1, false, true, "room"},
        {"the setup of a private match, switched to teams", PRIVATE, 1, true, true, "private match"},
        {"the setup of a private match, without a connection", PRIVATE, 1, false, false, nullptr},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.what);
        around->heard.clear();
        connection->isUp = c.connected;
        chooser = &game.make<ChooseModePopUp>();
        std::optional<ChosenMatch> interrupted;
        if (c.before == PRIVATE) interrupted = {.GameType = PRIVATE};
        chooser->ShowPopup(c.type, {.GameType = LOCAL}, {}, interrupted);
        driver.step(0.5);
        if (c.teams) press("Tab_2");
        press("closeBtn");
        EXPECT_FALSE(chooser);
        EXPECT_EQ(around->heard, c.heard ? std::vector<std::string>{c.heard} : std::vector<std::string>{});
    }
}

} // namespace
