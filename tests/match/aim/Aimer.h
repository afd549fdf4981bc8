#pragma once

#include "match/PlayedMatch.h"

/// Fixture with a finger that can aim in any direction. One frame is one physics step.
struct Aimer : PlayedMatch {
    explicit Aimer(GameTypeEnum type = GameTypeEnum::LOCAL, uint64_t seed = 1, int onlineSeat = -1)
        : PlayedMatch(GameModeEnum::BW, 1 / App::PhysicsStep, seed, type, onlineSeat) {}

    /// `yaw` is 0 for straight ahead, and `pull` is how far the finger pulls the striker back.
    struct Aim {
        double yaw = 0, pull;
    };
    /// Moves the striker to a free position on the base line, pulls it back and holds it.
    void aim(Aim aim) {
        auto& slider = shooter().strikerBaseMover.baseMoverSlider;
        while (!shooter().isMouseDown()) {
            if (slider.grab()) {
                slider.slide(game.random().between(slider.min, slider.max));
                slider.letGo();
            }
            step(0.4);
            touch(Surface::Press, finger = shooter().striker.position());
        }
        changeAim(aim);
    }
    void changeAim(Aim aim) {
        float direction = BoardSheet::seatYaw(shooter().playerIndex) + float(aim.yaw);
        finger = shooter().striker.position() - directionOf(direction) * float(aim.pull);
        for (int i = 0; i < 6; ++i) touch(Surface::Move, finger);
    }
    /// Releases the striker. The shot begins with the next physics step.
    void shoot() { board().field.touch(Surface::Release, finger.x, finger.z); }

private:
    void touch(Surface::Phase phase, Vec2 at) {
        board().field.touch(phase, at.x, at.z);
        step();
    }
    Vec2 finger;
};
