import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Draws the aim of a striker, under the tokens: a power circle around the striker, an arrow behind it, and a
// dotted line ahead. The item's position is the striker's centre.
//   `node`: a C++ `Striker::Aim`.
//   `isAiming`: true while a finger aims.
//   `hasPowerAim`: true if the player has activated a power aim, see `AimPaths`.
//   `showsLine`: true to draw the dotted line.
//   `unit`: the size of a board unit in pixels.
//   `boardRotation`: the rotation of the board, in degrees.
//   `outlineParent`: the parent of the striker's outline, which is drawn above the tokens. It must have the
//     same origin as this item's parent.
Item {
    id: aim

    property var node
    property bool isAiming
    property bool hasPowerAim: false
    property bool showsLine: !hasPowerAim
    property real unit
    property real boardRotation: 0
    property Item outlineParent: parent

    // Sizes in board units: the striker's radius, and the distance between the dots of the line.
    readonly property real radius: 0.21
    readonly property real dotDistance: 0.125
    readonly property real maximumPower: 2.6
    readonly property bool hitsToken: node.contact >= 0
    readonly property real lineEnd: hitsToken ? Math.min(node.contact + radius - 0.1, node.reach) : node.reach - 0.2

    opacity: isAiming ? 1 : 0
    visible: opacity > 0
    rotation: node.yaw - boardRotation
    Behavior on opacity { NumberAnimation { duration: aim.opacity < 0.5 ? Theme.shortDuration : Theme.mediumDuration } }

    // The images of the aim grow by their `scale`, not by their `width`. Each new width would load an image
    // again.
    Picture {
        anchors.centerIn: parent
        width: aim.unit * 1.66
        height: width
        scale: aim.node.power / aim.maximumPower
        name: "aim/power.png"

        Picture {
            anchors.fill: parent
            visible: aim.hasPowerAim
            name: "aim/power-aim.png"
        }
    }
    Item { // faint while the pull is too short for a shot
        id: line

        opacity: aim.node.loaded ? 1 : 0.4
        Behavior on opacity { NumberAnimation { duration: Theme.shortDuration } }

        Picture {
            x: -width / 2
            y: (aim.radius + 0.02) * aim.unit
            width: aim.unit * 0.37
            height: 2 * width
            scale: 0.25 + 0.75 * aim.node.power / aim.maximumPower
            transformOrigin: Item.Top
            name: "aim/arrow-" + aim.node.tint + ".png"
        }
        Item {
            visible: aim.showsLine

            Repeater {
                model: aim.node.reach < 2 ? 14 : 56
                Picture {
                    required property int index
                    readonly property real distance: aim.radius + (index + 1) * aim.dotDistance

                    x: -width / 2
                    y: -distance * aim.unit - height / 2
                    width: aim.unit * 0.095
                    height: width
                    // Hides the dots beyond `lineEnd`, and a dot that would overlap the edge of the striker's
                    // outline.
                    visible: distance < aim.lineEnd && !(aim.hitsToken && Math.abs(distance - aim.node.contact + aim.radius) < 0.055)
                    name: "aim/dot.png"
                }
            }
            Picture {
                x: -width / 2
                y: -aim.node.reach * aim.unit
                width: aim.unit * 0.19
                height: width
                visible: !aim.hitsToken
                name: "aim/tip.png"
            }
        }
    }
    Item { // the striker's outline where it touches the first token, and a mark at the point of contact
        parent: aim.outlineParent
        x: aim.x + Math.sin(aim.rotation * Math.PI / 180) * aim.node.contact * aim.unit
        y: aim.y - Math.cos(aim.rotation * Math.PI / 180) * aim.node.contact * aim.unit
        rotation: aim.rotation + aim.node.side
        visible: aim.visible && aim.hitsToken && aim.showsLine
        opacity: aim.opacity * line.opacity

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
