#pragma once

#include "platform/App.h"

/// Switches for developers: extra log output and controls. They are reset when the app is closed.
struct DeveloperSwitches {
    bool printFirebaseAnalytics = false, printBigQueryLogging = false;
    /// If true, the next sale that a developer loads with `TestCatalogues` is written to the log.
    bool printOnetimeSale = false, printLimitedSale = false;
    /// Shows controls for moving tokens by hand, in matches between friends on this device.
    bool showBoardAids = false;
};

inline DeveloperSwitches& developerSwitches() { return app().singleton<DeveloperSwitches>(); }
