#pragma once

#include "platform/App.h"

/// What a developer wants to read in the log, until the game ends.
struct DeveloperSwitches {
    bool printFirebaseAnalytics = false, printBigQueryLogging = false;
    /// A catalogue has been asked for by `TestCatalogues`; who takes its answer clears the switch.
    bool printOnetimeSale = false, printLimitedSale = false;
};

/// Those of the running game.
inline DeveloperSwitches& developerSwitches() { return app().the<DeveloperSwitches>(); }
