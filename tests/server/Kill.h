#pragma once

#include "server/World.h"

/// Ends a game as a phone ends it, and installs it anew: what isn't on the disk is lost. No `Game::In` of it
/// may live.
inline void killGame(World& world, World::Game& game) {
    auto saved = game.folder + "-saved";
    // In one step, since the game may be writing. What it writes from here on is lost.
    std::filesystem::rename(game.folder, saved);
    game.app.reset();
    std::filesystem::remove_all(game.folder);
    std::filesystem::rename(saved, game.folder);
    world.restart(game);
}
