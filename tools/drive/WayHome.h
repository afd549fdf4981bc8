#pragma once

#include "platform/Object.h"

class Driver;

/// Returns all objects of type `T` below `parent` for which `fits` returns true.
template <class T>
std::vector<T*> findObjects(
    Object& parent, bool (*fits)(T&) = [](T&) { return true; }) {
    std::vector<T*> found;
    for (auto* child : parent.children()) {
        if (auto* wanted = dynamic_cast<T*>(child); wanted && fits(*wanted)) found.push_back(wanted);
        auto inner = findObjects<T>(*child, fits);
        found.insert(found.end(), inner.begin(), inner.end());
    }
    return found;
}

/// Returns whether the home screen of the current app is open, and its buttons can be pressed.
bool isHome();
/// Does one step on the way to the home screen: presses a button that closes the topmost screen, or the back
/// key.
void goTowardsHome(Driver& driver);
