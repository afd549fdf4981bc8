import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The strip that a phone's banner lies on. `Main.qml` gives it its place, and ends the other screens above it.
Rectangle {
    color: Theme.night

    Rectangle {
        width: parent.width
        height: 1
        color: Theme.edge
    }
    UiText {
        anchors.fill: parent
        horizontalAlignment: Text.AlignHCenter
        control: screen.control("label")
        size: Math.max(1, Math.round(parent.height * 0.3))
        minimumPixelSize: 1
        color: Theme.quiet
    }
}
