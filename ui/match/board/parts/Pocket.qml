import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Draws the tokens that fall into a pocket, and a flash for each of them. The item is centred on the pocket.
//   `node`: a C++ `PocketCoinAnimator`.
//   `toPixels(x, z)`: converts a position in board units to pixels, measured from the pocket.
//   `showsPoints`: true to print the value in points on each token.
Item {
    id: pocket

    required property var node
    property real unit
    property var toPixels
    property bool showsPoints

    Repeater {
        model: pocket.node.control("falling").rows

        TokenFace {
            id: token

            required property var node
            readonly property point from: pocket.toPixels(node.x, node.z)
            property real progress: 0

            kind: node.look
            worth: pocket.showsPoints ? node.colour : ""
            diameter: pocket.unit * 0.34
            shadow: false
            x: from.x * (1 - progress)
            y: from.y * (1 - progress)
            scale: 1 - 0.3 * progress
            opacity: 1
            SequentialAnimation {
                running: true
                NumberAnimation { target: token; property: "progress"; from: 0; to: 1; duration: 160; easing.type: Easing.OutQuad }
                ParallelAnimation {
                    NumberAnimation { target: token; property: "scale"; to: 0.45; duration: 260; easing.type: Easing.InQuad }
                    NumberAnimation { target: token; property: "opacity"; to: 0; duration: 260; easing.type: Easing.InQuad }
                }
            }
        }
    }
    Item {
        id: glint

        property real progress: 0

        visible: pocket.node.glint
        NumberAnimation on progress {
            running: glint.visible
            from: 0
            to: 1
            duration: 900
            easing.type: Easing.OutCubic
        }
        Rectangle {
            anchors.centerIn: parent
            width: pocket.unit * 0.56
            height: width
            radius: width / 2
            color: "transparent"
            border.color: Theme.gold
            border.width: 9
            scale: 0.95 + glint.progress * 0.8
            opacity: 1 - glint.progress * glint.progress
        }
        Repeater {
            model: 9
            Rectangle {
                required property int index
                readonly property real angle: index * 2.4
                readonly property real distance: pocket.unit * (0.3 + glint.progress * (0.28 + 0.09 * (index % 4)))
                x: Math.cos(angle) * distance - width / 2
                y: Math.sin(angle) * distance - height / 2
                width: 6 + index % 3 * 4
                height: width
                radius: width / 2
                color: index % 2 ? Theme.gold : Theme.text
                opacity: 1 - glint.progress
            }
        }
    }
}
