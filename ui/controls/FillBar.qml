import QtQuick
import "qrc:/ui"

// A progress bar that fills in reading direction.
//   `value`: 0 to 1.
//   `fillColor`: the colour of the filled part.
//   `rimWidth`: the width of the visible border around the filled part.
Rectangle {
    id: bar

    property real value: 0
    property color fillColor: Theme.green
    property real rimWidth: 3

    radius: height / 2
    color: "#a0040a1c"

    Item {
        anchors.left: parent.left
        anchors.leftMargin: bar.rimWidth
        y: bar.rimWidth
        width: (bar.width - 2 * bar.rimWidth) * Math.min(1, bar.value)
        height: bar.height - 2 * bar.rimWidth
        visible: width > 0
        clip: true // a narrow rounded rectangle would look like a dot

        Rectangle {
            anchors.left: parent.left
            width: bar.width - 2 * bar.rimWidth
            height: parent.height
            radius: height / 2
            color: bar.fillColor
        }
    }
}
