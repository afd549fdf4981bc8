import QtQuick
import "qrc:/ui"

// What every wheel has: a rim with bulbs, a hub, and a pointer that the pegs push. Children turn in it.
//   look: of its pictures in assets/art/wheel    segments, angle: of what turns    turns: it does
//   won: it has stopped on something, which stays in the light    squeeze: while it turns over
//   hubSize: how much of it the hub takes    core: what lies on that
Item {
    id: frame

    default property alias content: face.data
    property alias core: hub.data
    property string look
    property int segments: 16
    property real angle: 0
    property bool turns: false
    property bool won: false
    property real squeeze: 1
    property real hubSize: 0.25
    readonly property int bulbs: 24
    // Which bulb leads the chase.
    property real head: 0

    height: width
    LayoutMirroring.enabled: false // it turns the same way for everybody
    LayoutMirroring.childrenInherit: true

    NumberAnimation on head {
        from: frame.bulbs
        to: 0
        duration: frame.turns ? 90 * frame.bulbs : 400 * frame.bulbs
        loops: Animation.Infinite
        running: frame.visible
    }
    Item {
        id: disc
        anchors.fill: parent
        transform: Scale { origin.x: disc.width / 2; xScale: frame.squeeze }

        Item {
            id: face
            anchors.centerIn: parent
            width: parent.width * 0.87
            height: width
            rotation: frame.angle
        }
        Picture { // what has been won lies under the pointer
            anchors.centerIn: parent
            width: face.width
            height: width
            name: frame.segments === 20 ? "wheel/win-hot.png" : "wheel/win.png"
            visible: frame.won
        }
        Picture {
            anchors.centerIn: parent
            width: parent.width
            height: width
            name: "wheel/rim-" + frame.look + ".png"
        }
        Repeater {
            model: frame.bulbs
            Item {
                id: bulb
                required property int index
                readonly property real turn: (index + 0.5) / frame.bulbs * 2 * Math.PI
                readonly property int behind: (index - Math.ceil(frame.head) + frame.bulbs) % frame.bulbs
                // A chase while it turns, all at once for a win, and every other one in between.
                readonly property bool lit: frame.won ? Math.ceil(frame.head * 2) % 2 === 0
                    : frame.turns ? behind % 12 < 5 : (index + Math.ceil(frame.head)) % 2 === 0

                x: disc.width * (0.5 + 0.4545 * Math.sin(turn)) - width / 2
                y: disc.width * (0.4962 - 0.4545 * Math.cos(turn)) - height / 2
                width: disc.width * 0.085
                height: width

                Picture { anchors.fill: parent; name: "wheel/bulb-off.png"; visible: !bulb.lit }
                Picture {
                    anchors.fill: parent
                    name: "wheel/bulb-on.png"
                    visible: bulb.lit
                    scale: frame.turns ? 1.15 - bulb.behind % 12 * 0.1 : 1
                }
            }
        }
        Picture {
            id: hub
            anchors.centerIn: parent
            width: parent.width * frame.hubSize
            height: width
            name: "wheel/hub-" + frame.look + ".png"
        }
    }
    Picture {
        // How far the next peg has come, from one to the next.
        readonly property real peg: ((frame.angle * frame.segments / 360 + 0.5) % 1 + 1) % 1

        anchors.horizontalCenter: parent.horizontalCenter
        y: -height * 0.12
        width: parent.width * 0.115
        height: width * 170 / 120
        name: "wheel/pointer.png"
        transformOrigin: Item.Top
        // A peg pushes it aside and lets it go.
        rotation: -16 * (peg > 0.82 ? (peg - 0.82) / 0.4 : peg < 0.22 ? (peg + 0.18) / 0.4 : 0)
    }
}
