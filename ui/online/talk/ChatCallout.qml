import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// The panel of an online match in which the player chooses a quick message.
DesignSpace {
    TalkFrame {
        node: screen

        QuickMessages {
            width: parent.width
            node: screen.control("messages")
        }
    }
}
