#pragma once

#include "platform/App.h"

/// A test's own player takes a role. Whoever played it in the game is sent away first.
template <class Role, class Player> void standIn(Player& player) {
    if (auto* real = dynamic_cast<Object*>(find<Role>())) real->destroy();
    player.template provide<Role>(player);
}
