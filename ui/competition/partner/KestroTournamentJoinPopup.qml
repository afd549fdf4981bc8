import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// Popup with the details of a running tournament, and a button to join it.
DesignSpace {
    PopupFrame {
        titleControl: screen.control("title")
        closeControl: screen.control("closeBtn")
        emblem: "trophy"
        closesOutside: true
        panelWidth: 1040

        Column {
            width: parent.width

            Repeater {
                model: screen.control("card").rows
                TournamentFace {
                    required property var node
                    offer: node
                    width: parent.width
                }
            }
        }
    }
}
