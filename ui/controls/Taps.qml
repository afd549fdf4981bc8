pragma Singleton
import QtQuick
import "qrc:/ui"

// Remembers the last tap. If the player quickly taps the same position again, the second tap is meant for the
// first control. If another control has appeared there in the meantime, the second tap is ignored, because
// that control may cost something.
QtObject {
    id: taps

    property var last: null // the C++ `Button` of the last tap, or its `Touch`
    property string words
    property point at // position of the last tap in the window
    readonly property Timer again: Timer { interval: 600 }
    // Runs for two seconds after each accepted tap. During this time, another control at the same position
    // ignores quick taps. A control that charges the fee of a match ignores quick taps even longer, until the
    // player pauses.
    readonly property Timer patience: Timer { interval: 2000 }

    function isMeant(touch, x, y) {
        const what = touch.control || touch, before = touch.mapFromItem(null, at)
        // False if the player has tapped another control nearby, such as the next key of a number pad.
        const isThere = Math.hypot(x - before.x, y - before.y) < Theme.touch / 2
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
