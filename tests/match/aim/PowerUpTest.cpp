#include "match/aim/PowerUp.h"

#include "FakeAnalytics.h"
#include "ReplaceService.h"
#include "drive/MatchByHand.h"
#include "match/aim/AimPrefs.h"
#include "match/aim/Aimer.h"
#include "platform/Json.h"
#include "platform/Screen.h"
#include "shared/services/Ads.h"
#include "shared/services/Claims.h"
#include "shared/services/ShopRedirection.h"
#include "shared/services/Toasts.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/PlayerStats.h"

#include <gmock/gmock.h>

#include <set>

using testing::Each;
using testing::ElementsAre;

namespace {

constexpr auto Computer = GameTypeEnum::COMPUTER, Online = GameTypeEnum::MULTIPLAYER;
constexpr int FreeUse = 0;

/// Fake adverts, server requests and toasts. The test triggers their answers.
struct Services : Object, Ads, Claims, Toasts {
    Services() {
        replaceService<Ads>(*this);
        replaceService<Claims>(*this);
        replaceService<Toasts>(*this);
    }

    std::set<RewardedAd> loaded;
    std::vector<std::pair<RewardedAd, Reply<bool>>> requests; ///< to load an advert
    Reply<bool> finishAdvert;
    void load(RewardedAd ad, Reply<bool> done) override { requests.emplace_back(ad, done); }
    bool isLoaded(RewardedAd ad) const override { return loaded.contains(ad); }
    void show(RewardedAd ad, Reply<bool> done) override {
        loaded.erase(ad);
        finishAdvert = done;
    }
    void answerRequest(size_t index, bool isLoaded) {
        auto& [ad, reply] = requests[index];
        if (isLoaded) loaded.insert(ad);
        reply(isLoaded);
    }
    void request(InterstitialAd) override {}
    bool canShow(InterstitialAd) const override { return false; }
    void show(InterstitialAd, Reply<>) override {}

    /// The power aims that the server hasn't charged yet: `FreeUse`, or 1 for the first price in the list, 2
    /// for the second one, and so on.
    std::vector<int> uncharged;
    std::function<void(const Json&)> charged;
    void claim(const std::string& name, Json&& arguments, std::function<void(const Json&)> then) override {
        EXPECT_EQ(name, "PowerupUsed");
        uncharged.push_back(arguments["attempt"]);
        charged = std::move(then);
    }
    std::vector<Json> unanswered(std::string_view) const override {
        std::vector<Json> all;
        for (int attempt : uncharged) all.push_back({{"attempt", attempt}});
        return all;
    }

    std::vector<std::string> toasts;
    void ShowToast(const std::string& term, Text::Parameters, double) override { toasts.push_back(term); }
};

struct PowerAimHud : Screen {
    explicit PowerAimHud(GameManager& match)
        : Screen("Hud", Layer::Scene), powerUp(*this, "powerUp", match) {}
    PowerUp powerUp;
};

struct PowerAimMatch : Aimer {
    Services& services = game.make<Services>();
    std::vector<std::string>& analytics = game.make<FakeAnalytics>().events;
    PowerUp* button = nullptr;

