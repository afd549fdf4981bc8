import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/match/board/parts"

// The booster for an extra shot: a striker that waits at a pocket. When a token touches the booster, stars
// fly out of it. The striker then flies to the row of strikers that shows the remaining shots.
//   `node`: a C++ `ExtraStricker`.
//   `look`: the appearance of the player's striker.
//   `goal`: a function that returns the point to fly to.
Item {
    id: extra

    property var node
    property string look
    property var goal
    readonly property bool isTouched: node.shown && (node.stage === "Touched" || node.stage === "Flying")
    readonly property point from: Places.toPixels(node.x * (1 - 0.14 * popProgress), node.z * (1 - 0.14 * popProgress))
    readonly property point to: node.stage === "Flying" ? goal() : from
    property real popProgress: isTouched ? 1 : 0
    property real flightProgress: node.stage === "Flying" ? 1 : 0

    Behavior on popProgress { NumberAnimation { duration: 550; easing.type: Easing.OutCubic } }
    Behavior on flightProgress { NumberAnimation { duration: 290; easing.type: Easing.InOutQuad } }

    component OneMore: Lettering {
        text: "\u200e+1"
        textColor: "#7dffb0"
        outlineColor: "#06301c"
    }

    BoosterSpot {
        node: extra.node
        spotColor: Theme.green

        StrikerFace {
            look: extra.look
            diameter: Places.unit * 0.36
        }
        OneMore { // towards the middle of the board, so that the board's frame doesn't cover the text
            x: -width / 2 - Math.sign(extra.node.x) * Places.unit * 0.2
            y: -height / 2 + Math.sign(extra.node.z) * Places.unit * 0.16
            size: Places.unit * 0.27
        }
    }
    Item {
        x: extra.from.x + (extra.to.x - extra.from.x) * extra.flightProgress
        y: extra.from.y + (extra.to.y - extra.from.y) * extra.flightProgress
        visible: extra.isTouched

        Picture {
            anchors.centerIn: parent
            width: Places.unit * 2
            height: width
            name: "ui/glow-gold.png"
            scale: extra.popProgress * (1 - extra.flightProgress * 0.6)
        }
        Repeater {
            model: 8
            Picture {
                required property int index
                readonly property real distance: extra.popProgress * Places.unit * (index % 2 ? 0.62 : 0.85)
                x: Math.cos(index * Math.PI / 4) * distance - width / 2
                y: Math.sin(index * Math.PI / 4) * distance - height / 2
                width: 44
                height: width
                name: "icons/star-gold.png"
                opacity: Math.min(1, 8 * (1 - extra.popProgress))
            }
        }
        StrikerFace {
            look: extra.look
            diameter: Places.unit * 0.62
            yaw: extra.popProgress * 360
            scale: 0.58 + 0.42 * extra.popProgress - 0.25 * extra.flightProgress
        }
        OneMore {
            anchors.horizontalCenter: parent.horizontalCenter
            y: -height / 2 - extra.popProgress * Places.unit * 0.55
            size: Places.unit * 0.42
            opacity: 1 - extra.flightProgress
        }
    }
}
