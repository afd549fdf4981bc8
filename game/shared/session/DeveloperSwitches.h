#pragma once

#include "platform/App.h"

/// Switches for developers: extra log output and controls. They are reset when the app is closed.
struct DeveloperSwitches {
    bool printFirebaseAnalytics = false, printBigQueryLogging = false;
    /// True while the app loads a catalogue that `TestCatalogues` has requested. The catalogue is then
    /// written to the log, and the switch is reset.
    bool printOnetimeSale = false, printLimitedSale = false;
    /// Shows controls for moving tokens by hand, in matches between friends on this device.
    bool showBoardAids = false;
};

/// Returns the app's `DeveloperSwitches`.
inline DeveloperSwitches& developerSwitches() { return app().the<DeveloperSwitches>(); }