    /// `stock` is the number of power aims that the player has for offline matches.
    explicit PowerAimMatch(GameTypeEnum type, int stock = 0) : Aimer(type, 1, type == Online ? 0 : -1) {
        Prefs::IsPowerUp_Active = true;
        Prefs::PowerUPOn = true;
        soloStats().total_PowerAim = stock;
        if (type == Online) match().startTurn(0);
        button = &scene->make<PowerAimHud>(match()).powerUp;
        step();
    }
    /// Returns false if the button is disabled.
    bool press() {
        bool isPressed = button->press();
        step();
        return isPressed;
    }
    /// Returns what the button shows, for example "Count 2" for two power aims in stock.
    std::string badge() { return std::string(nameOf(button->badge.get())) + " " + button->value.text(); }
    int stock() { return soloStats().total_PowerAim; }
};

// A power aim shows the path of the next shot. It is used up with its turn, even if the player doesn't shoot.
TEST(PowerUp, IsSpentWithATurnThatRunsOut) {
    PowerAimMatch match(Computer, /*stock=*/2);
    ASSERT_TRUE(match.press());
    match.step(Rules::TURN_TIME + 1);
    EXPECT_EQ(match.stock(), 1);
}

// While the player aims, an active power aim shows the paths of the striker and of the token that it hits.
TEST(PowerUp, HelpsOneShotAndNoMoreThanAllowed) {
    PowerAimMatch match(Computer, /*stock=*/2);
    auto& paths = match.board().aimPaths;
    EXPECT_EQ(match.badge(), "Count 2");
    match.aim({.pull = 1.2});
    EXPECT_FALSE(paths.shown()) << "no power aim is active";
    ASSERT_TRUE(match.press());
    EXPECT_EQ(match.badge(), "Count 1");
    EXPECT_FALSE(match.press()) << "only one power aim for each shot";
    EXPECT_EQ(match.stock(), 2) << "the power aim is charged only after the shot";

    // Leaves only one token on the board, and measures its predicted path.
    for (auto& coin : match.board().coins) coin.disappearCoin();
    auto& token = match.board().coins[0];
    token.show();
    token.place({match.shooter().striker.position().x, 0});
    match.changeAim({.yaw = 1, .pull = 1.2});
    ASSERT_TRUE(paths.shown());
    auto lengthOfTokenPath = [&] {
        float sum = 0;
        for (size_t i = 1; i < paths.token->size(); ++i)
            sum += distance(paths.token.get()[i - 1], paths.token.get()[i]);
        return sum;
    };
    EXPECT_NEAR(lengthOfTokenPath(), 0.7, 0.001) << "by default, only the first part of the path is shown";
    Prefs::PowerUp_AB_Test = "A"; // players in this group see the whole path
    match.changeAim({.yaw = 2, .pull = 1.2});
    EXPECT_GT(lengthOfTokenPath(), 2);

    match.shoot();
    match.step();
    EXPECT_FALSE(paths.shown());
    EXPECT_FALSE(match.press()) << "disabled during the shot";

    // In the player's next turn, the button shows only a message, because one power aim is allowed in a
    // match.
    while (match.match().currentPlayerTurn() != 0 || match.button->IsPowerUp) match.step();
    ASSERT_TRUE(match.press());
    EXPECT_FALSE(match.button->IsPowerUp);
    EXPECT_EQ(match.stock(), 1);
    EXPECT_THAT(match.services.toasts,
                ElementsAre("You_get_only_X_Power_Aims_in_a_game_Use_it_wisely_PowerUp_S"));
}

// A player without power aims can watch an advert to get one. The app always requests two adverts, because
// one may fail. The button shows "Warning" until an advert is loaded.
TEST(PowerUp, VideoAddsAPowerAim) {
    PowerAimMatch match(Computer, /*stock=*/-1); // counts as 0
    auto& services = match.services;
    match.step(0.2);
    ASSERT_EQ(services.requests.size(), 2u) << "adverts are loaded before the first tap";
    services.requests.clear();
    EXPECT_EQ(match.badge(), "Warning 0");

    // The player taps the button, but no advert can be loaded.
    ASSERT_TRUE(match.press());
    EXPECT_EQ(match.badge(), "Loading 0");
    EXPECT_FALSE(match.press());
    match.step(0.2);
    ASSERT_EQ(services.requests.size(), 2u);
    services.answerRequest(0, /*isLoaded=*/false);
    match.step(0.1);
    EXPECT_EQ(match.badge(), "Loading 0");
    services.answerRequest(1, /*isLoaded=*/false);
    match.step(0.1);
    EXPECT_EQ(match.badge(), "Warning 0");

    // The player taps the button, but the requests for adverts aren't answered.
    ASSERT_TRUE(match.press());
    match.step(10.1);
    EXPECT_EQ(match.badge(), "Warning 0");
    EXPECT_THAT(match.analytics, Each("rewarded_failed powerUp(Computer)"));
    EXPECT_EQ(match.analytics.size(), 2u) << "one for each tap";
    match.analytics.clear();

    // The player taps during the computer's turn. The app requests two adverts, but only the second one
    // loads.
    match.match().startTurn(2);
    services.requests.clear();
    ASSERT_TRUE(match.press());
    match.step(0.2);
    services.answerRequest(0, /*isLoaded=*/false);
    services.answerRequest(1, /*isLoaded=*/true);
    match.step(0.1);
    EXPECT_EQ(match.badge(), "Advert 0");

    // The player watches the advert to its end.
    ASSERT_TRUE(match.press());
    services.finishAdvert(/*isWatched=*/true);
    match.step(0.1);
    EXPECT_EQ(match.badge(), "Count 0") << "the counter changes after the animation";
    match.step(0.6);
    EXPECT_EQ(match.badge(), "Count 1");
    EXPECT_EQ(match.button->collected, 1) << "animations for new power aims";
    EXPECT_EQ(match.stock(), 1);
    EXPECT_FALSE(match.press()) << "not the player's turn";
    EXPECT_THAT(match.analytics,
                ElementsAre("rewarded_available powerUp(Computer)", "rewarded_opt_in powerUp(Computer)",
                            "WATCH_VIDEO_PA place=game", "rewarded_completed powerUp(Computer)",
                            "earned 1 powerAim COMPUTER_GAMEPLAY ads"));
}

// Each use costs the next price in a list, until a free use starts the list again. Uses that the server
// hasn't charged yet already reduce the player's gems and free uses.
TEST(PowerUp, OnlineUsesAreFreeOrGetMoreExpensive) {
    constexpr int Rejected = -1;
    struct Player {
        int64_t gems = 0;
        int freeUses = 0;
        int nextPrice = 0; ///< index in the list of prices: 2, 5, 10, 20, 50, ... 70 gems
        /// Earlier uses: `FreeUse`, or 1 for the first price in the list, 2 for the second one, and so on.
        std::vector<int> uncharged = {};
    };
    struct {
        const char* why;
        Player player;
        const char* badge;
        int newUse; ///< in the same form as `uncharged`
        int nextPriceAfterUse;
    } cases[] = {
        {"the first price", {.gems = 100}, "Price 2", 1, 1},
        {"exactly enough gems", {.gems = 50, .nextPrice = 4}, "Price 50", 5, 5},
        {"the last price applies to all later uses", {.gems = 1000, .nextPrice = 200}, "Price 70", 201, 201},
        {"10 of the gems are for an uncharged use",
         {.gems = 55, .nextPrice = 4, .uncharged = {3}},
         "Price 50",
         Rejected,
         4},
        {"a debt", {.gems = -1}, "Price 2", Rejected, 0},
        {"after a free use, the prices start again", {.freeUses = 3, .nextPrice = 4}, "Free 3", FreeUse, 0},
        {"one free use is uncharged",
         {.freeUses = 3, .nextPrice = 4, .uncharged = {FreeUse}},
         "Free 2",
         FreeUse,
         0},
        {"the only free use is uncharged",
         {.freeUses = 1, .nextPrice = 4, .uncharged = {FreeUse}},
         "Price 50",
         Rejected,
         4},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.why);
        PowerAimMatch match(Online);
        auto& stats = onlineStats();
        stats.totalGems = c.player.gems;
        stats.PowerAim = c.player.freeUses;
        Prefs::Last_Used_Gem_Index = c.player.nextPrice;
        match.services.uncharged = c.player.uncharged;
        match.step();
        EXPECT_EQ(match.badge(), c.badge);

        ASSERT_TRUE(match.button->press());
        EXPECT_FALSE(match.button->press()) << "a second tap in the same frame is ignored";
        match.step();
        bool isRejected = c.newUse == Rejected;
        EXPECT_EQ(match.button->IsPowerUp, !isRejected);
        EXPECT_EQ(find<ShopRedirection>()->Hide_ShopRedirection(), isRejected)
            << "the shop offers the missing gems";
        auto uncharged = c.player.uncharged;
        if (!isRejected) uncharged.push_back(c.newUse);
        EXPECT_EQ(match.services.uncharged, uncharged);
        EXPECT_EQ(Prefs::Last_Used_Gem_Index, c.nextPriceAfterUse);
    }
}

