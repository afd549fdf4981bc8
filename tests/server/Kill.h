#pragma once

#include "server/World.h"

/// Kills a game as a phone does, and starts it again. Everything that isn't on the disk is lost. The test
/// must not have a `Game::In` of this game.
inline void killGame(World& world, World::Game& game) {
    auto saved = game.folder + "-saved";
    // The folder is moved in one step, because the game may be writing. Anything that the game writes from
    // here on is lost.
    std::filesystem::rename(game.folder, saved);
    game.app.reset();
    std::filesystem::remove_all(game.folder);
    std::filesystem::rename(saved, game.folder);
    world.restart(game);
}
