pragma Singleton
import QtQuick
import "qrc:/ui"

// What the fingers have just tapped. Who taps twice at one place means what lay there at first: not what has come since, and
// may cost something.
QtObject {
    id: taps

    property var last: null // a Button's state, or a Touch
    property string words
    property point at // in the window
    readonly property Timer again: Timer { interval: 600 }
    // Whoever taps on and on is heard after all.
    readonly property Timer patience: Timer { interval: 2000 }

    function isMeant(touch, x, y) {
        const what = touch.control || touch, before = touch.mapFromItem(null, at)
        const isThere = Math.hypot(x - before.x, y - before.y) < Theme.touch / 2 // another key may lie beside it
        const isOther = again.running && patience.running && isThere && (what !== last || touch.words !== words)
        again.restart()
        if (isOther) return false
        patience.restart()
        last = what
        words = touch.words
        at = touch.mapToItem(null, x, y)
        return true
    }
}
