import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A striker and what shows its aim, centred on its position.
//   node: a Striker's state    unit: design pixels to a board unit    turn: how the board is turned, degrees
//   blockedText: the state of a text for where it can't be shot from
Item {
    id: item

    property var node
    property real unit
    property real turn: 0
    property var blockedText: null

    // From the striker's middle, in board units.
    readonly property real arrowFoot: 0.27
    readonly property real arrowTip: arrowFoot + 0.30 + 0.23 * node.power
    readonly property real lineEnd: 1.2 + node.aimLine / 10

    visible: node.shown
    opacity: node.opacity

    // What grows is scaled: a picture is read once, at its largest.
    Item {
        opacity: item.node.aiming ? 1 : 0
        visible: opacity > 0
        rotation: item.node.yaw - item.turn
        Behavior on opacity { NumberAnimation { duration: Theme.quick } }

        Picture {
            anchors.centerIn: parent
            width: item.unit * 1.66
            height: width
            scale: item.node.power / 2.6
            name: item.node.powerAim ? "aim/power-aim.png" : "aim/power.png"
        }
        Item { // faint as long as letting go is no shot
            visible: !item.node.powerAim // it shows the way itself
            opacity: item.node.loaded ? 1 : 0.35
            Behavior on opacity { NumberAnimation { duration: Theme.quick } }

            Repeater {
                model: Math.ceil((item.lineEnd - 0.8) / 0.13)

                Picture {
                    required property int index
                    readonly property real ahead: item.lineEnd - 0.06 - index * 0.13

                    x: -width / 2
                    y: -ahead * item.unit - height / 2
                    width: item.unit * 0.13
                    height: width
                    visible: ahead > item.arrowTip + 0.05 && item.node.aimLine > 0
                    name: "aim/dot.png"
                }
            }
            Picture {
                x: -width / 2
                y: -item.arrowFoot * item.unit - height
                width: item.unit * 0.34
                height: item.unit * 0.9
                scale: (item.arrowTip - item.arrowFoot) / 0.9
                transformOrigin: Item.Bottom
                name: "aim/arrow-" + item.node.tint + ".png"
            }
        }
    }

    Picture {
        anchors.centerIn: parent
        width: item.unit * 0.64
        height: width
        opacity: item.node.ready ? 1 : 0
        visible: opacity > 0
        name: item.node.powerAim ? "aim/ready-power.png" : "aim/ready.png"
        Behavior on opacity { NumberAnimation { duration: Theme.swift } }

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
        yaw: item.node.yaw - item.turn
        scale: item.node.scale
        shadow: scale === 1
        Behavior on scale { NumberAnimation { duration: Theme.quick } }

        Rectangle { // down in a pocket
            anchors.centerIn: parent
            width: item.unit * 0.42
            height: width
            radius: width / 2
            color: "black"
            opacity: 2 * (1 - parent.scale)
        }
    }

    Item { // can't be shot from here
        opacity: item.node.blocked ? 1 : 0
        visible: opacity > 0
        Behavior on opacity { NumberAnimation { duration: Theme.quick } }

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
        UiText {
            x: -width / 2
            y: item.unit * 0.3
            text: item.blockedText ? item.blockedText.text : ""
            size: Theme.small
            strong: true
            style: Text.Outline
            styleColor: "#8c1410"
        }
    }
}
