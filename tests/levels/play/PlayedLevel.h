#pragma once

#include "Game.h"
#include "StandIn.h"
#include "drive/Driver.h"
#include "levels/catalogue/LevelManager.h"
#include "levels/play/GameUI_Level.h"
#include "levels/result/GameOverChallenge.h"
#include "match/Hand.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/services/Analytics.h"
#include "shared/services/Backend.h"
#include "shared/session/Tutorials.h"
#include "shell/SceneManager.h"

#include <gmock/gmock.h>

/// Fixture that plays levels made by the test. The test also decides the shots: it sends tokens to chosen
/// positions.
struct PlayedLevel {
    using Lines = std::vector<std::string>;

    /// Start positions of tokens. A token that is pocketed from `AtBooster` collects the booster on its way.
    static constexpr Vec2 AtBooster{1.7f, 1.6f}, Left{-1.6f, 1.6f}, Middle{0, 0.5f};
    static constexpr int Black = 0, Black2 = 1, White = 9, Queen = Tokens::Queen;

    struct Events : Object, Analytics {
        explicit Events(Lines& lines) : lines(lines) { standIn<Analytics>(*this); }
        void logEvent(std::string_view name, const Parameters& parameters) override {
            auto& line = lines.emplace_back(name);
            for (auto& [key, value] : parameters) line += " " + key + "=" + value;
        }
        void logRewardedEvent(std::string_view, std::string_view) override {}
        void logEarnedVirtualCurrencyEvent(std::string_view, int64_t, std::string_view,
                                           std::string_view) override {}
        void logSpendVirtualCurrencyEvent(std::string_view, int64_t, std::string_view) override {}
        void logScreen(std::string_view) override {}
        Lines& lines;
    };

    Lines events, log;
    App game;
    App::Enter in{game};
    Driver driver{game};

    /// The player has finished the tutorials, unless `isNew` is true.
    explicit PlayedLevel(uint64_t seed = 1, bool isNew = false)
        : game({.assets = "assets", .seed = seed, .log = [this](auto line) { log.emplace_back(line); }}) {
        installGame(game);
        game.make<Events>(events);
        tutorials().SetTutorial(false);
        tutorials().SetTutorial2(isNew);
        Prefs::AdsStatus = "{}"; // no adverts, because the tests don't close them
        levelManager().loadLevels();
    }
    ~PlayedLevel() { EXPECT_EQ(game.failures(), 0) << testing::PrintToString(log); }

    void addScene(const char* name) {
        if (!game.scenes().has(name)) game.scenes().add(name, [](Object&) {});
    }

    static LevelObjectClass layout(int shots, std::vector<std::pair<const char*, Vec2>> tokens) {
        LevelObjectClass level{.numberOfShots = shots + 1};
        for (auto [colour, spot] : tokens) level.coinsList.push_back({colour, spot.x, 0, spot.z - 0.1f});
        return level;
    }
    /// Starts `levelRules` at this position of the campaign. Levels at positions below 3 have no boosters.
    void open(const LevelObjectClass& level, int position = 1) {
        levelManager().LevelList.assign(32, level);
        ASSERT_TRUE(
            sceneManager().startMatch({.GameType = GameTypeEnum::CHALLENGE, .SelectedLevel = position}));
        step(1);
    }

    void step(double seconds = 1 / 60.) { driver.step(seconds); }
    bool press(const std::string& name) { return driver.run("press " + name)["ok"] == true; }
    const std::string& scene() { return game.scenes().active(); }
    template <class T> T* screen() {
        for (auto* open : game.screens())
            if (auto* it = dynamic_cast<T*>(open); it && !it->isDestroyed()) return it;
        return nullptr;
    }
    GameUI_Level& hud() { return *screen<GameUI_Level>(); }
    GameManager& match() { return hud().gameManager; }
    LevelRules& rules() { return *match().levelRules; }
    CoinController& coin(int token) { return match().board.coins[size_t(token)]; }

    /// Shoots with a simulated finger, without hitting a token.
    void shoot() {
        ASSERT_TRUE(Hand(match(), [this] { step(); }).play({.yaw = 180, .pull = 0.3f}));
        ASSERT_FALSE(match().dragger(0)->isStrikerRested());
    }
    /// Rolls the token to about this position.
    void roll(int token, Vec2 to) {
        Vec2 way = to - coin(token).position();
        coin(token).body().setVelocity(way.unit() * std::sqrt(2.6f * way.length()));
    }
    /// Sends the token into the far left or the far right pocket, whichever is nearer.
    void pot(int token) {
        Vec2 from = coin(token).position();
        coin(token).body().setVelocity((BoardSheet::PocketPositions[from.x > 0] - from).unit() * 5);
    }
    void potStriker() {
        auto& striker = match().dragger(0)->striker;
        striker.place({-2.1f, -2.1f});
        striker.body().stop();
        striker.body().setVelocity({-3, -3});
    }
    /// Runs frames until the next turn begins or the level is over.
    void settle() {
        bool turned = false;
        auto& listener = game.make<Object>();
        match().onTurnStart.connect(&listener, [&](int) { turned = true; });
        for (int frames = 0; !turned && !match().isGameOver && frames < 60 * 20; ++frames) step();
        listener.destroy();
        ASSERT_TRUE(turned || match().isGameOver) << "the level hangs";
    }
    void play(std::initializer_list<int> potted) {
        shoot();
        for (int token : potted) pot(token);
        settle();
    }
    /// Continues a lost level, as if the player had watched the video that gives extra shots.
    void takeExtraShots() {
        auto* result = screen<GameOverChallenge>();
        ASSERT_TRUE(result);
        result->destroy();
        result->onContinued();
        step();
    }

    /// Checks that the rules, the board and the HUD have the same numbers of tokens and shots. Only valid
    /// between two shots.
    void expectConsistentCounts() {
        auto& level = rules();
        EXPECT_EQ(level.board, match().board.tokensInPlay());
        EXPECT_EQ(level.totalCoins_left, int(level.board.count()) + level.queenObjectRef);
        EXPECT_EQ(level.totalCoins_left, int(level.remainingTokens().count()));
        EXPECT_EQ(hud().totalCoins, level.totalCoins_left);
        EXPECT_EQ(hud().totalLife, level.total_Shots_left);
        EXPECT_EQ(match().isGameOver, level.board.none() || level.total_Shots_left == 0);
        EXPECT_FALSE(hud().Check_GloveAnim_Complete());
        if (hud().starsEarned > 0) return;
        EXPECT_NEAR(hud().progressValue, 0.35 * (1 - double(level.totalCoins_left) / level.total_coins_inLvl),
                    1e-9);
    }
};
