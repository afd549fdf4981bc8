import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// An unfinished popup in which the player enters the number of a friend's room. Only developers can open it.
DesignSpace {
    PopupFrame {
        titleControl: screen.control("title")
        closeControl: screen.control("closeBtn")
        emblem: "friends"

        Column {
            width: parent.width
            spacing: 36

            Row {
                width: parent.width
                spacing: 12

                UiInput {
                    width: parent.width - 144
                    height: 132
                    control: screen.control("roomId")
                }
                IconButton {
                    width: 132
                    sign: "copy"
                    control: screen.control("copyBtn")
                }
            }
            UiButton {
                width: parent.width
                sign: "play"
                control: screen.control("joinNowBtn")
                caption: screen.control("joinText")
            }
        }
    }
}
