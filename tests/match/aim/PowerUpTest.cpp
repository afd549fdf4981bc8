#include "match/aim/PowerUp.h"

#include "StandIn.h"
#include "drive/MatchByHand.h"
#include "match/aim/AimPrefs.h"
#include "match/aim/Aimer.h"
#include "platform/Json.h"
#include "platform/Screen.h"
#include "shared/services/Ads.h"
#include "shared/services/Analytics.h"
#include "shared/services/Claims.h"
#include "shared/services/ShopRedirection.h"
#include "shared/services/Toasts.h"
#include "shared/session/PlayerStats.h"

#include <gmock/gmock.h>

#include <set>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr auto Computer = GameTypeEnum::COMPUTER, Online = GameTypeEnum::MULTIPLAYER;

/// Fake adverts, server requests, toasts and analytics. The test triggers their answers.
struct Services : Object, Ads, Claims, Toasts, Analytics {
    Services() {
        standIn<Ads>(*this);
        standIn<Claims>(*this);
        standIn<Toasts>(*this);
        standIn<Analytics>(*this);
    }

    std::set<RewardedAd> loaded;
    std::vector<std::pair<RewardedAd, Reply<bool>>> loading;
    Reply<bool> shown;
    void load(RewardedAd ad, Reply<bool> done) override { loading.emplace_back(ad, done); }
    bool isLoaded(RewardedAd ad) const override { return loaded.contains(ad); }
    void show(RewardedAd ad, Reply<bool> done) override {
        loaded.erase(ad);
        shown = done;
    }
    void answer(size_t request, bool isLoaded) {
        if (isLoaded) loaded.insert(loading[request].first);
        loading[request].second(isLoaded);
    }
    void request(InterstitialAd) override {}
    bool canShow(InterstitialAd) const override { return false; }
    void show(InterstitialAd, Reply<>) override {}

    /// The power aims that the server hasn't charged yet: 0 for a free one, 1 for the first price in the
    /// list, and so on.
    std::vector<int> attempts;
    std::function<void(const Json&)> charged;
    void claim(const std::string& name, Json&& arguments, std::function<void(const Json&)> then) override {
        EXPECT_EQ(name, "PowerupUsed");
        attempts.push_back(arguments["attempt"]);
        charged = std::move(then);
    }
    std::vector<Json> unanswered(std::string_view) const override {
        std::vector<Json> all;
        for (int attempt : attempts) all.push_back({{"attempt", attempt}});
        return all;
    }

    std::vector<std::string> toasts;
    void ShowToast(const std::string& term, Text::Parameters, double) override { toasts.push_back(term); }

    std::vector<std::string> log;
    void logEvent(std::string_view name, const Parameters& parameters) override {
        if (name.starts_with("PA_")) log.push_back(std::string(name) + " " + parameters[0].second);
    }
    void logRewardedEvent(std::string_view name, std::string_view) override { log.emplace_back(name); }
    void logEarnedVirtualCurrencyEvent(std::string_view, int64_t, std::string_view game,
                                       std::string_view) override {
        log.push_back("earned " + std::string(game));
    }
    void logSpendVirtualCurrencyEvent(std::string_view currency, int64_t amount, std::string_view) override {
        log.push_back("spent " + std::to_string(amount) + " " + std::string(currency));
    }
    void logScreen(std::string_view) override {}
};

struct PowerAimHud : Screen {
    explicit PowerAimHud(GameManager& match)
        : Screen("Hud", Layer::Scene), powerUp(*this, "powerUp", match) {}
    PowerUp powerUp;
};

struct PowerAimMatch : Aimer {
    Services& services = game.make<Services>();
    PowerUp* button = nullptr;

