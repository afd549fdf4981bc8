import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Draws a striker, centred on its position.
//   `node`: a C++ `Striker`.
//   `unit`: the size of a board unit in pixels.
//   `boardRotation`: the rotation of the board, in degrees.
//   `blockedText`: a C++ `Text` that is shown if the striker can't be shot from its position.
Item {
    id: item

    property var node
    property real unit
    property real boardRotation: 0
    property var blockedText: null
    readonly property point fromMiddle: Qt.point(x - parent.width / 2, y - parent.height / 2)

    visible: node.shown
    opacity: node.opacity

    Picture {
        anchors.centerIn: parent
        width: item.unit * 0.64
        height: width
        opacity: item.node.ready ? 1 : 0
        visible: opacity > 0
        name: item.node.powerAim ? "aim/ready-power.png" : "aim/ready.png"
        Behavior on opacity { NumberAnimation { duration: Theme.mediumDuration } }

        SequentialAnimation on scale {
            running: item.node.ready
            loops: Animation.Infinite
            NumberAnimation { from: 1; to: 1.16; duration: 750; easing.type: Easing.InOutSine }
            NumberAnimation { from: 1.16; to: 1; duration: 750; easing.type: Easing.InOutSine }
        }
    }

    StrikerFace {
        diameter: item.unit * 0.42
        look: item.node.look
        yaw: item.node.yaw - item.boardRotation
        scale: item.node.scale
        shadow: scale === 1
        thick: true
        Behavior on scale { NumberAnimation { duration: Theme.shortDuration } }

        Rectangle { // darkens a striker that has fallen into a pocket
            anchors.centerIn: parent
            width: item.unit * 0.42
            height: width + 2 * parent.halfThickness
            radius: width / 2
            color: "black"
            opacity: 2 * (1 - parent.scale)
        }
    }

    Item { // marks a striker that can't be shot from its position
        opacity: item.node.blocked ? 1 : 0
        visible: opacity > 0
        Behavior on opacity { NumberAnimation { duration: Theme.shortDuration } }

        Picture {
            anchors.centerIn: parent
            width: item.unit * 0.64
            height: width
            name: "aim/ready-blocked.png"
        }
        Rectangle {
            anchors.centerIn: parent
            width: item.unit * 0.42
            height: width
            radius: width / 2
            color: "#70a00000"
        }
        Rectangle {
            anchors.centerIn: parent
            width: item.unit * 0.40
            height: item.unit * 0.055
            radius: height / 2
            rotation: 45
            antialiasing: true
            color: "#ffe9e4"
        }
        Lettering {
            readonly property real maximumOffset: item.unit * 2.6 - width / 2

            // Keeps the text between the left and right rails.
            x: Math.max(-maximumOffset, Math.min(item.fromMiddle.x, maximumOffset)) - item.fromMiddle.x - width / 2
            // Puts the text on the side away from the board's centre, because players aim inwards.
            y: item.unit * (item.fromMiddle.y < 0 ? -0.52 : 0.48) - height / 2
            maximumWidth: item.unit * 3
            text: item.blockedText ? item.blockedText.text : ""
            size: Theme.heading + 4
            textColor: Theme.text
            outlineColor: "#4a0604"
        }
    }
}
