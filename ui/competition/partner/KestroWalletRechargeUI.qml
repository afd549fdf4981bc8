import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// Popup to transfer coins into the game, from the player's wallet at the tournament partner.
DesignSpace {
    PopupFrame {
        titleControl: screen.control("title")
        closeControl: screen.control("closeBtn")
        closesOutside: true

        Column {
            width: parent.width
            spacing: 30

            PartnerAmount {
                anchors.horizontalCenter: parent.horizontalCenter
                control: screen.control("balance")
                size: Theme.huge
                maximumWidth: 560
            }
            UiText {
                width: parent.width
                height: 110
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.WordWrap
                control: screen.control("rule")
                size: Theme.body + 2
                color: Theme.secondaryText
            }
            UiButton {
                anchors.horizontalCenter: parent.horizontalCenter
                width: 520
                control: screen.control("sendBtn")
                caption: screen.control("sendText")
            }
        }
    }
}