// If the app ends or is paused before the shot, the turn starts again.
TEST(PowerUp, PaidPowerAimStaysActiveIfItsTurnStartsAgain) {
    PowerAimMatch match(Online);
    onlineStats().totalGems = 100;
    localStorage().setLastGameId("match");
    localStorage().set_C_from_NODE_T(4); // the number of the turn
    ASSERT_TRUE(match.press());
    auto& buttonAfterRestart = match.scene->make<PowerAimHud>(match.match()).powerUp;
    match.match().startTurn(0);
    EXPECT_TRUE(buttonAfterRestart.IsPowerUp);

    localStorage().set_C_from_NODE_T(5);
    match.match().startTurn(0);
    EXPECT_FALSE(buttonAfterRestart.IsPowerUp) << "it helps only one shot";
}

// Matches between several people at one device have no power aims.
TEST(PowerUp, ButtonIsHiddenInModesWithoutPowerAims) {
    struct {
        GameTypeEnum type;
        TeamUpEnum team = TeamUpEnum::SOLO;
        bool hasPowerAims;
    } cases[] = {
        {.type = Computer, .hasPowerAims = true},
        {.type = GameTypeEnum::CHALLENGE, .hasPowerAims = true},
        {.type = GameTypeEnum::GOLD, .hasPowerAims = true},
        {.type = GameTypeEnum::LOCAL, .hasPowerAims = false},
        {.type = GameTypeEnum::TEAM_UP, .hasPowerAims = true},
        {.type = GameTypeEnum::TEAM_UP, .team = TeamUpEnum::DUO, .hasPowerAims = false},
    };
    PowerAimMatch match(Computer);
    for (auto& c : cases)
        for (bool isEnabled : {true, false}) {
            matchByHand().GameType = c.type;
            matchByHand().TeamUpType = c.team;
            Prefs::IsPowerUp_Active = isEnabled;
            auto& button = match.scene->make<PowerAimHud>(match.match()).powerUp;
            EXPECT_EQ(button.shown(), isEnabled && c.hasPowerAims) << nameOf(c.type) << " " << nameOf(c.team);
        }
}

} // namespace
