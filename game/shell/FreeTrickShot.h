#pragma once

#include "shell/SceneManager.h"

/// The role of who offers the day's free trick shot to a player who comes into the game.
class FreeTrickShot {
public:
    virtual ~FreeTrickShot() = default;
    /// It waits, and no update is demanded.
    virtual bool IsSuperShotAvailableOnLogin() const = 0;
    /// Leads there by way of the home screen, and ends both tutorials.
    virtual void GoToSuperShotScene() = 0;
};

inline void goHomeOrToTrickShot() {
    if (auto* shot = find<FreeTrickShot>(); shot && shot->IsSuperShotAvailableOnLogin())
        shot->GoToSuperShotScene();
    else
        sceneManager().GoToMainMenu();
}
