#pragma once

#include "platform/App.h"

/// What a developer wants to read in the log and to see, until the game ends.
struct DeveloperSwitches {
    bool printFirebaseAnalytics = false, printBigQueryLogging = false;
    /// A catalogue has been asked for by `TestCatalogues`; who takes its answer clears the switch.
    bool printOnetimeSale = false, printLimitedSale = false;
    /// What moves tokens by hand, over matches of friends at this device.
    bool showBoardAids = false;
    /// Older screens, to which no other way leads: the set-up and the result of offline matches, the bets,
    /// the shop over another screen, the ways into private rooms, the talk of a match, and what a search says
    /// that has found nobody.
    bool showOlderScreens = false;
};

/// Those of the running game.
inline DeveloperSwitches& developerSwitches() { return app().the<DeveloperSwitches>(); }
