pragma Singleton
import QtQuick
import "qrc:/ui"

// Ignores a quick second tap if another button has appeared under the finger. The player didn't mean that
// button, and it may cost something.
QtObject {
    id: taps

    property var lastButton: null // the C++ `Button` of the last tap, or its `Touch`
    property string lastLabel
    property point lastPosition // position of the last tap in the window
    readonly property Timer quickTapTimer: Timer { interval: 600 } // while it runs, a tap counts as quick
    // Quick taps on a new button are ignored for at most 2 seconds. If the button charges a fee, they are
    // always ignored.
    readonly property Timer protectionTimer: Timer { interval: 2000 }

    // Returns whether the player meant the button of `touch`, and remembers the tap. `x` and `y` are the
    // tap's position in `touch`.
    function acceptTap(touch, x, y) {
        const button = touch.control || touch
        const isNewButton = button !== lastButton || touch.label !== lastLabel
        // The next key of a number pad, for example, is farther away.
        const last = touch.mapFromItem(null, lastPosition)
        const isSamePosition = Math.hypot(x - last.x, y - last.y) < Theme.touchSize / 2
        const isProtected = quickTapTimer.running && (protectionTimer.running || touch.chargesFee)
        quickTapTimer.restart()
        if (isProtected && isSamePosition && isNewButton) return false
        protectionTimer.restart()
        lastButton = button
        lastLabel = touch.label
        lastPosition = touch.mapToItem(null, x, y)
        return true
    }
}
