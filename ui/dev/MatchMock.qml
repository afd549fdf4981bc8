import QtQuick
import ".."
import "../controls"

// How a match should look: a still with every piece in its place, in the middle of an aim.
DesignSpace {
    id: mock

    readonly property var spots: [ // x, z, kind: a few shots into the match
        [0.02, 0.10, "queen"], [-0.42, 0.28, "white"], [0.36, 0.42, "black"], [0.75, -0.25, "white"], [-0.20, -0.36, "black"],
        [0.30, -0.05, "white"], [-0.85, -0.15, "black"], [1.45, 1.30, "white"], [-1.30, 1.75, "black"], [1.95, 0.45, "black"],
        [-2.05, 0.90, "white"], [-1.75, -0.85, "white"], [0.55, 1.85, "black"], [-0.35, 1.10, "white"], [2.20, -1.15, "white"],
        [1.15, -0.90, "black"], [-2.20, -1.90, "black"], [0.0, 0.75, "white"], [1.30, 2.25, "black"]]

    Backdrop {}

    PlayerPlate {
        anchors.left: board.left
        anchors.leftMargin: 4
        anchors.bottom: board.top
        anchors.bottomMargin: 44
        name: "You"
        portrait: "avatars/meera.png"
        flag: "🇮🇳"
        level: 24
        active: true
        time: 0.72
        white: 2
        queen: true
        hearts: 3
    }
    PlayerPlate {
        anchors.right: board.right
        anchors.rightMargin: 4
        anchors.bottom: board.top
        anchors.bottomMargin: 44
        atRight: true
        name: "Maximilian"
        portrait: "avatars/lion.png"
        frame: "silver"
        flag: "🇩🇪"
        level: 19
        black: 3
        hearts: 2
    }
    Picture {
        anchors.horizontalCenter: board.horizontalCenter
        anchors.bottom: board.top
        anchors.bottomMargin: 92
        width: 124
        height: width
        name: "icons/bolt-blue.png"
    }

    BoardFace {
        id: board

        function px(x) { return width / 2 + x * unit }
        function py(z) { return height / 2 - z * unit }

        anchors.horizontalCenter: parent.horizontalCenter
        anchors.verticalCenter: parent.verticalCenter
        anchors.verticalCenterOffset: -20
        width: Math.min(parent.width - 16, parent.height - 780)

        Picture { // the power circle
            x: board.px(0.35) - width / 2
            y: board.py(-1.75) - height / 2
            width: board.unit * 1.5
            height: width
            name: "aim/power.png"
        }
        Repeater { // to the token, and on to the pocket
            model: 13
            Picture {
                required property int index
                readonly property real t: (index + 1.9) / 16
                x: board.px(0.35 + (1.30 - 0.35) * t) - width / 2
                y: board.py(-1.75 + (0.98 + 1.75) * t) - height / 2
                width: board.unit * 0.16
                height: width
                name: "aim/dot.png"
                opacity: 1 - t * 0.35
            }
        }
        Repeater {
            model: mock.spots
            TokenFace {
                required property var modelData
                x: board.px(modelData[0])
                y: board.py(modelData[1])
                diameter: board.unit * 0.34
                kind: modelData[2]
            }
        }
        Picture {
            x: board.px(1.28) - width / 2
            y: board.py(0.95) - height / 2
            width: board.unit * 0.42
            height: width
            name: "aim/ghost.png"
        }
        Repeater {
            model: 6
            Picture {
                required property int index
                x: board.px(1.60 + index * 0.13) - width / 2
                y: board.py(1.48 + index * 0.15) - height / 2
                width: board.unit * 0.13
                height: width
                name: "aim/dot-power.png"
                opacity: 1 - index * 0.13
            }
        }
        Picture {
            x: board.px(0.35) - width / 2
            y: board.py(-1.75) - height / 2
            width: board.unit * 0.42 / 0.75 * 1.06
            height: width
            name: "aim/ready.png"
        }
        Item {
            x: board.px(0.35)
            y: board.py(-1.75)
            rotation: 19
            Picture {
                x: -width / 2
                y: -board.unit * 0.24 - height
                width: board.unit * 0.26
                height: board.unit * 0.70
                name: "aim/arrow-2.png"
            }
        }
        StrikerFace {
            x: board.px(0.35)
            y: board.py(-1.75)
            diameter: board.unit * 0.42
            look: "sapphire"
            yaw: 19
        }
    }

    UiSlider {
        id: slider
        anchors.horizontalCenter: board.horizontalCenter
        anchors.top: board.bottom
        anchors.topMargin: 16
        width: 760
        from: -1.35
        to: 1.35
        value: 0.35
        filled: false
        LayoutMirroring.enabled: false // it stands for a place on the board
    }
    Item {
        anchors.left: board.left
        anchors.right: board.right
        anchors.top: slider.bottom
        anchors.topMargin: 8

        IconButton {
            anchors.left: parent.left
            sign: "exit"
        }
        Row {
            anchors.right: parent.right
            spacing: 20
            IconButton { sign: "emoji" }
            IconButton { sign: "chat"; count: 1 }
            IconButton { sign: "target"; face: "gold"; count: 3 }
        }
    }
    Callout {
        anchors.horizontalCenter: board.horizontalCenter
        y: board.y + board.height * 0.33 - height / 2
        width: board.width - 120
        visible: mock.showCallout
        text: "Queen covered!"
        icon: "icons/crown.png"
    }
    property bool showCallout: true
}
