import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// A tournament that runs, and the way in.
DesignSpace {
    PopupFrame {
        titleControl: screen.control("title")
        closeControl: screen.control("closeBtn")
        emblem: "trophy"
        leaving: screen.leaving
        light: true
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
