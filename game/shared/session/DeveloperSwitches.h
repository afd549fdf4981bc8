#pragma once

#include "platform/App.h"

/// What a developer wants to read in the log and to see, until the game ends.
struct DeveloperSwitches {
    bool printFirebaseAnalytics = false, printBigQueryLogging = false;
    /// A catalogue has been asked for by `TestCatalogues`; who takes its answer clears the switch.
    bool printOnetimeSale = false, printLimitedSale = false;
    /// What moves tokens by hand, over matches of friends at this device.
    bool showBoardAids = false;
};

/// Those of the running game.
inline DeveloperSwitches& developerSwitches() { return app().the<DeveloperSwitches>(); }
