import QtQuick
import "qrc:/ui/controls"

// The landmark of the match's city, drawn as if burnt into the wood of the board. It stands on one of the
// four base lines, upright for the player at that side.
//   `index`: the side of the board, 0 to 3.
//   `unit`: the size of a board unit in pixels.
Item {
    id: mark

    required property int index
    property string name
    property real unit

    anchors.centerIn: parent
    rotation: 90 * index

    Picture {
        anchors.horizontalCenter: parent.horizontalCenter
        y: 1.58 * mark.unit - height // the lower edge is on the base line
        width: 0.85 * mark.unit
        height: width / 1.4
        name: mark.name
        opacity: 0.5
    }
}
