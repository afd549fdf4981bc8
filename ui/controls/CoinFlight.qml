import QtQuick
import "qrc:/ui"

// Animation of coins that burst out of an item and fly in a curve to a counter. The counter swells each time
// a coin arrives.
//   `from`, `to`: the item and the counter.
//   `startPoint`: the point in `from` where the coins start.
//   `picture`: the image of a coin.
Item {
    id: flight

    property Item from
    property Item to
    property point startPoint: from ? Qt.point(from.height / 2, from.height / 2) : Qt.point(0, 0)
    property string picture: "icons/coin.png"
    property bool running: false
    readonly property int count: 10

    // Plays the animation once, from the middle of `origin` to `counter`. `name` is the image of a coin.
    function fly(origin, name, counter) {
        swell.complete()
        running = false
        from = origin
        startPoint = Qt.point(origin.width / 2, origin.height / 2)
        picture = name
        to = counter
        running = !!counter
        endAnimation.restart()
    }

    anchors.fill: parent
    Component.onDestruction: swell.complete()

    // The counter swells when a coin arrives. The animation isn't inside the coin, because the coin could
    // disappear before the animation ends.
    SequentialAnimation {
        id: swell
        NumberAnimation { target: flight.to; property: "scale"; to: 1.12; duration: 30 }
        NumberAnimation { target: flight.to; property: "scale"; to: 1; duration: 60 }
    }
    SequentialAnimation { // ends the flight after the last coin has arrived
        id: endAnimation
        PauseAnimation { duration: 1500 }
        PropertyAction { target: flight; property: "running"; value: false }
    }
    Repeater {
        model: flight.running ? flight.count : 0

        Picture {
            id: coin
            required property int index
            readonly property real angle: index * 2.4
            // A coin starts at `start`, pauses in the air at `pausePoint`, and then flies to `goal`.
            readonly property point start: flight.mapFromItem(flight.from, flight.startPoint.x, flight.startPoint.y)
            readonly property point goal: flight.mapFromItem(flight.to, flight.to.height / 2, flight.to.height / 2)
            readonly property point pausePoint: Qt.point(start.x + Math.cos(angle) * (90 + index * 9), start.y + Math.sin(angle) * (70 + index * 6))
            property real burstProgress: 0
            property real flightProgress: 0
            // Sideways offset that bends the path into a curve. Each coin gets a wider curve than the one
            // before.
            readonly property real curveOffset: Math.sin(flightProgress * Math.PI) * (40 + index * 12) * (goal.x < start.x ? 1 : -1)

            x: start.x + (pausePoint.x - start.x) * burstProgress + (goal.x - pausePoint.x) * flightProgress + curveOffset - width / 2
            y: start.y + (pausePoint.y - start.y) * burstProgress + (goal.y - pausePoint.y) * flightProgress - height / 2
            width: 84
            height: width
            scale: burstProgress * (1 - 0.25 * flightProgress)
            name: flight.picture
            visible: burstProgress > 0 && flightProgress < 1

            SequentialAnimation {
                running: true
                NumberAnimation { target: coin; property: "burstProgress"; from: 0; to: 1; duration: 200; easing.type: Easing.OutCubic }
                PauseAnimation { duration: coin.index * 70 }
                NumberAnimation { target: coin; property: "flightProgress"; from: 0; to: 1; duration: 450; easing.type: Easing.InCubic }
                onFinished: swell.restart()
            }
        }
    }
}
