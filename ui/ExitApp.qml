import QtQuick
import "controls"

// Leaving the game, over a board that has been cleared.
DesignSpace {
    Image {
        anchors.fill: parent
        source: Theme.art("back/night.jpg")
        fillMode: Image.PreserveAspectCrop
    }
    PopupFrame {
        titleControl: screen.control("TitleText")
        emblem: "exit"

        Column {
            width: parent.width
            spacing: 44
            UiText {
                width: parent.width
                control: screen.control("message")
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.WordWrap
                fontSizeMode: Text.FixedSize
                size: Theme.body + 4
            }
            Row {
                anchors.horizontalCenter: parent.horizontalCenter
                spacing: Theme.gap + 8
                UiButton {
                    width: 380
                    control: screen.control("NoBtn")
                    caption: screen.control("NoText")
                    style: Theme.positive
                }
                UiButton {
                    width: 380
                    control: screen.control("YesBtn")
                    caption: screen.control("YesText")
                    style: Theme.danger
                }
            }
        }
    }
}
