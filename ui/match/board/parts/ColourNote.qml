import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The note that says which tokens to pot. It lies on the rail before its reader, where it hides nothing.
//   node: its state    unit: pixels to a board unit
Item {
    id: note

    property var node
    property real unit

    visible: node.isShowing
    opacity: node.isFading ? 0 : 1
    Behavior on opacity { NumberAnimation { duration: 500 } }

    Rectangle {
        anchors.centerIn: parent
        width: row.width + 48
        height: note.unit * 0.36
        radius: height / 2
        color: Theme.deep
        border.color: Theme.gold
        border.width: 3

        Row {
            id: row
            anchors.centerIn: parent
            spacing: 16
            Picture {
                anchors.verticalCenter: parent.verticalCenter
                visible: note.node.puck >= 0
                width: 48
                height: width
                name: note.node.puck === 1 ? "discs/white.png" : "discs/black.png"
            }
            UiText {
                width: Math.min(implicitWidth, 860)
                height: 66
                text: note.node.control("text").text
                size: Theme.small + 4
            }
        }
    }
}