    explicit PowerAimMatch(GameTypeEnum type, int stock = 0) : Aimer(type, 1, type == Online ? 0 : -1) {
        Prefs::IsPowerUp_Active = true;
        Prefs::PowerUPOn = true;
        soloStats().total_PowerAim = stock;
        if (type == Online) match().startTurn(0);
        button = &scene->make<PowerAimHud>(match()).powerUp;
        step();
    }
    bool press() {
        bool done = button->press();
        step();
        return done;
    }
    std::string shows() { return std::string(nameOf(button->badge.get())) + " " + button->value.text(); }
    int stock() { return soloStats().total_PowerAim; }
};

TEST(PowerUp, IsSpentWithATurnThatRunsOut) {
    PowerAimMatch match(Computer, 2);
    ASSERT_TRUE(match.press());
    match.step(31);
    EXPECT_EQ(match.stock(), 1);
}

TEST(PowerUp, HelpsOneShotAndNoMoreThanAllowed) {
    PowerAimMatch match(Computer, 2);
    auto& paths = match.board().aimPaths;
    EXPECT_EQ(match.shows(), "Count 2");
    match.aim(0, 1.2);
    EXPECT_FALSE(paths.shown());
    ASSERT_TRUE(match.press());
    EXPECT_EQ(match.shows(), "Count 1");
    EXPECT_FALSE(match.press()) << "only one power aim for each shot";
    EXPECT_EQ(match.stock(), 2) << "the power aim is charged only after the shot";

    // Leaves only one token on the board, and measures its predicted path.
    for (auto& coin : match.board().coins) coin.disappearCoin();
    auto& token = match.board().coins[0];
    token.show();
    token.place({match.shooter().striker.position().x, 0});
    match.pullTo(1, 1.2);
    ASSERT_TRUE(paths.shown());
    auto length = [&] {
        float sum = 0;
        for (size_t i = 1; i < paths.token->size(); ++i)
            sum += distance(paths.token.get()[i - 1], paths.token.get()[i]);
        return sum;
    };
    EXPECT_NEAR(length(), 0.7, 0.001);
    Prefs::PowerUp_AB_Test = "A"; // shows the whole path
    match.pullTo(2, 1.2);
    EXPECT_GT(length(), 2);

    match.shoot();
    match.step();
    EXPECT_FALSE(paths.shown());
    EXPECT_FALSE(match.press()) << "disabled during the shot";
    while (match.match().currentPlayerTurn() != 0 || match.button->IsPowerUp) match.step();
    ASSERT_TRUE(match.press());
    EXPECT_FALSE(match.button->IsPowerUp);
    EXPECT_EQ(match.stock(), 1);
    EXPECT_THAT(match.services.toasts,
                ElementsAre("You_get_only_X_Power_Aims_in_a_game_Use_it_wisely_PowerUp_S"));
}

TEST(PowerUp, VideoAddsAPowerAim) {
    PowerAimMatch match(Computer, -1);
    auto& services = match.services;
    match.step(0.2);
    ASSERT_EQ(services.loading.size(), 2u) << "adverts are loaded before the first tap";
    services.loading.clear();
    EXPECT_EQ(match.shows(), "Warning 0");

    // The player taps the button, but no advert can be loaded.
    ASSERT_TRUE(match.press());
    EXPECT_EQ(match.shows(), "Loading 0");
    EXPECT_FALSE(match.press());
    match.step(0.2);
    ASSERT_EQ(services.loading.size(), 2u);
    services.answer(0, false);
    match.step(0.1);
    EXPECT_EQ(match.shows(), "Loading 0");
    services.answer(1, false);
    match.step(0.1);
    EXPECT_EQ(match.shows(), "Warning 0");

    // The player taps the button, but the requests for adverts aren't answered.
    ASSERT_TRUE(match.press());
    match.step(10.1);
    EXPECT_EQ(match.shows(), "Warning 0");
    EXPECT_THAT(services.log, ElementsAre("rewarded_failed", "rewarded_failed"));
    services.log.clear();

    // The player taps during the computer's turn. The app requests two adverts, but only the second one
    // loads.
    match.match().startTurn(2);
    ASSERT_TRUE(match.press());
    match.step(0.2);
    services.answer(4, false);
    services.answer(5, true);
    match.step(0.1);
    EXPECT_EQ(match.shows(), "Advert 0");
    ASSERT_TRUE(match.press());
    services.shown(true);
    match.step(0.1);
    EXPECT_EQ(match.shows(), "Count 0") << "the counter changes after the animation";
    match.step(0.6);
    EXPECT_EQ(match.shows(), "Count 1");
    EXPECT_EQ(match.button->collected, 1);
    EXPECT_EQ(match.stock(), 1);
    EXPECT_FALSE(match.press()) << "not the player's turn";
    EXPECT_THAT(services.log, ElementsAre("rewarded_available", "rewarded_opt_in", "rewarded_completed",
                                          "earned COMPUTER_GAMEPLAY"));
}

