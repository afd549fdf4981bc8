import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// Popup that explains how a tournament is scored, and its prizes.
DesignSpace {
    PopupFrame {
        titleControl: screen.control("title")
        closeControl: screen.control("closeBtn")
        emblem: "trophy"
        closesOutside: true

        Classes {
            width: parent.width
            node: screen.control("classes")
        }
    }
}
