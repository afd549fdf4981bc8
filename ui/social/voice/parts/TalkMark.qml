import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/match/board/parts"

// A microphone icon on the portrait of a player who is in a voice call.
//   `panelName`: the name of the player's panel, such as "player1UI".
Item {
    id: mark

    property string panelName
    readonly property var playerPanel: Places.panelOf[panelName]

    Rectangle {
        parent: mark.playerPanel ? mark.playerPanel.avatar : mark
        // The icon is on the upper left edge of the portrait, where it doesn't cover the flag.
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
