import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// What counts in a tournament, and what the best get.
DesignSpace {
    PopupFrame {
        titleControl: screen.control("title")
        closeControl: screen.control("closeBtn")
        emblem: "trophy"
        leaving: screen.leaving
        light: true

        Classes {
            width: parent.width
            node: screen.control("classes")
        }
    }
}
