import QtQuick
import "qrc:/ui"

// The common parts of all prize wheels: a rim with light bulbs, a hub, and a pointer that the pegs push
// aside. Children rotate with the wheel.
//   `look`: the name of the images in assets/art/wheel.
//   `segments`: the number of segments.
//   `angle`: the current rotation.
//   `isSpinning`: true while the wheel spins.
//   `isWon`: the wheel has stopped at a prize, which is highlighted.
//   `horizontalScale`: the horizontal scale while the wheel flips over.
//   `hubSize`: the size of the hub, as a fraction of the wheel.
//   `hubContent`: the content of the hub.
Item {
    id: frame

    default property alias content: face.data
    property alias hubContent: hub.data
    property string look
    property int segments: 16
    property real angle: 0
    property bool isSpinning: false
    property bool isWon: false
    property real horizontalScale: 1
    property real hubSize: 0.25
    readonly property int bulbs: 24
    // Index of the bulb where the rotating pattern of lights begins.
    property real patternStart: 0

    height: width
    // The wheel is never mirrored, so that it turns in the same direction in all languages.
    LayoutMirroring.enabled: false
    LayoutMirroring.childrenInherit: true

    NumberAnimation on patternStart {
        from: frame.bulbs
        to: 0
        duration: frame.isSpinning ? 90 * frame.bulbs : 400 * frame.bulbs
        loops: Animation.Infinite
        running: frame.visible
    }
    Item {
        id: disc
        anchors.fill: parent
        transform: Scale { origin.x: disc.width / 2; xScale: frame.horizontalScale }

        Item {
            id: face
            anchors.centerIn: parent
            width: parent.width * 0.87
            height: width
            rotation: frame.angle
        }
        Picture { // highlights the prize under the pointer
            anchors.centerIn: parent
            width: face.width
            height: width
            name: frame.segments === 20 ? "wheel/win-hot.png" : "wheel/win.png"
            visible: frame.isWon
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
                readonly property real bulbAngle: (index + 0.5) / frame.bulbs * 2 * Math.PI
                // Number of bulbs between the start of the pattern and this bulb.
                readonly property int patternPosition: (index - Math.ceil(frame.patternStart) + frame.bulbs) % frame.bulbs
                // While the wheel spins, lit bulbs run around it. After a win, all bulbs blink together.
                // Otherwise, every second bulb is lit.
                readonly property bool isLit: frame.isWon ? Math.ceil(frame.patternStart * 2) % 2 === 0
                    : frame.isSpinning ? patternPosition % 12 < 5 : (index + Math.ceil(frame.patternStart)) % 2 === 0

                x: disc.width * (0.5 + 0.4545 * Math.sin(bulbAngle)) - width / 2
                y: disc.width * (0.4962 - 0.4545 * Math.cos(bulbAngle)) - height / 2
                width: disc.width * 0.085
                height: width

                Picture { anchors.fill: parent; name: "wheel/bulb-off.png"; visible: !bulb.isLit }
                Picture {
                    anchors.fill: parent
                    name: "wheel/bulb-on.png"
                    visible: bulb.isLit
                    scale: frame.isSpinning ? 1.15 - bulb.patternPosition % 12 * 0.1 : 1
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
        // How far the wheel has turned from one peg to the next, from 0 to 1.
        readonly property real pegProgress: ((frame.angle * frame.segments / 360 + 0.5) % 1 + 1) % 1

        anchors.horizontalCenter: parent.horizontalCenter
        y: -height * 0.12
        width: parent.width * 0.115
        height: width * 170 / 120
        name: "wheel/pointer.png"
        transformOrigin: Item.Top
        // The pointer is pushed aside by each peg and then swings back. The peg touches the pointer at 0.82,
        // and the pointer is at rest again at 0.22.
        rotation: -16 * (pegProgress > 0.82 ? (pegProgress - 0.82) / 0.4 : pegProgress < 0.22 ? (pegProgress + 0.18) / 0.4 : 0)
    }
}
