import QtQuick
import "qrc:/ui"

// A progress bar that fills in reading direction.
//   `value`: 0 to 1.
//   `tone`: the colour of the filled part.
//   `rim`: the width of the visible border around the filled part.
Rectangle {
    id: bar

    property real value: 0
    property color tone: Theme.green
    property real rim: 3

    radius: height / 2
    color: "#a0040a1c"

    Item {
        anchors.left: parent.left
        anchors.leftMargin: bar.rim
        y: bar.rim
        width: (bar.width - 2 * bar.rim) * Math.min(1, bar.value)
        height: bar.height - 2 * bar.rim
        visible: width > 0
        clip: true // a narrow rounded rectangle would look like a dot

        Rectangle {
            anchors.left: parent.left
            width: bar.width - 2 * bar.rim
            height: parent.height
            radius: height / 2
            color: bar.tone
        }
    }
}
