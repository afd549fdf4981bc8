#pragma once

#include "FakeAnalytics.h"
#include "Game.h"
#include "OpenScreen.h"
#include "drive/Driver.h"
#include "levels/catalogue/LevelManager.h"
#include "levels/play/GameUI_Level.h"
#include "levels/result/GameOverChallenge.h"
#include "match/Hand.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/services/Backend.h"
#include "shared/session/Tutorials.h"
#include "shell/SceneManager.h"

#include <gmock/gmock.h>

/// Fixture that plays levels made by the test. The test also decides the shots: it sends tokens to chosen
/// positions.
struct PlayedLevel {
    using Lines = std::vector<std::string>;
    using PlacedTokens = std::vector<std::pair<const char*, Vec2>>;

    /// Start positions of tokens. A token that is pocketed from `NearBooster` touches the booster on its way.
    static constexpr Vec2 NearBooster{1.7f, 1.6f}, Left{-1.6f, 1.6f}, Middle{0, 0.5f};
    static inline const PlacedTokens OneToken{{"Black", Left}},
        TwoTokens{{"Black", Left}, {"White", NearBooster}};
    /// The numbers of a level's first two black tokens, its first white token, and its queen.
    static constexpr int Black = 0, Black2 = 1, White = 9, Queen = Tokens::Queen;

    enum Player { Experienced, New };

    struct Setup {
        int position = 1; ///< in the campaign, counted from 0. Levels below 3 have no boosters
        int shots = 3;
        PlacedTokens tokens = OneToken;
    };

    Lines log;
    App game;
    App::Enter in{game};
    Driver driver{game};
    Lines& events = (installGame(game), game.make<FakeAnalytics>().events);

    /// An experienced player has finished the tutorials.
    explicit PlayedLevel(Player player = Experienced)
        : game({.assets = "assets", .seed = 1, .log = [this](auto line) { log.emplace_back(line); }}) {
        tutorials().SetTutorial(false);
        tutorials().SetTutorial2(player == New);
        Prefs::AdsStatus = "{}"; // no adverts, because the tests don't close them
        levelManager().loadLevels();
    }
    ~PlayedLevel() { EXPECT_EQ(game.failures(), 0) << testing::PrintToString(log); }

    void addScene(const char* name) {
        if (!game.scenes().has(name)) game.scenes().add(name, [](Object&) {});
    }

    static LevelObjectClass layout(int shots, const PlacedTokens& tokens) {
        LevelObjectClass level{.numberOfShots = shots + 1}; // the start of a level counts as a shot
        for (auto [colour, spot] : tokens)
            level.coinsList.push_back({colour, spot.x, 0, spot.z - LevelCoinClass::TokenShift});
        return level;
    }
    void startLevel(const Setup& level) { start(layout(level.shots, level.tokens), level.position); }
    void start(const LevelObjectClass& level, int position) {
        levelManager().LevelList.assign(32, level);
        ASSERT_TRUE(
            sceneManager().startMatch({.GameType = GameTypeEnum::CHALLENGE, .SelectedLevel = position}));
        wait(1);
    }

    void wait(double seconds) { driver.step(seconds); }
    void frame() { wait(1 / 60.); }
    bool press(const std::string& name) { return driver.run("press " + name)["ok"] == true; }
    const std::string& scene() { return game.scenes().active(); }
    GameUI_Level& hud() { return *findScreen<GameUI_Level>(); }
    GameManager& match() { return hud().gameManager; }
    LevelRules& rules() { return *match().levelRules; }
    CoinController& token(int number) { return match().board.coins[size_t(number)]; }

    // --- What the player sees

    int shotsLeft() { return hud().totalLife; }
    int tokensLeft() { return hud().totalCoins; }
    /// The number of shots that the last miss or foul has cost.
    int shotsLost() { return hud().breaking; }

    // --- Shots. A shot starts without hitting a token, so that the test decides what happens to each token.

    void startShot() {
        ASSERT_TRUE(Hand(match(), [this] { frame(); }).shoot({.yaw = 180, .pull = 0.3f}));
        ASSERT_FALSE(match().dragger(0)->isStrikerRested());
    }
    /// Rolls the token to about this position.
    void roll(int number, Vec2 to) {
        Vec2 way = to - token(number).position();
        token(number).body().setVelocity(way.unit() * std::sqrt(2.6f * way.length()));
    }
    /// Sends the token into the far left or the far right pocket, whichever is nearer.
    void pocket(int number) {
        Vec2 from = token(number).position();
        token(number).body().setVelocity((BoardSheet::PocketPositions[from.x > 0] - from).unit() * 5);
    }
    /// Pocketing the striker is a foul.
    void pocketStriker() {
        auto& striker = match().dragger(0)->striker;
        striker.place({-2.1f, -2.1f});
        striker.body().stop();
        striker.body().setVelocity({-3, -3});
    }
    /// Runs frames until the next turn begins or the level is over.
    void finishShot() {
        bool turned = false;
        auto& listener = game.make<Object>();
        match().onTurnStart.connect(&listener, [&](int) { turned = true; });
        for (int frames = 0; !turned && !match().isGameOver && frames < 60 * 20; ++frames) frame();
        listener.destroy();
        ASSERT_TRUE(turned || match().isGameOver) << "the level hangs";
    }
    /// Plays a whole shot that pockets these tokens.
    void shootAndPocket(std::initializer_list<int> tokens) {
        startShot();
        for (int number : tokens) pocket(number);
        finishShot();
    }
    void missShot() { shootAndPocket({}); }

    /// Continues a lost level, as if the player had watched the video that gives extra shots.
    void continueWithExtraShots() {
        auto* result = findScreen<GameOverChallenge>();
        ASSERT_TRUE(result);
        result->destroy();
        result->onContinued();
        frame();
    }

    /// Checks that the rules, the board and the HUD have the same numbers of tokens and shots. Only valid
    /// between two shots.
    void expectConsistentCounts() {
        auto& level = rules();
        EXPECT_EQ(level.board, match().board.tokensInPlay());
        EXPECT_EQ(level.totalCoins_left, int(level.board.count()) + level.queenObjectRef);
        EXPECT_EQ(level.totalCoins_left, int(level.remainingTokens().count()));
        EXPECT_EQ(tokensLeft(), level.totalCoins_left);
        EXPECT_EQ(shotsLeft(), level.total_Shots_left);
        EXPECT_EQ(match().isGameOver, level.board.none() || level.total_Shots_left == 0);
        EXPECT_FALSE(hud().Check_GloveAnim_Complete());
        if (hud().starsEarned > 0) return;
        constexpr double FirstStar = 0.35; // the progress bar is filled up to here when no token is left
        double pocketed = 1 - double(level.totalCoins_left) / level.total_coins_inLvl;
        EXPECT_NEAR(hud().progressValue, FirstStar * pocketed, 1e-9);
    }
};
