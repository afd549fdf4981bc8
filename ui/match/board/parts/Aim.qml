import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// An aim, centred on where it is taken from. Its power grows round the striker and behind it, where it hides nothing
// that is aimed at; ahead there is only the line. It lies under the pieces.
//   node: the state of a Striker's aim    held: it is aimed now    helped: by a power aim    lined: with its line
//   unit: design pixels to a board unit    turn: how the board is turned, degrees
//   above: where to put what must lie over the pieces; at the origin of this one's parent
Item {
    id: aim

    property var node
    property bool held
    property bool helped: false
    property bool lined: !helped
    property real unit
    property real turn: 0
    property Item above: parent

    // In board units.
    readonly property real radius: 0.21
    readonly property real apart: 0.125
    readonly property bool touches: node.contact >= 0
    readonly property real lineEnd: touches ? Math.min(node.contact + radius - 0.1, node.reach) : node.reach - 0.2

    opacity: held ? 1 : 0
    visible: opacity > 0
    rotation: node.yaw - turn
    Behavior on opacity { NumberAnimation { duration: aim.opacity < 0.5 ? Theme.quick : Theme.swift } }

    // What grows is scaled: a picture is read once, at its largest.
    Picture {
        anchors.centerIn: parent
        width: aim.unit * 1.66
        height: width
        scale: aim.node.power / 2.6
        name: "aim/power.png"

        Picture {
            anchors.fill: parent
            visible: aim.helped
            name: "aim/power-aim.png"
        }
    }
    Item { // faint as long as letting go is no shot
        id: way

        opacity: aim.node.loaded ? 1 : 0.4
        Behavior on opacity { NumberAnimation { duration: Theme.quick } }

        Picture {
            x: -width / 2
            y: (aim.radius + 0.02) * aim.unit
            width: aim.unit * 0.37
            height: 2 * width
            scale: 0.25 + 0.75 * aim.node.power / 2.6
            transformOrigin: Item.Top
            name: "aim/arrow-" + aim.node.tint + ".png"
        }
        Item {
            visible: aim.lined

            Repeater {
                model: aim.node.reach < 2 ? 14 : 56
                Picture {
                    required property int index
                    readonly property real ahead: aim.radius + (index + 1) * aim.apart

                    x: -width / 2
                    y: -ahead * aim.unit - height / 2
                    width: aim.unit * 0.095
                    height: width
                    // None under the outline.
                    visible: ahead < aim.lineEnd && !(aim.touches && Math.abs(ahead - aim.node.contact + aim.radius) < 0.055)
                    name: "aim/dot.png"
                }
            }
            Picture {
                x: -width / 2
                y: -aim.node.reach * aim.unit
                width: aim.unit * 0.19
                height: width
                visible: !aim.touches
                name: "aim/tip.png"
            }
        }
    }
    Item { // the striker's outline as it touches a token, and the spot where it does
        parent: aim.above
        x: aim.x + Math.sin(aim.rotation * Math.PI / 180) * aim.node.contact * aim.unit
        y: aim.y - Math.cos(aim.rotation * Math.PI / 180) * aim.node.contact * aim.unit
        rotation: aim.rotation + aim.node.side
        visible: aim.visible && aim.touches && aim.lined
        opacity: aim.opacity * way.opacity

        Picture {
            anchors.centerIn: parent
            width: 2 * aim.radius * aim.unit
            height: width
            name: "aim/ghost.png"
        }
        Picture {
            x: -width / 2
            y: -aim.radius * aim.unit - height / 2
            width: aim.unit * 0.17
            height: width
            name: "aim/spark.png"
        }
    }
}
