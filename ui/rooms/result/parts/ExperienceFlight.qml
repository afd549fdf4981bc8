import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Animates the experience that the player gets for a match. The text rises from the prize, stops so that it
// can be read, and flies into the badge with the player's level.
//   `control`: a C++ `Text` with the experience.
//   `from`, `to`: the items at which the flight starts and ends.
//   `running`: true to play the animation.
Item {
    id: flight

    property var control
    property Item from
    property Item to
    property bool running: false

    anchors.fill: parent

    Repeater {
        model: flight.running ? 1 : 0

        Lettering {
            id: words

            // Position of the text: 0 at the prize, 1 above it, 2 in the badge.
            property real progress: 0
            readonly property real riseProgress: Math.min(1, progress)
            readonly property real flightProgress: Math.max(0, progress - 1)
            readonly property point start: flight.mapFromItem(flight.from, flight.from.width / 2, flight.from.height / 2)
            readonly property point goal: flight.mapFromItem(flight.to, flight.to.width / 2, flight.to.height / 2)

            x: start.x + (goal.x - start.x) * flightProgress - width / 2
            y: start.y - 300 * riseProgress + (goal.y - start.y + 300) * flightProgress - height / 2
            text: flight.control.text
            size: 130
            scale: (0.4 + 0.6 * riseProgress) * (1 - 0.85 * flightProgress)

            SequentialAnimation {
                running: true
                NumberAnimation { target: words; property: "progress"; from: 0; to: 1; duration: 300; easing.type: Easing.OutCubic }
                PauseAnimation { duration: 500 }
                NumberAnimation { target: words; property: "progress"; to: 2; duration: 400; easing.type: Easing.InCubic }
            }
        }
    }
}
