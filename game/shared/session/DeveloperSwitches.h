#pragma once

#include "platform/App.h"

/// Switches for developers: extra log output and controls. They last until the game ends.
struct DeveloperSwitches {
    bool printFirebaseAnalytics = false, printBigQueryLogging = false;
    /// True after `TestCatalogues` has requested a catalogue. The code that receives the catalogue sets it to
    /// false.
    bool printOnetimeSale = false, printLimitedSale = false;
    /// Shows controls for moving tokens by hand, in matches between friends on this device.
    bool showBoardAids = false;
};

/// Returns the developer switches of the running game.
inline DeveloperSwitches& developerSwitches() { return app().the<DeveloperSwitches>(); }
