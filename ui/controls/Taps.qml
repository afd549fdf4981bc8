pragma Singleton
import QtQuick
import "qrc:/ui"

// Remembers the last tap. A second quick tap at the same place is meant for the control that was there at first. So it is
// ignored if another control, which may cost something, has appeared there since.
QtObject {
    id: taps

    property var last: null // a Button's state, or a Touch
    property string words
    property point at // in the window
    readonly property Timer again: Timer { interval: 600 }
    // If the player taps on for so long, the new control gets the taps after all, unless it takes a match's fee.
    readonly property Timer patience: Timer { interval: 2000 }

    function isMeant(touch, x, y) {
        const what = touch.control || touch, before = touch.mapFromItem(null, at)
        const isThere = Math.hypot(x - before.x, y - before.y) < Theme.touch / 2 // another key may lie beside it
        const isOther = again.running && (patience.running || touch.costs) && isThere && (what !== last || touch.words !== words)
        again.restart()
        if (isOther) return false
        patience.restart()
        last = what
        words = touch.words
        at = touch.mapToItem(null, x, y)
        return true
    }
}
