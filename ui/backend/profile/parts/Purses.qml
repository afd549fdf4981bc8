pragma Singleton
import QtQuick

// The player's coin and gem counters in the `ProfileBar`. Other pages use them as the target when earned
// coins and gems fly to the balance.
QtObject {
    property Item coins: null
    property Item gems: null
    // The parent of flying coins. It is drawn above everything that they pass.
    property Item sky: null
}
