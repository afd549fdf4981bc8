import QtQuick
import "qrc:/ui/controls"

// A city's landmark, burnt into the wood between the middle's rosette and one of the four base lines. It stands upright
// for whoever sits there.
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
        y: 0.97 * mark.unit
        width: 0.56 * mark.unit * 2
        height: 0.56 * mark.unit
        name: mark.name
        opacity: 0.5
    }
}
