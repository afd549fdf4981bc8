import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/competition/parts"
import "parts"

// Popup with the full ranking of a finished tournament.
DesignSpace {
    PopupFrame {
        titleControl: screen.control("title")
        closeControl: screen.control("closeBtn")
        panelWidth: 1040
        panelHeight: 1700

        RankView {
            anchors.fill: parent
            anchors.leftMargin: -22
            anchors.rightMargin: -22
            rowWidth: parent.width
            backgroundColor: Theme.surface
            visible: !screen.control("note").control("message").shown && !screen.control("note").control("loading").shown
            node: screen.control("leaders")
            icons: ["icons/star-gold.png", "icons/coin-silver.png"]
            showsNumbers: true
        }
        NoteView {
            anchors.fill: parent
            node: screen.control("note")
        }
    }
}
