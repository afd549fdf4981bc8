pragma Singleton
import QtQuick

// The player's coin and gem counters in the `ProfileBar`. Earned coins and gems fly to these counters.
QtObject {
    property Item coins: null
    property Item gems: null
    // The `ProfileBar`. Flying coins are its children, so that they are drawn in front of the pages.
    property Item flightLayer: null
}
