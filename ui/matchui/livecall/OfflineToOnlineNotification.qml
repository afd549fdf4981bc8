import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Somebody asks the player over to a live match. The ring round the portrait says how long they wait.
DesignSpace {
    id: view

    Card {
        id: card

        property bool here: false

        anchors.horizontalCenter: parent.horizontalCenter
        y: here && !screen.leaving ? 36 : -height - 60
        width: 1000
        height: 350
        chosen: true
        Component.onCompleted: here = true
        Behavior on y {
            NumberAnimation { duration: 1000; easing.type: screen.leaving ? Easing.InBack : Easing.OutBack; easing.overshoot: 1 }
        }
        MouseArea { anchors.fill: parent }

        Item {
            id: face
            anchors.left: parent.left
            anchors.leftMargin: 36
            anchors.verticalCenter: parent.verticalCenter
            width: 230
            height: width

            Avatar {
                id: avatar
                anchors.fill: parent
                portrait: screen.control("ProfilePic").source
                active: true
                NumberAnimation on time { from: 1; to: 0; duration: screen.stay * 1000 }
            }
            Rectangle {
                anchors.right: parent.right
                anchors.bottom: parent.bottom
                width: 84
                height: width
                radius: width / 2
                color: Theme.text
                border.width: 4
                border.color: Theme.gold
                Text {
                    anchors.centerIn: parent
                    text: screen.control("emojiPic").text
                    textFormat: Text.PlainText
                    font.family: "Noto Color Emoji"
                    font.pixelSize: 50
                }
                SequentialAnimation on rotation {
                    loops: Animation.Infinite
                    NumberAnimation { to: 12; duration: 180 }
                    NumberAnimation { to: -12; duration: 360 }
                    NumberAnimation { to: 0; duration: 180 }
                    PauseAnimation { duration: 1600 }
                }
            }
        }
        UiText {
            id: words
            anchors.left: face.right
            anchors.leftMargin: 32
            anchors.right: parent.right
            anchors.rightMargin: 40
            y: 26
            height: 128
            control: screen.control("msgText")
            wrapMode: Text.WordWrap
            size: Theme.body + 4
            strong: true
        }
        Row {
            anchors.left: words.left
            anchors.bottom: parent.bottom
            anchors.bottomMargin: 30
            spacing: Theme.gap
            UiButton {
                width: 330
                style: Theme.positive
                control: screen.control("PlayBtn")
                caption: screen.control("playText")
            }
            UiButton {
                width: 290
                style: Theme.secondary
                control: screen.control("LaterBtn")
                caption: screen.control("laterText")
            }
        }
    }
}
