import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/backend/login/parts"
import "parts"

// A dark screen while the app starts. After 0.3 seconds, the game's name appears, at the same position as on
// the login screen. Its images are loaded only then, so that they don't delay a short start.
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
        NumberAnimation { target: waiting; property: "opacity"; to: 1; duration: Theme.longDuration }
    }
}
