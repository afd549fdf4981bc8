import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/backend/login/parts"
import "parts"

// The dark out of which every scene comes, so that a start of a few frames isn't seen at all. Only one that lasts
// shows the name, where the login scene has it, and reads the pictures for that.
DesignSpace {
    Rectangle { anchors.fill: parent; color: Theme.night }
    Loader {
        id: waiting
        anchors.fill: parent
        active: false
        opacity: 0
        sourceComponent: Item {
            LoginName {}
            LoadingCanvas { anchors.centerIn: parent }
        }
    }
    SequentialAnimation {
        running: true
        PauseAnimation { duration: 300 }
        PropertyAction { target: waiting; property: "active"; value: true }
        NumberAnimation { target: waiting; property: "opacity"; to: 1; duration: Theme.calm }
    }
}
