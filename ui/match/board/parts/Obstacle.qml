import QtQuick
import "qrc:/ui/controls"

// A brass peg on the board, centred on its position.
//   node: its state    unit: pixels to a board unit
Item {
    id: peg

    required property var node
    property real unit
    readonly property real size: node.radius * 2 * unit

    Picture {
        anchors.centerIn: parent
        width: peg.size * 1.6
        height: width
        name: "discs/shadow.png"
    }
    Repeater {
        model: [["#6b451a", "#c08a3e", 1], ["#f0c878", "#a8702c", 0.86], ["#b98236", "#f6dca0", 0.5]]
        Rectangle {
            required property var modelData
            anchors.centerIn: parent
            width: peg.size * modelData[2]
            height: width
            radius: width / 2
            gradient: Gradient {
                GradientStop { position: 0; color: modelData[0] }
                GradientStop { position: 1; color: modelData[1] }
            }
        }
    }
}
