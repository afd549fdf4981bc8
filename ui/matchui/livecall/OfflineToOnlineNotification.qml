import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A card that invites the player of an offline match to an online match.
DesignSpace {
    CallCard {
        portrait: screen.control("ProfilePic").source
        secondsToAnswer: screen.stay
        leaving: screen.leaving
        acceptButton: screen.control("PlayBtn")
        acceptText: screen.control("playText")
        declineButton: screen.control("LaterBtn")
        declineText: screen.control("laterText")

        badge: Rectangle {
            anchors.fill: parent
            radius: width / 2
            color: Theme.text
            border.width: 4
            border.color: Theme.gold
            Text {
                anchors.centerIn: parent
                text: screen.control("emojiPic").text
                textFormat: Text.PlainText
                font.family: "Noto Color Emoji"
                font.pixelSize: parent.width * 0.6
            }
            SequentialAnimation on rotation {
                loops: Animation.Infinite
                NumberAnimation { to: 12; duration: 180 }
                NumberAnimation { to: -12; duration: 360 }
                NumberAnimation { to: 0; duration: 180 }
                PauseAnimation { duration: 1600 }
            }
        }
        UiText {
            width: parent.width
            height: parent.height - (fee.visible ? fee.height : 0)
            control: screen.control("msgText")
            wrapMode: Text.WordWrap
            size: Theme.body + 4
            bold: true
        }
        UiText {
            id: fee
            anchors.bottom: parent.bottom
            width: parent.width
            height: 50
            control: screen.control("fee")
            color: Theme.gold
        }
    }
}
