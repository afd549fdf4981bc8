import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Popup that opens if no opponent was found. The player can continue the search, or play against the
// computer.
DesignSpace {
    PopupFrame {
        titleControl: screen.control("TitleText")
        closeControl: screen.control("closeBtn")
        emblem: "search"

        Column {
            width: parent.width
            spacing: 36

            UiText {
                width: parent.width
                control: screen.control("message")
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.WordWrap
                fontSizeMode: Text.FixedSize
                size: Theme.body + 4
                lineHeight: 1.1
            }
            UiButton {
                anchors.horizontalCenter: parent.horizontalCenter
                width: 700
                control: screen.control("ContinueSearch")
                caption: screen.control("againText")
                sign: screen.isPair ? "home" : "search"
            }
            UiButton {
                anchors.horizontalCenter: parent.horizontalCenter
                width: 700
                control: screen.control("PlayWithBots")
                caption: screen.control("botsText")
                sign: "robot"
                style: Theme.secondary
            }
            Column {
                anchors.horizontalCenter: parent.horizontalCenter
                spacing: 8
                visible: screen.control("LoginBtn").shown

                UiButton {
                    width: 700
                    control: screen.control("LoginBtn")
                    caption: screen.control("loginText")
                    sign: "friends"
                    style: Theme.secondary
                }
                Row {
                    anchors.horizontalCenter: parent.horizontalCenter
                    spacing: 12
                    Picture {
                        anchors.verticalCenter: parent.verticalCenter
                        width: 48
                        height: width
                        name: "icons/gem.png"
                    }
                    UiText {
                        anchors.verticalCenter: parent.verticalCenter
                        control: screen.control("Get_Gem")
                        color: Theme.secondaryText
                    }
                }
            }
        }
    }
}
