#pragma once

#include "platform/App.h"

/// Nobody plays a role any more.
template <class Role> void sendAway() {
    if (auto* real = dynamic_cast<Object*>(find<Role>())) real->destroy();
}

/// A test's own player takes a role. Whoever played it in the game is sent away first.
template <class Role, class Player> void standIn(Player& player) {
    sendAway<Role>();
    player.template provide<Role>(player);
}
