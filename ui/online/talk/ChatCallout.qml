import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// The quick messages to choose from.
DesignSpace {
    TalkFrame {
        node: screen

        QuickMessages {
            width: parent.width
            node: screen.control("messages")
        }
    }
}
