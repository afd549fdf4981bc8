import QtQuick
import ".."
import "../controls"

// A striker and what shows its aim. Its parent's middle is the middle of the board.
//   striker: a Striker's state    unit: design pixels to a board unit
Item {
    id: item

    property var striker
    property real unit

    // From the striker's middle, in board units.
    readonly property real arrowFoot: 0.27
    readonly property real arrowTip: arrowFoot + 0.30 + 0.23 * striker.power
    readonly property real lineEnd: 1.2 + striker.aimLine / 10

    x: parent.width / 2 + striker.x * unit
    y: parent.height / 2 - striker.z * unit
    visible: striker.shown
    opacity: striker.opacity

    // What grows is scaled: a picture is read once, at its largest.
    Item {
        opacity: item.striker.aiming ? 1 : 0
        visible: opacity > 0
        rotation: item.striker.yaw
        Behavior on opacity { NumberAnimation { duration: Theme.quick } }

        Picture {
            anchors.centerIn: parent
            width: item.unit * 1.66
            height: width
            scale: item.striker.power / 2.6
            name: "aim/power.png"
        }
        Item { // faint as long as letting go is no shot
            opacity: item.striker.loaded ? 1 : 0.35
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
                    visible: ahead > item.arrowTip + 0.05 && item.striker.aimLine > 0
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
                name: "aim/arrow-" + item.striker.tint + ".png"
            }
        }
    }

    Picture {
        anchors.centerIn: parent
        width: item.unit * 0.64
        height: width
        opacity: item.striker.ready ? 1 : 0
        visible: opacity > 0
        name: "aim/ready.png"
        Behavior on opacity { NumberAnimation { duration: Theme.swift } }

        SequentialAnimation on scale {
            running: item.striker.ready
            loops: Animation.Infinite
            NumberAnimation { from: 1; to: 1.16; duration: 750; easing.type: Easing.InOutSine }
            NumberAnimation { from: 1.16; to: 1; duration: 750; easing.type: Easing.InOutSine }
        }
    }

    StrikerFace {
        diameter: item.unit * 0.42
        look: item.striker.look
        yaw: item.striker.yaw
        scale: item.striker.scale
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
        opacity: item.striker.blocked ? 1 : 0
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
    }
}
