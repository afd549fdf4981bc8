/*
 * Starts a team match in a running game and lets a test advance it frame by frame. The constructor
 * stores the choice of match in `matchByHand()` before it starts the scene, then looks up the
 * `TeamUpHandler`, through which the other methods reach the match.
 */
#pragma once

#include "match/Hand.h"
#include "match/teamup/TeamUpHandler.h"

#include "Game.h"
#include "drive/MatchByHand.h"
#include "platform/Scenes.h"

/// Fixture with a match of two teams.
struct TeamMatch {
    App game;
    App::Enter in{game};
    TeamUpHandler* teams = nullptr;

    TeamMatch(TeamUpEnum type, GameModeEnum variant, uint64_t seed = 1)
        : game({.assets = "assets", .seed = seed}) {
        installGame(game);
        matchByHand().GameType = GameTypeEnum::TEAM_UP;
        matchByHand().TeamUpType = type;
        matchByHand().GameMode = variant;
        startGame(game, "Game_TeamUp");
        step();
        teams = find<TeamUpHandler>();
        step();
    }
    GameManager& match() { return teams->match; }
    StrikerDragger& striker() { return *match().draggers[0]; }
    bool canSlide() { return striker().strikerBaseMover.baseMoverSlider.interactable; }
    bool canShoot() { return canSlide() && striker().striker.ready; }

    // Rounds to whole frames of 1/60 second but runs at least one, so 0 gives one frame and 0.5
    // gives 30.
    void step(double seconds = 0) {
        for (int frames = std::max(1, int(std::lround(seconds * 60))); frames > 0; --frames)
            game.tick(1 / 60., 0);
    }
    /// Runs frames until `done` returns true. Returns the seconds until then, or 60 after a timeout.
    double secondsUntil(const std::function<bool()>& done) {
        // This is game time, which only `step()` advances here, so the result doesn't depend on
        // the computer's speed.
        double start = game.time();
        while (!done() && game.time() < start + 60) step();
        return game.time() - start;
    }
};