TEST(PowerUp, OnlineUsesAreFreeOrGetMoreExpensive) {
    struct {
        int64_t gems;
        int freeOnes, position;
        std::vector<int> pending;
        const char* shows;
        int attempt; ///< -1 if the use is rejected
        int next;
    } cases[] = {
        {100, 0, 0, {}, "Price 2", 1, 1},         {50, 0, 4, {}, "Price 50", 5, 5},
        {1000, 0, 200, {}, "Price 70", 201, 201}, {55, 0, 4, {3}, "Price 50", -1, 4},
        {-1, 0, 0, {}, "Price 2", -1, 0},         {0, 3, 4, {}, "Free 3", 0, 0},
        {0, 3, 4, {0}, "Free 2", 0, 0},           {0, 1, 4, {0}, "Price 50", -1, 4},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(testing::Message() << c.gems << " gems, " << c.freeOnes << " free, at " << c.position);
        PowerAimMatch match(Online);
        auto& stats = onlineStats();
        stats.totalGems = c.gems;
        stats.PowerAim = c.freeOnes;
        Prefs::Last_Used_Gem_Index = c.position;
        match.services.attempts = c.pending;
        match.step();
        EXPECT_EQ(match.shows(), c.shows);
        ASSERT_TRUE(match.button->press());
        EXPECT_FALSE(match.button->press()) << "a second tap in the same frame is ignored";
        match.step();
        EXPECT_EQ(match.button->IsPowerUp, c.attempt >= 0);
        EXPECT_EQ(find<ShopRedirection>()->Hide_ShopRedirection(), c.attempt < 0)
            << "the shop offers the missing gems";
        if (c.attempt >= 0) c.pending.push_back(c.attempt);
        EXPECT_EQ(match.services.attempts, c.pending);
        EXPECT_EQ(Prefs::Last_Used_Gem_Index, c.next);
    }
}

TEST(PowerUp, ButtonIsHiddenInModesWithoutPowerAims) {
    struct {
        GameTypeEnum type;
        TeamUpEnum team = TeamUpEnum::SOLO;
        bool isThere;
    } cases[] = {
        {.type = Computer, .isThere = true},
        {.type = GameTypeEnum::CHALLENGE, .isThere = true},
        {.type = GameTypeEnum::GOLD, .isThere = true},
        {.type = GameTypeEnum::LOCAL, .isThere = false},
        {.type = GameTypeEnum::TEAM_UP, .isThere = true},
        {.type = GameTypeEnum::TEAM_UP, .team = TeamUpEnum::DUO, .isThere = false},
    };
    PowerAimMatch match(Computer);
    for (auto& c : cases)
        for (bool on : {true, false}) {
            matchByHand().GameType = c.type;
            matchByHand().TeamUpType = c.team;
            Prefs::IsPowerUp_Active = on;
            EXPECT_EQ(match.scene->make<PowerAimHud>(match.match()).powerUp.shown(), on && c.isThere)
                << nameOf(c.type) << " " << nameOf(c.team);
        }
}

} // namespace
