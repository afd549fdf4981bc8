import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// What is missing, and the pack that covers it: a card that slides up from below.
DesignSpace {
    id: view

    readonly property real bottom: height / factor
    property real way: 0 // below the screen at 0, at rest at 1

    Rectangle {
        anchors.fill: parent
        color: Theme.veil
        opacity: view.way
        MouseArea { anchors.fill: parent }
    }
    Panel {
        id: panel
        anchors.horizontalCenter: parent.horizontalCenter
        width: 1000
        height: 900
        y: view.bottom - 48 - view.way * height

        UiText {
            id: title
            anchors.horizontalCenter: parent.horizontalCenter
            y: 44
            width: parent.width - 300
            height: 92
            horizontalAlignment: Text.AlignHCenter
            control: screen.control("titleLocale")
            size: Theme.title
            strong: true
            color: Theme.gold
        }
    }
    NumberAnimation on way { from: 0; to: 1; duration: 270; easing.type: Theme.easeIn; running: !screen.leaving }
    NumberAnimation on way { to: 0; duration: 125; easing.type: Theme.easeOut; running: screen.leaving }
}
