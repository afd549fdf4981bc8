#pragma once

#include "server/records/Change.h"

/// How somebody is shown in a list: a player by his account, never by what a game says, or an automatic one.
struct Face {
    std::string name, country;
    std::string avatar;    ///< of the profile
    std::string collected; ///< what he wears in its place; empty without
    int level = 0;

    static Face of(Change& change, const std::string& uid);
    /// Before many are shown, so that they are loaded together.
    static void prefetch(Change& change, const std::string& uid);
};
