#pragma once

#include "platform/App.h"
#include "platform/Screen.h"

#include <stdexcept>
#include <string>

/// Returns the open screen of type `S`. Null if there is none.
template <class S> S* findScreen(App& game = app()) {
    for (auto* screen : game.screens())
        if (auto* found = dynamic_cast<S*>(screen); found && !found->isDestroyed()) return found;
    return nullptr;
}

/// Returns the open screen of type `S`. Throws if there is none.
template <class S> S& openScreen(App& game = app()) {
    if (auto* found = findScreen<S>(game)) return *found;
    std::string others;
    for (auto* screen : game.screens()) others += std::string(" ") + screen->name();
    throw std::runtime_error(std::string(typeid(S).name()) + " is not open, only:" + others);
}
