import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The strip behind a phone's banner advert. `Main.qml` sets its position, and ends all other screens above
// it.
Rectangle {
    id: strip

    color: Theme.night

    Rectangle {
        width: parent.width
        height: 1
        color: Theme.edge
    }
    UiText {
        anchors.centerIn: parent
        width: 1000
        height: 150
        scale: strip.height / height
        horizontalAlignment: Text.AlignHCenter
        control: screen.control("label")
        size: Theme.small
        color: Theme.quiet
    }
}
