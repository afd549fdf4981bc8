#pragma once

#include "Game.h"
#include "match/MatchScene.h"
#include "match/StrikerDragger.h"
#include "platform/Scenes.h"
#include "shared/UserPrefs.h"

/// A match with a finger that aims anywhere. One frame is one step of the board.
struct Aimer {
    App game;
    App::Enter in{game};
    MatchScene* scene = nullptr;

    explicit Aimer(GameTypeEnum type, uint64_t seed = 1)
        : game({.assets = SOURCE_DIR "/assets", .seed = seed}) {
        installGame(game);
        userPrefs().GameType = type;
    }
    void open() {
        startGame(game, "Game_Local");
        step();
        scene = dynamic_cast<MatchScene*>(game.scenes().root()->children()[0]);
        step();
    }
    Board& board() { return scene->board; }
    GameManager& match() { return scene->match; }
    StrikerDragger& shooter() { return *match().dragger(match().currentPlayerTurn); }
    void step(double seconds = App::PhysicsStep) {
        for (double t = 0; t < seconds - 1e-9; t += App::PhysicsStep) game.tick(App::PhysicsStep, 0);
    }

    /// Takes the striker from a free place on the base line, pulls and holds still.
    void aim(double yaw, double pull) {
        while (!shooter().isMouseDown()) {
            auto& slider = shooter().strikerBaseMover.baseMoverSlider;
            if (slider.grab()) {
                slider.slide(game.random().between(slider.min, slider.max));
                slider.letGo();
            }
            step(0.4);
            touch(Surface::Press, finger = shooter().striker.position());
        }
        finger -= facing(BoardSheet::seatYaw(shooter().playerIndex) + float(yaw)) * float(pull);
        for (int i = 0; i < 6; ++i) touch(Surface::Move, finger);
    }
    void aimAnywhere() { aim(game.random().between(-70, 70), game.random().between(0.3, 1.5)); }
    /// Lets go; the shot begins with the next step.
    void shoot() { board().field.touch(Surface::Release, finger.x, finger.z); }
    void waitForNextTurn() {
        do step();
        while (!match().isGameOver && !shooter().isStrikerRested());
    }

private:
    void touch(Surface::Phase phase, Vec2 at) {
        board().field.touch(phase, at.x, at.z);
        step();
    }
    Vec2 finger;
};
