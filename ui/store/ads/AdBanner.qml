import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The strip at the lower edge of the window, behind a phone's banner advert. `Main.qml` makes all other
// screens end above this strip.
Rectangle {
    id: strip

    color: Theme.night

    Rectangle {
        width: parent.width
        height: 1
        color: Theme.border
    }
    UiText {
        anchors.centerIn: parent
        width: 1000
        height: 150
        scale: strip.height / height
        horizontalAlignment: Text.AlignHCenter
        control: screen.control("label")
        size: Theme.small
        color: Theme.secondaryText
    }
}
