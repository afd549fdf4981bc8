import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/match/board/parts"

// The name of a player on the board's frame, at the player's side. The colour matches the board. The name is
// hidden while a message covers this side of the frame, and while the chat is open.
//   `side`: 0 near, 1 right, 2 far, 3 left.
//   `hasTurn`: true during the player's turn.
//   `rail`: the width of the frame.
Item {
    id: label

    property int side: 0
    property string name: ""
    property bool hasTurn: false
    property real rail
    readonly property var tints: ({
        aiman: "#a8bcf0", aina: "#b8c8ff", anish: "#ffb27a", arnar: "#e2bd84", asena: "#b4c2dc", bamboo: "#c6d27a",
        colorido: "#7fe0d0", glitz: "#e0c9a0", mandala: "#cfa8f0", marble: "#9cc8b4", sherwood: "#a8d080", teal: "#86dccc" })

    anchors.fill: parent
    opacity: Places.coveredSide === side || Places.isChatOpen ? 0 : 1
    Behavior on opacity { NumberAnimation { duration: Theme.mediumDuration } }

    Item { // in the middle of the rail
        x: [label.width / 2, label.width - label.rail / 2, label.width / 2, label.rail / 2][label.side]
        y: [label.height - label.rail / 2, label.height / 2, label.rail / 2, label.height / 2][label.side]
        rotation: [0, 90, 0, -90][label.side]

        Rectangle { // a dark plate in the wood, behind the name
            anchors.centerIn: parent
            width: text.paintedWidth + 44
            height: label.rail * 0.76
            radius: height / 2
            color: "#2b100a"
            border.width: 2
            border.color: label.hasTurn ? Theme.gold : "#7d5a36"
            Behavior on border.color { ColorAnimation { duration: Theme.mediumDuration } }
        }
        UiText {
            id: text
            anchors.centerIn: parent
            width: Math.min(implicitWidth, 520)
            height: label.rail
            horizontalAlignment: Text.AlignHCenter
            text: label.name
            size: Theme.small
            bold: true
            color: label.hasTurn ? Theme.gold : label.tints[Places.look] || "#c9a27e"
            style: Text.Raised
            styleColor: "#90000000"
        }
    }
}
