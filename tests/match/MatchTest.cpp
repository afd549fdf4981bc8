#include "Game.h"
#include "match/Hand.h"
#include "platform/Scenes.h"
#include "shared/UserPrefs.h"

#include <gmock/gmock.h>

namespace {

/// Two people at one device, from the first turn on.
struct Duel {
    App game;
    App::Enter in{game};
    double fps;
    MatchScene* scene = nullptr;

    explicit Duel(GameModeEnum mode, double fps = 60, uint64_t seed = 1,
                  GameTypeEnum type = GameTypeEnum::LOCAL)
        : game({.assets = SOURCE_DIR "/assets", .seed = seed}), fps(fps) {
        installGame(game);
        userPrefs().GameType = type;
        userPrefs().GameMode = mode;
        startGame(game, "Game_Local");
        step();
        scene = dynamic_cast<MatchScene*>(game.scenes().root()->children()[0]);
        step();
    }
    GameManager& match() { return scene->match; }
    Board& board() { return scene->board; }

    /// Both play on, until the match is over or `shots` were made.
    void play(int shots = 400) {
        Hand hand(match(), [this] { step(); });
        while (!match().isGameOver && shots > 0) {
            shots -= hand.play(hand.choose());
            while (!match().isGameOver && !match().dragger(match().currentPlayerTurn)->isStrikerRested())
                step();
        }
    }
    void step(double seconds = 0) {
        for (int frames = std::max(1, int(std::lround(seconds * fps))); frames > 0; --frames)
            game.tick(1 / fps, 0);
    }
};

TEST(MatchTest, TwoPeoplePlayToTheEnd) {
    for (auto mode : {GameModeEnum::BW, GameModeEnum::FREESTYLE, GameModeEnum::DISCPOOL})
        for (double fps : {20., 60., 120.}) {
            SCOPED_TRACE(std::string(nameOf(mode)) + " at " + std::to_string(fps));
            Duel duel(mode, fps);
            duel.play();
            EXPECT_TRUE(duel.match().isGameOver);
            EXPECT_EQ(duel.game.failures(), 0);
        }
}

} // namespace
