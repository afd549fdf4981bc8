#pragma once

#include "platform/App.h"

/// Destroys the implementation of the interface `Role`.
template <class Role> void removeService() {
    if (auto* real = dynamic_cast<Object*>(find<Role>())) real->destroy();
}

/// Makes a test's object provide the interface `Role`, and destroys the game's own implementation.
template <class Role, class Fake> void replaceService(Fake& fake) {
    removeService<Role>();
    fake.template provide<Role>(fake);
}
