import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// Popup to choose the opponent for a match of disc pool.
DesignSpace {
    PopupFrame {
        titleControl: screen.control("title")
        closeControl: screen.control("closeBtn")
        emblem: "board"
        closesOutside: true

        Column {
            width: parent.width
            spacing: 20

            Repeater {
                model: screen.control("ways").rows
                HomeCard {
                    required property var node
                    width: parent.width
                    height: 330
                    control: node
                }
            }
        }
    }
}
