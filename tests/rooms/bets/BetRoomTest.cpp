#include "FakeAudio.h"
#include "Game.h"
#include "drive/Driver.h"
#include "drive/MatchByHand.h"
#include "platform/Scenes.h"
#include "records/PlayerStatus.h"
#include "rooms/RoomNames.h"
#include "rooms/ShownMessages.h"
#include "rooms/bets/BetRoomUI.h"
#include "rooms/bets/BetUI.h"
#include "rooms/bets/StrikerPopup.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/services/Backend.h"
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

constexpr auto CitiesScene = SceneManager::cityBetSceneName,
               SearchScene = SceneManager::onlineMatchSceneName1;

/// The cards of the cities, from the lowest fee to the highest. Their bets are `Bet5000`, `Bet10000`,
/// `Bet20000` and `Bet50000`.
enum City { India, Singapore, France, Usa };

struct BetRoomTest : testing::Test {
    struct Internet : Object, InternetCheck {
        Internet() { replaceService<InternetCheck>(*this); }
        bool IsConnected() const override { return true; }
    };

    App game{{.assets = "assets"}};
    App::Enter in{game};
    Driver driver{game};
    std::vector<std::string>* messages = nullptr;
    FakeAudio* audio = nullptr;

    BetRoomTest() {
        installGame(game);
        game.make<Internet>();
        messages = &game.make<ShownMessages>().all;
        audio = &game.make<FakeAudio>();
    }
    static void setCoins(long long coins) { onlineStats().totalCoins = coins; }
    /// Opens the screen on which players choose a city, and with it a bet.
    BetRoomUI& openCities() {
        EXPECT_TRUE(sceneManager().GoToBetScene({.GameVsType = GameVSTypeEnum::VS1}));
        driver.step(1);
        return cities();
    }
    BetRoomUI& cities() { return dynamic_cast<BetRoomUI&>(*game.scenes().root()->children().front()); }
    BetUI& openPlainList() {
        game.scenes().load("Bet_Scene");
        driver.step(0.1);
        return dynamic_cast<BetUI&>(*game.scenes().root()->children().front());
    }
    /// Presses a button by its name or path. Returns false if a finger can't press it now.
    bool press(const std::string& name) { return driver.run("press " + name)["ok"] == true; }
    /// Presses the button that starts the search for a match, on a card or in a row of the list.
    bool pressPlay(int row) { return press("rooms[" + std::to_string(row) + "].betBtn"); }
    /// Drags the cards with a finger. `positions` are in cards.
    void swipe(std::initializer_list<double> positions) {
        auto& finger = cities().cardScrollRect.drag;
        ASSERT_TRUE(finger.grab());
        for (double position : positions) finger.slide(position);
        finger.letGo();
    }
    const std::string& scene() {
        driver.step(0.1);
        return game.scenes().active();
    }
    long clickSounds() const { return std::ranges::count(audio->calls, "start button"); }
};

