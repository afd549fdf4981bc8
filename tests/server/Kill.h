#pragma once

#include "server/World.h"

/// Ends a game without saving, as a phone does, and starts it again. Don't call this while a `Game::In` of
/// this game exists.
inline void killGame(World& world, World::Game& game) {
    auto saved = game.folder + "-saved";
    // Moves the folder away, so that the game can't save anything more while it ends.
    std::filesystem::rename(game.folder, saved);
    game.app.reset();
    std::filesystem::remove_all(game.folder);
    std::filesystem::rename(saved, game.folder);
    world.restart(game);
}
