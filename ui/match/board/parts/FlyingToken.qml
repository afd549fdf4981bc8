import QtQuick
import "qrc:/ui/controls"

// A small copy of a pocketed token that flies to a player's tray.
//   `node`: a C++ `FlyingToken`.
//   `from`, `to`: the start and the end of the flight.
TokenFace {
    id: token

    required property var node
    property point from
    property point to
    property real progress: 0

    kind: node.look
    diameter: 56
    x: from.x + (to.x - from.x) * progress
    // The token flies in an arc, so that several tokens don't hide each other.
    y: from.y + (to.y - from.y) * progress - Math.sin(progress * Math.PI) * 90
    scale: 0.6 + 0.8 * Math.sin(progress * Math.PI)
    visible: progress > 0

    SequentialAnimation {
        running: true
        PauseAnimation { duration: token.node.delay * 1000 }
        NumberAnimation {
            target: token
            property: "progress"
            from: 0.001
            to: 1
            duration: token.node.seconds * 1000
            easing.type: Easing.InOutCubic
        }
    }
}
