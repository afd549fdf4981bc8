import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A "2x" label, shown if a booster has doubled the experience for a win.
Rectangle {
    id: mark

    width: row.width + 26
    height: 56
    radius: height / 2
    color: "#2456c8"
    border.color: "#cfe3ff"
    border.width: 3
    rotation: -6
    antialiasing: true

    Row {
        id: row
        anchors.centerIn: parent
        spacing: 2

        Picture {
            anchors.verticalCenter: parent.verticalCenter
            width: 40
            height: width
            name: "icons/bolt-blue.png"
        }
        UiText {
            height: 50
            text: "2x"
            size: Theme.body
            bold: true
        }
    }
    SequentialAnimation on scale {
        running: mark.visible
        PauseAnimation { duration: 500 }
        NumberAnimation { from: 1; to: 1.3; duration: 160; easing.type: Easing.OutQuad }
        NumberAnimation { to: 1; duration: 320; easing.type: Theme.spring }
    }
}