// A bet suits a player if its fee is at most a third of their coins. The highest of these bets is selected.
TEST_F(BetRoomTest, SuitableCityIsSelected) {
    const struct {
        long long coins;
        City city;
        int bet;
    } cases[] = {{0, India, Bet5000}, // no bet suits, so the lowest is selected
                 {24'999, India, Bet5000},
                 {50'000, Singapore, Bet10000},
                 {250'000, Usa, Bet50000}};
    for (auto& [coins, city, bet] : cases) {
        SCOPED_TRACE(coins);
        setCoins(coins);
        auto& screen = openCities();
        EXPECT_EQ(screen.rooms.size(), 4u) << "London is left out, because its bet doesn't exist";
        EXPECT_EQ(screen.cardScrollRect.selectedCardIndex, city);
        EXPECT_EQ(screen.rooms[city].bet.id, bet);
        for (auto& room : screen.rooms)
            EXPECT_EQ(room.betBtn.canTouch(), screen.rooms.indexOf(room) == city)
                << "only the middle card is enabled";
    }
}

TEST_F(BetRoomTest, CardStartsOneSearchForItsBet) {
    setCoins(50'000);
    openCities();
    // The player's last match was in the gold room.
    matchByHand().GameType = GameTypeEnum::GOLD;
    Prefs::IsGold = true;

    EXPECT_TRUE(pressPlay(Singapore));
    setCoins(0); // a second search would report that there are too few coins
    pressPlay(Singapore);
    EXPECT_THAT(*messages, ElementsAre()) << "a second tap is ignored";
    EXPECT_EQ(scene(), SearchScene);
    EXPECT_EQ(Prefs::Selected_BetID, Bet10000);
    EXPECT_EQ(chosenMatch().GameType, GameTypeEnum::MULTIPLAYER);
    EXPECT_FALSE(Prefs::IsGold);
}

// The cheapest city, India, has a fee of 5,000 coins.
TEST_F(BetRoomTest, TooExpensiveCityShowsTheMissingCoins) {
    setCoins(4'000);
    auto& screen = openCities();
    const int earlierBet = Prefs::Selected_BetID;
    auto& missing = screen.rooms[India].missing;
    EXPECT_EQ(missing.text(), "1K more coins needed");
    pressPlay(India);
    EXPECT_THAT(*messages, ElementsAre("missing coins: 1000", "Not_enough_coins_FirebaseHelper"));
    EXPECT_EQ(scene(), CitiesScene);
    EXPECT_EQ(Prefs::Selected_BetID, earlierBet) << "no match has started";

    setCoins(5'000);
    screen.topBar.UpdateProfileInfo();
    EXPECT_FALSE(missing.shown());
    pressPlay(India);
    EXPECT_EQ(scene(), SearchScene);
}

TEST_F(BetRoomTest, ChosenStrikerIsUsedInTheMatch) {
    EXPECT_FALSE(openCities().strikerBtn.shown()) << "hidden, because all strikers have the same attributes";
    // The remote configuration has each striker's id, mass ("m") and force ("p").
    Prefs::Strikers = R"([{"i":73,"m":3.5,"p":275},{"i":1,"m":3,"p":300},{"i":10,"m":4,"p":250}])";
    Prefs::ActiveAssetStore = true;
    assetsManager().GetAssetStoreData();
    driver.step(2);
    assetsManager().UpdateUserAssets(SomeAssets::Casino, 0, AssetConfig::Bought);
    setCoins(50'000);
    EXPECT_EQ(openCities().striker.get(), "strikers/sapphire");

    EXPECT_TRUE(press("strikerBtn"));
    driver.step(1);
    auto& popup = dynamic_cast<StrikerPopup&>(driver.control("StrikerPopup"));
    std::vector<int> owned;
    for (auto& striker : popup.strikers) owned.push_back(striker.id);
    EXPECT_THAT(owned, testing::UnorderedElementsAre(SomeAssets::DefaultStriker, SomeAssets::Casino));
    auto &speed = popup.qualities[0].amount, &weight = popup.qualities[1].amount;
    EXPECT_EQ(speed.get(), 0.5) << "275 is in the middle of all strikers' forces, from 250 to 300";
    EXPECT_EQ(weight.get(), 0.5);

    for (auto& striker : popup.strikers)
        if (striker.id == SomeAssets::Casino) {
            EXPECT_TRUE(striker.card.press());
        }
    EXPECT_EQ(speed.get(), 1) << "the fastest striker";
    EXPECT_EQ(weight.get(), 0) << "the lightest striker";
    driver.step(0.5);
    EXPECT_EQ(driver.run("get StrikerPopup")["ok"], false) << "the popup closes after the choice";
    EXPECT_EQ(cities().striker.get(), "strikers/casino");
    EXPECT_EQ(localStorage().get_Me_StrikerID(), SomeAssets::Casino);

    EXPECT_TRUE(pressPlay(Singapore));
    driver.step(0.5);
    EXPECT_EQ(scene(), SearchScene);
    EXPECT_EQ(Prefs::Selected_BetID, Bet10000);
}

TEST_F(BetRoomTest, UnfinishedMatchIsRejoinedFromAnyCard) {
    setCoins(0); // the fee of the unfinished match is already paid
    openCities();
    localStorage().setPsNodeData(recordText(PlayerStatus{.seatCount = 4,
                                                         .matchId = "m7",
                                                         .ownSeat = "k",
                                                         .variant = int(GameModeEnum::FREESTYLE),
                                                         .betId = Bet20000}));
    pressPlay(India);
    EXPECT_EQ(scene(), SceneManager::onlineMatchSceneName2) << "the scene for four players";
    EXPECT_EQ(chosenMatch().GameMode, GameModeEnum::FREESTYLE);
    EXPECT_EQ(Prefs::Selected_BetID, Bet20000);
    EXPECT_TRUE(messages->empty());
}

TEST_F(BetRoomTest, CitiesHaveTheirMusicAndSwipesTheirClicks) {
    // The keys are ids of bets. The cards are ordered by fee: Singapore, France, USA.
    Prefs::BetsCityActive = R"({"7":"singapore","11":"USA","9":"France"})";
    setCoins(0);
    openCities();
    EXPECT_THAT(audio->calls, testing::Contains("start bet-city-singapore"));
    EXPECT_THAT(audio->calls, testing::Contains("start bet-room"));

    audio->calls.clear();
    swipe({0.3, 0.7, 1.2, 1.6, 2}); // selects the card 1 at 0.7, and the card 2 at 1.6
    EXPECT_EQ(clickSounds(), 2) << "one click for each card that was selected";
    EXPECT_EQ(audio->calls.back(), "start bet-city-usa");

    audio->calls.clear();
    press("LeftCard");
    EXPECT_EQ(clickSounds(), 1);
    EXPECT_EQ(audio->calls.back(), "start bet-city-france");
}

TEST_F(BetRoomTest, CardShowsItsBackUntilAnotherIsSelected) {
    EXPECT_FALSE(openCities().rooms[India].chests.shown()) << "the chests aren't loaded yet";
    // For each city, the types of chests that a winner can get: "p" is Pro, and "gm" is Grand Master.
    assetsManager().BetCityData = {{"0", {.chestTypes = "p,gm", .maxChests = 3}},
                                   {"1", {.chestTypes = "", .maxChests = 2}}};
    auto& rooms = openCities().rooms;
    auto& india = rooms[India];
    EXPECT_EQ(india.chests.text(), "Chest for a win: Pro · Grand Master");
    EXPECT_FALSE(rooms[Singapore].chests.shown());

    EXPECT_TRUE(press("rooms[0].chestInfoBtn"));
    EXPECT_TRUE(india.isTurned);
    EXPECT_FALSE(pressPlay(India)) << "the button is on the front of the card";
    EXPECT_TRUE(press("rooms[0].infoPanel"));
    EXPECT_TRUE(india.betBtn.canTouch());

    press("rooms[0].chestInfoBtn");
    swipe({Singapore, India}); // to the next card and back
    EXPECT_FALSE(india.isTurned);
}

TEST_F(BetRoomTest, BackKeyAndBackButtonOpenHome) {
    for (bool isKey : {false, true}) {
        openCities();
        isKey ? void(game.back()) : void(press("BackBtn"));
        driver.step(0.5);
        EXPECT_EQ(scene(), Home);
    }
}

// An older screen shows the bets as a list instead of cities.
TEST_F(BetRoomTest, PlainListStartsTheSameMatches) {
    setCoins(125'000);
    auto& list = openPlainList();
    std::vector<int> bets;
    for (auto& room : list.rooms) bets.push_back(room.bet.id);
    EXPECT_THAT(bets, ElementsAre(Bet2000, Bet5000, Bet10000, Bet25000, Bet50000));
    EXPECT_EQ(list.suited, 3) << "25,000 is the highest fee of at most a third of the coins";

    setCoins(16'000);
    list.topBar.UpdateProfileInfo();
    EXPECT_FALSE(list.rooms[2].missing.shown()) << "16,000 coins are enough for the fee of 10,000";
    EXPECT_TRUE(list.rooms[3].missing.shown()) << "but not for 25,000";
    pressPlay(2);
    EXPECT_EQ(scene(), SearchScene);
    EXPECT_EQ(Prefs::Selected_BetID, Bet10000);
}

TEST_F(BetRoomTest, PlainListOpensTheShop) {
    openPlainList();
    press("GemShopBtn");
    EXPECT_EQ(userPrefs().TabNumber, TabNumber::Shop);
    EXPECT_EQ(scene(), Home);
    EXPECT_EQ(ShopPanel(Prefs::ShopType.get()), ShopPanel::Gems);
}

TEST_F(BetRoomTest, BackButtonWorksWithInvalidBets) {
    Prefs::Bets = "[{"; // damaged
    EXPECT_TRUE(openCities().rooms.empty());
    swipe({0});
    press("BackBtn");
    driver.step(0.5);
    EXPECT_EQ(scene(), Home);
}

} // namespace
