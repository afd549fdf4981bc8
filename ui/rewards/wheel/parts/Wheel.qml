import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The prize wheel with the amount of each segment.
//   `appearance`: the names of the images (`name`, `sign`) and the text colours (`dark`, `light`).
//   `stage`: the wheel turns while this is "Spin".
WheelFrame {
    id: wheel

    property var appearance
    property string stage

    // True for the three segments with the highest prizes, which have medals.
    function isMedal(segment) { return [0, 5, look === "bumper" ? 10 : 11].includes(segment) }

    look: appearance.name
    angle: screen.control("rotatewheel").angle
    isSpinning: stage === "Spin"
    isWon: screen.highlighter >= 0
    horizontalScale: screen.isFlipping ? 0 : 1
    Behavior on horizontalScale { NumberAnimation { duration: 640; easing.type: Easing.InOutQuad } }

    hubContent: Picture {
        anchors.centerIn: parent
        anchors.verticalCenterOffset: -parent.height * 0.02
        width: parent.width * 0.46
        height: width
        name: wheel.appearance.sign
    }

    Picture {
        id: face
        anchors.fill: parent
        name: "wheel/face-" + wheel.look + ".png"
        // Smoothing isn't visible at full speed, and would double the time for drawing the wheel.
        smooth: !screen.control("rotatewheel").isFast
        // On the back of the lucky wheel, the second and third prize are swapped. The mirrored image swaps
        // their medals, too.
        mirror: screen.isWheelFlip
    }
    Repeater {
        model: screen.control("wheel").rows
        Item {
            required property var node
            required property int index
            readonly property bool hasMedal: wheel.isMedal(index)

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
                size: face.width * (parent.hasMedal ? 0.07 : 0.06)
                bold: true
                color: parent.hasMedal ? Theme.textOnGold : parent.index % 2 ? wheel.appearance.dark : wheel.appearance.light
            }
        }
    }
}
