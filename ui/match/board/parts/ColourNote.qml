import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A note on the board's rail that tells a player which tokens to pocket.
//   `node`: a C++ `TokenColorToast`.
//   `unit`: the size of a board unit in pixels.
Item {
    id: note

    property var node
    property real unit

    readonly property bool isActive: node.isShowing && !node.isFading
    // True while the board's rail is reserved for this note. A player's name on the rail is hidden then.
    readonly property bool coversRail: isActive || visible
    property real presence: -1 // opacity of the note, below 0 while a player's name fades out

    visible: node.isShowing && presence > 0
    opacity: presence
    NumberAnimation {
        running: note.isActive
        target: note
        property: "presence"
        from: -1
        to: 1
        duration: 2 * Theme.mediumDuration
    }
    NumberAnimation { running: !note.isActive; target: note; property: "presence"; to: 0; duration: 500 }

    Rectangle {
        anchors.centerIn: parent
        width: row.width + 40
        height: note.unit * 0.29
        radius: height / 2
        color: "#2b100a"
        border.color: Theme.gold
        border.width: 2

        Row {
            id: row
            anchors.centerIn: parent
            spacing: 12
            Picture {
                anchors.verticalCenter: parent.verticalCenter
                visible: note.node.puck !== ""
                width: note.unit * 0.22
                height: width
                name: note.node.puck ? "discs/" + Places.tokenLook(note.node.puck) + ".png" : ""

                Rectangle { // light ring that makes a black token visible on the dark background
                    anchors.fill: parent
                    anchors.margins: -2
                    z: -1
                    radius: width / 2
                    color: "#e8c48a"
                }
            }
            UiText {
                width: Math.min(implicitWidth, 860)
                height: 66
                text: note.node.control("text").text
                size: Theme.small + 2
            }
        }
    }
}
