#include "FakeAudio.h"
#include "Game.h"
#include "StandIn.h"
#include "drive/Driver.h"
#include "drive/MatchByHand.h"
#include "platform/Scenes.h"
#include "rooms/bets/BetRoomUI.h"
#include "rooms/bets/BetUI.h"
#include "rooms/bets/StrikerPopup.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/services/Backend.h"
#include "shared/services/ShopRedirection.h"
#include "shared/services/Toasts.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/PlayerStats.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"
#include "shell/home/HomePage.h"
#include "store/SomeAssets.h"
#include "store/assets/AssetsManager.h"
#include "store/purchases/PurchaseManager.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

constexpr auto Rooms = SceneManager::cityBetSceneName;
constexpr auto Search = SceneManager::onlineMatchSceneName1;

struct BetRoomTest : testing::Test {
    struct Shop : Object, InternetCheck, Toasts, ShopRedirection {
        Shop() {
            standIn<InternetCheck>(*this);
            standIn<Toasts>(*this);
            standIn<ShopRedirection>(*this);
        }
        bool IsConnected() const override { return true; }
        void ShowToast(const std::string& term, Text::Parameters, double) override { heard.push_back(term); }
        bool Show_ShopRedirection(Currency, int64_t missing) override {
            heard.push_back(std::to_string(missing));
            return true;
        }
        std::vector<std::string> heard;
    };

    App game{{.assets = "assets"}};
    App::Enter in{game};
    Driver driver{game};
    Shop* shop = nullptr;
    FakeAudio* audio = nullptr;

    BetRoomTest() {
        installGame(game);
        shop = &game.make<Shop>();
        audio = &game.make<FakeAudio>();
    }
    static void have(long long coins) { onlineStats().totalCoins = coins; }
    BetRoomUI& visit(GameVSTypeEnum seats = GameVSTypeEnum::VS1) {
        EXPECT_TRUE(sceneManager().GoToBetScene({.GameVsType = seats}));
        driver.step(1);
        return screen();
    }
    BetRoomUI& screen() { return dynamic_cast<BetRoomUI&>(*game.scenes().root()->children().front()); }
    bool press(const std::string& name) { return driver.run("press " + name)["ok"] == true; }
    const std::string& scene() {
        driver.step(0.1);
        return game.scenes().active();
    }
    void swipe(std::initializer_list<double> way) {
        auto& finger = screen().cardScrollRect.drag;
        ASSERT_TRUE(finger.grab());
        for (double card : way) finger.slide(card);
        finger.letGo();
    }
    long clicks() const { return std::ranges::count(audio->heard, "start button"); }
};

TEST_F(BetRoomTest, SuitableCityIsSelected) {
    const struct {
        long long coins;
        int card, bet;
    } cases[] = {{0, 0, 6}, {24999, 0, 6}, {50000, 1, 7}, {250000, 3, 11}};
    for (auto& c : cases) {
        have(c.coins);
        auto& screen = visit();
        EXPECT_EQ(screen.rooms.size(), 4u) << "a city without a valid bet is left out";
        EXPECT_EQ(screen.cardScrollRect.selectedCardIndex, c.card);
        EXPECT_EQ(screen.rooms[size_t(c.card)].bet.id, c.bet);
        for (auto& room : screen.rooms)
            EXPECT_EQ(room.betBtn.canTouch(), screen.rooms.indexOf(room) == c.card)
                << "only the middle card is enabled";
    }
}

TEST_F(BetRoomTest, CardStartsOneSearchForItsBet) {
    have(50000);
    visit();
    matchByHand().GameType = GameTypeEnum::GOLD; // left over from an earlier match
    Prefs::IsGold = true;
    EXPECT_TRUE(press("rooms[1].betBtn"));
    have(0);
    press("rooms[1].betBtn");
    EXPECT_THAT(shop->heard, ElementsAre()) << "a second tap is ignored";
    EXPECT_EQ(scene(), Search);
    EXPECT_EQ(Prefs::Selected_BetID, 7);
    EXPECT_EQ(chosenMatch().GameType, GameTypeEnum::MULTIPLAYER);
    EXPECT_FALSE(Prefs::IsGold);
}

TEST_F(BetRoomTest, TooExpensiveCityShowsTheMissingCoins) {
    have(4000);
    auto& screen = visit();
    matchByHand().Selected_BetID = 1;
    auto& room = screen.rooms[0];
    EXPECT_EQ(room.missing.text(), "1K more coins needed");
    press("rooms[0].betBtn");
    EXPECT_THAT(shop->heard, ElementsAre("1000", "Not_enough_coins_FirebaseHelper"));
    EXPECT_EQ(scene(), Rooms);
    EXPECT_EQ(Prefs::Selected_BetID, 1);
    have(5000);
    screen.topBar.UpdateProfileInfo();
    EXPECT_FALSE(room.missing.shown());
    press("rooms[0].betBtn");
    EXPECT_EQ(scene(), Search);
}

