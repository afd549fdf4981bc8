pragma Singleton
import QtQuick
import "qrc:/ui"

// Ignores a quick second tap if another button has appeared under the finger. The player didn't mean that
// button, and it may cost something.
QtObject {
    id: taps

    property var last: null // the C++ `Button` of the last tap, or its `Touch`
    property string words
    property point at // position of the last tap in the window
    readonly property Timer again: Timer { interval: 600 } // while it runs, a tap counts as quick
    // Quick taps on a new button are ignored for at most 2 seconds. If the button charges a fee, they are
    // always ignored.
    readonly property Timer patience: Timer { interval: 2000 }

    function isMeant(touch, x, y) {
        const what = touch.control || touch, before = touch.mapFromItem(null, at)
        // True if the tap is close to the last tap. The next key of a number pad, for example, is farther
        // away.
        const isThere = Math.hypot(x - before.x, y - before.y) < Theme.touchSize / 2
        const isOther = again.running && (patience.running || touch.chargesFee) && isThere && (what !== last || touch.label !== words)
        again.restart()
        if (isOther) return false
        patience.restart()
        last = what
        words = touch.label
        at = touch.mapToItem(null, x, y)
        return true
    }
}
