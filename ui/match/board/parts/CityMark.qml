import QtQuick
import "qrc:/ui/controls"

// A city's landmark, burnt into the wood between the middle's rosette and one of the four base lines. It stands on that
// line, upright for whoever sits there.
//   index: of the side    unit: pixels to a board unit
Item {
    id: mark

    required property int index
    property string name
    property real unit

    anchors.centerIn: parent
    rotation: 90 * index

    Picture {
        anchors.horizontalCenter: parent.horizontalCenter
        y: 1.58 * mark.unit - height // on the line
        width: 0.85 * mark.unit
        height: width / 1.4
        name: mark.name
        opacity: 0.5
    }
}
