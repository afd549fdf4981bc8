#pragma once

#include "Game.h"
#include "drive/MatchByHand.h"
#include "match/Hand.h"
#include "matchui/hud/GameUI_Local.h"
#include "platform/Scenes.h"
#include "shared/session/LocalStorage.h"

/// Fixture with a match whose scene has just opened. Only two frames have run.
struct PlayedMatch {
    App game;
    App::Enter in{game};
    double fps;
    MatchScene* scene = nullptr;

    explicit PlayedMatch(GameModeEnum mode = GameModeEnum::BW, double fps = 60, uint64_t seed = 1,
                         GameTypeEnum type = GameTypeEnum::LOCAL, int onlineSeat = -1)
        : game({.assets = "assets", .seed = seed}), fps(fps) {
        installGame(game);
        matchByHand().GameType = type;
        matchByHand().GameMode = mode;
        localStorage().online_me_playerIndex = onlineSeat;
        // A scene for the kinds of match that the scene "Game_Local" rejects.
        game.scenes().add("AnyMatch",
                          [](Object& root) { root.make<GameUI_Local>(root.make<MatchScene>().match); });
        startGame(game, game.scenes().refusal("Game_Local").empty() ? "Game_Local" : "AnyMatch");
        step();
        useOpenMatch();
        step();
    }
    /// Continues with the match that is open now. Call this after the scene has changed.
    void useOpenMatch() { scene = dynamic_cast<MatchScene*>(game.scenes().root()->children()[0]); }
    GameManager& match() { return scene->match; }
    Board& board() { return scene->board; }
    StrikerDragger& shooter() { return *match().dragger(match().currentPlayerTurn()); }

    void step(double seconds = 0) {
        for (int frames = std::max(1, int(std::lround(seconds * fps))); frames > 0; --frames)
            game.tick(1 / fps, 0);
    }
    /// Runs frames until the shot is over. Returns false if the shot never ends.
    bool waitForEndOfShot() {
        for (int frames = int(20 * fps); !match().isGameOver && !shooter().isStrikerRested(); --frames) {
            if (!frames) return false;
            step();
        }
        return true;
    }
};
