import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Popup that offers the player a video. The reward for watching it is some hours without adverts.
DesignSpace {
    PopupFrame {
        titleControl: screen.control("title")
        closeControl: screen.control("close")
        emblem: "video"

        Column {
            width: parent.width
            spacing: 48

            UiText {
                width: parent.width
                control: screen.control("betMsg")
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.WordWrap
                fontSizeMode: Text.FixedSize
                size: Theme.body + 4
                lineHeight: 1.1
            }
            Item {
                anchors.horizontalCenter: parent.horizontalCenter
                width: 560
                height: Theme.touchSize

                UiButton {
                    anchors.fill: parent
                    control: screen.control("button")
                    caption: screen.control("btnText")
                    sign: "video"
                    opacity: wait.visible ? 0.4 : 1
                }
                Spinner {
                    id: wait
                    anchors.centerIn: parent
                    width: 120
                    visible: screen.control("loadingatButton").shown
                }
            }
        }
    }
}
