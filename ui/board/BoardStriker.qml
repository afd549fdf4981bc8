import QtQuick
import ".."
import "../controls"

// A striker on the board, with all that shows how it may be shot.
//   node: its state    unit: pixels to a board unit    turn: of the board, degrees
//   blockedText: what to say where it can't be shot from
Item {
    id: striker

    property var node
    property real unit
    property real turn: 0
    property var blockedText
    readonly property real size: unit * 0.42

    visible: node.shown
    scale: node.scale
    opacity: node.opacity

    Picture { // power: how far it is pulled back
        anchors.centerIn: parent
        visible: striker.node.aiming
        width: striker.unit * 1.56
        height: width
        scale: striker.node.power / 2.6
        name: "aim/power.png"
    }
    Item {
        visible: striker.node.aiming
        opacity: striker.node.loaded ? 1 : 0.45
        rotation: striker.node.yaw - striker.turn

        Repeater { // the way ahead, until something is in it
            model: 7
            Picture {
                required property int index
                readonly property real ahead: 1.05 + index * 0.1
                visible: ahead <= 1.15 + striker.node.aimLine / 10
                x: -width / 2
                y: -striker.unit * ahead - height / 2
                width: striker.unit * 0.13
                height: width
                name: "aim/dot.png"
                opacity: 1 - index * 0.08
            }
        }
        Picture {
            x: -width / 2
            y: -striker.unit * 0.24 - height
            width: striker.unit * 0.26
            height: striker.unit * 0.70
            name: "aim/arrow-" + striker.node.tint + ".png"
        }
    }
    Picture {
        id: ring
        anchors.centerIn: parent
        visible: striker.node.ready || striker.node.blocked
        width: striker.size / 0.75 * 1.06
        height: width
        name: striker.node.blocked ? "aim/ready-blocked.png" : "aim/ready.png"
        SequentialAnimation on scale {
            running: ring.visible
            loops: Animation.Infinite
            NumberAnimation { from: 1; to: 1.14; duration: 600; easing.type: Easing.InOutSine }
            NumberAnimation { from: 1.14; to: 1; duration: 600; easing.type: Easing.InOutSine }
        }
    }
    StrikerFace {
        look: striker.node.look
        yaw: striker.node.yaw - striker.turn
        diameter: striker.size
    }
    UiText {
        anchors.horizontalCenter: parent.horizontalCenter
        y: -striker.unit * 0.62
        visible: striker.node.blocked
        text: striker.blockedText.text
        size: Theme.small
        strong: true
        color: Theme.red
        style: Text.Outline
        styleColor: Theme.text
    }
}
