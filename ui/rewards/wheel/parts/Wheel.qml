import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The wheel of the screen: a face that turns in a rim with bulbs, a hub, and a pointer that its pegs push.
//   look: its pictures and inks    stage: the screen's
Item {
    id: wheel

    property var look
    property string stage
    readonly property real angle: screen.control("rotatewheel").angle
    readonly property bool turns: stage === "Spin"
    readonly property bool won: screen.highlighter >= 0
    readonly property int bulbs: 24
    // Which bulb leads the chase.
    property real head: 0

    // The three highest prizes lie on medals.
    function isMedal(segment) { return [0, 5, look.name === "bumper" ? 10 : 11].includes(segment) }

    height: width
    LayoutMirroring.enabled: false // it turns the same way for everybody
    LayoutMirroring.childrenInherit: true

    NumberAnimation on head {
        from: wheel.bulbs
        to: 0
        duration: wheel.turns ? 90 * wheel.bulbs : 400 * wheel.bulbs
        loops: Animation.Infinite
        running: wheel.visible
    }
    Item {
        id: disc
        anchors.fill: parent
        transform: Scale {
            origin.x: disc.width / 2
            xScale: screen.isFlipping ? 0 : 1
            Behavior on xScale { NumberAnimation { duration: 240; easing.type: Easing.InOutQuad } }
        }

        Item {
            id: face
            anchors.centerIn: parent
            width: parent.width * 0.87
            height: width
            rotation: wheel.angle

            Picture {
                anchors.fill: parent
                name: "wheel/face-" + wheel.look.name + ".png"
                smooth: !screen.control("rotatewheel").isFast // nobody sees it then, and it costs as much again
                mirror: screen.isWheelFlip // so that its medals lie where the prizes do
            }
            Repeater {
                model: screen.control("wheel").rows
                Item {
                    required property var node
                    required property int index
                    readonly property bool medal: wheel.isMedal(index)

                    x: face.width / 2
                    y: face.height / 2
                    rotation: -90 - 22.5 * index

                    UiText {
                        x: face.width * 0.17
                        y: -height / 2
                        width: face.width * 0.255
                        height: face.width * 0.09
                        horizontalAlignment: Text.AlignRight
                        text: node.control("amount").text
                        size: face.width * (parent.medal ? 0.07 : 0.06)
                        strong: true
                        color: parent.medal ? Theme.dark : parent.index % 2 ? wheel.look.dark : wheel.look.light
                    }
                }
            }
        }
        Picture { // what has been won lies under the pointer
            anchors.centerIn: parent
            width: face.width
            height: width
            name: "wheel/win.png"
            visible: wheel.won
        }
        Picture {
            anchors.centerIn: parent
            width: parent.width
            height: width
            name: "wheel/rim-" + wheel.look.name + ".png"
        }
        Repeater {
            model: wheel.bulbs
            Item {
                id: bulb
                required property int index
                readonly property real turn: (index + 0.5) / wheel.bulbs * 2 * Math.PI
                readonly property int behind: (index - Math.ceil(wheel.head) + wheel.bulbs) % wheel.bulbs
                // A chase while it turns, all at once for a win, and every other one in between.
                readonly property bool lit: wheel.won ? Math.ceil(wheel.head * 2) % 2 === 0
                    : wheel.turns ? behind % 12 < 5 : (index + Math.ceil(wheel.head)) % 2 === 0

                x: disc.width * (0.5 + 0.4545 * Math.sin(turn)) - width / 2
                y: disc.width * (0.4962 - 0.4545 * Math.cos(turn)) - height / 2
                width: disc.width * 0.085
                height: width

                Picture { anchors.fill: parent; name: "wheel/bulb-off.png"; visible: !bulb.lit }
                Picture {
                    anchors.fill: parent
                    name: "wheel/bulb-on.png"
                    visible: bulb.lit
                    scale: wheel.turns ? 1.15 - bulb.behind % 12 * 0.1 : 1
                }
            }
        }
        Picture {
            anchors.centerIn: parent
            width: parent.width * 0.25
            height: width
            name: "wheel/hub-" + wheel.look.name + ".png"

            Picture {
                anchors.centerIn: parent
                anchors.verticalCenterOffset: -parent.height * 0.02
                width: parent.width * 0.46
                height: width
                name: wheel.look.sign
            }
        }
    }
    Picture {
        // How far the next peg has come, from one to the next.
        readonly property real peg: ((wheel.angle / 22.5 + 0.5) % 1 + 1) % 1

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
