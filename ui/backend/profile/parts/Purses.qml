pragma Singleton
import QtQuick

// The counters of the bar that shows the player: what a page beside it brings him flies there.
QtObject {
    property Item coins: null
    property Item gems: null
    // Over everything on the way.
    property Item sky: null
}
