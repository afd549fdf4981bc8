import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/match/board/parts"

// On the portrait of somebody who is in a call.
//   panel: the name of his panel's state
Item {
    id: mark

    property string panel
    readonly property var place: Places.panelOf[panel]

    Rectangle {
        parent: mark.place ? mark.place.face : mark
        // On its rim, where no flag is.
        x: parent.width * 0.146 - width / 2
        y: parent.width * 0.146 - height / 2
        width: Math.max(44, parent.width * 0.25)
        height: width
        radius: width / 2
        color: Theme.green
        border.color: Theme.text
        border.width: 3

        Picture {
            anchors.centerIn: parent
            width: parent.width * 0.6
            height: width
            name: "signs/microphone.png"
        }
    }
}
