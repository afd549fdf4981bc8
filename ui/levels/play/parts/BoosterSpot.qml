import QtQuick
import "qrc:/ui/controls"
import "qrc:/ui/match/board/parts"

// Draws a booster that waits on the board: a glowing circle under the tokens. The booster's image moves up
// and down in the circle.
//   `node`: a C++ `BoardBooster`.
//   `spotColor`: the colour of the circle.
Item {
    id: spot

    property var node
    property color spotColor
    default property alias content: bobbing.data
    readonly property bool isWaiting: node.shown && node.stage === "Waiting"
    readonly property point position: Places.toPixels(node.x, node.z)

    parent: Places.board ? Places.board.boardLayer : null
    x: position.x
    y: position.y
    visible: scale > 0
    scale: isWaiting ? 1 : 0
    LayoutMirroring.enabled: false
    LayoutMirroring.childrenInherit: true
    Behavior on scale { NumberAnimation { duration: 300; easing.type: spot.scale < 0.5 ? Easing.OutBack : Easing.InCubic } }

    Rectangle {
        id: pool
        anchors.centerIn: parent
        width: (spot.node.radius * 2 + 0.14) * Places.unit
        height: width
        radius: width / 2
        color: Qt.alpha(spot.spotColor, 0.55)
        border.color: "#fff6e4"
        border.width: 4
    }
    Rectangle {
        id: wave

        property real spread: 0

        anchors.fill: pool
        radius: width / 2
        color: "transparent"
        border.color: spot.spotColor
        border.width: 7
        scale: 1 + spread * 0.7
        opacity: 1 - spread
        NumberAnimation on spread {
            running: spot.visible
            loops: Animation.Infinite
            from: 0
            to: 1
            duration: 1300
            easing.type: Easing.OutQuad
        }
    }
    Item {
        id: bobbing

        property real phase: 0

        y: Math.sin(phase) * Places.unit * 0.05
        NumberAnimation on phase {
            running: spot.visible
            loops: Animation.Infinite
            from: 0
            to: 2 * Math.PI
            duration: 1300
        }
    }
}
