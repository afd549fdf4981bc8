import QtQuick
import "qrc:/ui/controls"

// Light over a store item that the player has just received.
//   `hasSparks`: true to add sparks.
Item {
    id: highlight

    property bool hasSparks: false

    Glint {
        duration: 800
        pause: 500
    }
    Sparks {
        id: sparks
        x: parent.width / 2
        y: parent.height * 0.36
        radius: parent.width * 0.7
    }
    onHasSparksChanged: if (hasSparks) sparks.start()
    Component.onCompleted: if (hasSparks) sparks.start()
}
