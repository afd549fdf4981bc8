import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// Popup in which the player chooses the bet for a challenge to a friend.
DesignSpace {
    PopupFrame {
        titleControl: screen.control("title")
        closeControl: screen.control("closeBtn")
        emblem: "trophy"
        panelWidth: 1000

        Column {
            width: parent.width
            spacing: 36

            BetCards {
                width: parent.width
                node: screen.control("bets")
            }
            UiButton {
                anchors.horizontalCenter: parent.horizontalCenter
                width: 720
                height: 180
                size: Theme.title
                sign: "send"
                control: screen.control("playBtn")
                caption: screen.control("playText")
            }
        }
    }
}