TEST_F(BetRoomTest, ChosenStrikerIsUsedInTheMatch) {
    EXPECT_FALSE(visit().strikerBtn.shown()) << "hidden, because all strikers have the same attributes";
    Prefs::Strikers = R"([{"i":73,"m":3.5,"p":275},{"i":1,"m":3,"p":300},{"i":10,"m":4,"p":250}])";
    Prefs::ActiveAssetStore = true;
    assetsManager().GetAssetStoreData();
    driver.step(2);
    assetsManager().UpdateUserAssets(SomeAssets::Casino, 0, AssetConfig::Bought);
    have(50000);
    EXPECT_EQ(visit().striker.get(), "strikers/sapphire");
    EXPECT_TRUE(press("strikerBtn"));
    driver.step(1);
    auto& popup = dynamic_cast<StrikerPopup&>(driver.control("StrikerPopup"));
    std::vector<int> owned;
    for (auto& one : popup.strikers) owned.push_back(one.id);
    EXPECT_THAT(owned, testing::UnorderedElementsAre(73, SomeAssets::Casino));
    auto amounts = [&] {
        return std::pair(popup.qualities[0].amount.get(), popup.qualities[1].amount.get());
    };
    EXPECT_EQ(amounts(), std::pair(0.5, 0.5)) << "the attributes are in the middle of their range";
    for (auto& one : popup.strikers)
        if (one.id == SomeAssets::Casino) {
            EXPECT_TRUE(one.card.press());
        }
    EXPECT_EQ(amounts(), std::pair(1., 0.));
    driver.step(0.5);
    EXPECT_EQ(driver.run("get StrikerPopup")["ok"], false) << "the popup closes after the choice";
    EXPECT_EQ(screen().striker.get(), "strikers/casino");
    EXPECT_EQ(localStorage().get_Me_StrikerID(), SomeAssets::Casino);
    EXPECT_TRUE(press("rooms[1].betBtn"));
    driver.step(0.5);
    EXPECT_EQ(scene(), Search);
    EXPECT_EQ(Prefs::Selected_BetID, 7) << "the selected city";
}

TEST_F(BetRoomTest, UnfinishedMatchIsRejoinedFromAnyCard) {
    have(0);
    visit();
    localStorage().setPsNodeData(R"({"id":"m7","c":4,"w":"k","gm":1,"t":0,"b":9,"gst":0})");
    press("rooms[0].betBtn");
    EXPECT_EQ(scene(), SceneManager::onlineMatchSceneName2);
    EXPECT_EQ(chosenMatch().GameMode, GameModeEnum::FREESTYLE);
    EXPECT_EQ(Prefs::Selected_BetID, 9);
    EXPECT_TRUE(shop->heard.empty());
}

TEST_F(BetRoomTest, CitiesHaveTheirMusicAndSwipesTheirClicks) {
    Prefs::BetsCityActive = R"({"7":"singapore","11":"USA","9":"France"})";
    have(0);
    visit();
    EXPECT_THAT(audio->heard, testing::Contains("start bet-city-singapore"));
    EXPECT_THAT(audio->heard, testing::Contains("start bet-room"));
    audio->heard.clear();
    swipe({0.3, 0.7, 1.2, 1.6, 2});
    EXPECT_EQ(clicks(), 2) << "one click for each card that was selected";
    EXPECT_EQ(audio->heard.back(), "start bet-city-usa");
    audio->heard.clear();
    press("LeftCard");
    EXPECT_EQ(clicks(), 1);
    EXPECT_EQ(audio->heard.back(), "start bet-city-france");
}

TEST_F(BetRoomTest, CardShowsItsBackUntilAnotherIsSelected) {
    EXPECT_FALSE(visit().rooms[0].chests.shown()) << "the chests aren't loaded yet";
    assetsManager().BetCityData = {{"0", {"p,gm", 3}}, {"1", {"", 2}}};
    auto& rooms = visit().rooms;
    EXPECT_EQ(rooms[0].chests.text(), "Chest for a win: Pro · Grand Master");
    EXPECT_FALSE(rooms[1].chests.shown());

    EXPECT_TRUE(press("rooms[0].chestInfoBtn"));
    EXPECT_TRUE(rooms[0].isTurned);
    EXPECT_FALSE(press("rooms[0].betBtn")) << "the button is on the front of the card";
    EXPECT_TRUE(press("rooms[0].infoPanel"));
    EXPECT_TRUE(rooms[0].betBtn.canTouch());
    press("rooms[0].chestInfoBtn");
    swipe({1, 0});
    EXPECT_FALSE(rooms[0].isTurned);
}

TEST_F(BetRoomTest, BackKeyAndBackButtonOpenHome) {
    for (bool isKey : {false, true}) {
        visit();
        isKey ? void(game.back()) : void(press("BackBtn"));
        driver.step(0.5);
        EXPECT_EQ(scene(), SceneManager::maineMenuSceneName2);
    }
}

TEST_F(BetRoomTest, PlainListStartsTheSameMatches) {
    have(125000);
    game.scenes().load("Bet_Scene");
    driver.step(0.1);
    auto& list = dynamic_cast<BetUI&>(*game.scenes().root()->children().front());
    std::vector<int> bets;
    for (auto& room : list.rooms) bets.push_back(room.bet.id);
    EXPECT_THAT(bets, ElementsAre(4, 6, 7, 10, 11));
    EXPECT_EQ(list.suited, 3);
    have(16000);
    list.topBar.UpdateProfileInfo();
    EXPECT_FALSE(list.rooms[2].missing.shown());
    EXPECT_TRUE(list.rooms[3].missing.shown());
    press("rooms[2].betBtn");
    EXPECT_EQ(scene(), Search);
    EXPECT_EQ(Prefs::Selected_BetID, 7);
}

TEST_F(BetRoomTest, PlainListOpensTheShop) {
    game.scenes().load("Bet_Scene");
    driver.step(0.1);
    press("GemShopBtn");
    EXPECT_EQ(userPrefs().TabNumber, TabNumber::Shop);
    EXPECT_EQ(scene(), SceneManager::maineMenuSceneName2);
    EXPECT_EQ(ShopPanel(Prefs::ShopType.get()), ShopPanel::Gems);
}

TEST_F(BetRoomTest, BackButtonWorksWithInvalidBets) {
    Prefs::Bets = "[{";
    EXPECT_TRUE(visit().rooms.empty());
    swipe({0});
    press("BackBtn");
    driver.step(0.5);
    EXPECT_EQ(scene(), SceneManager::maineMenuSceneName2);
}

} // namespace
