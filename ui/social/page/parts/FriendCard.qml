import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A player in a list of friends, with the portrait, the online status, and buttons for actions such as a
// challenge.
//   `friend`: a C++ `FriendRow`.
Card {
    id: card

    property var friend
    readonly property bool isAway: friend.presence === "Away"
    readonly property color presenceColor: friend.presence === "There" ? Theme.green : isAway ? "#8b919c" : Theme.red
    readonly property bool isRequest: friend.what === "Request"

    height: 176
    smooth: false
    chosen: isRequest

    Touch {
        shrinks: null
        height: card.height
        control: card.friend.control("card")
    }
    Avatar {
        id: avatar
        anchors.left: parent.left
        anchors.leftMargin: 18
        anchors.verticalCenter: parent.verticalCenter
        width: 144
        asynchronous: true
        portrait: card.friend.control("ProfilePic").source
        frame: card.friend.control("frameImg").source || "brass"

        Rectangle {
            anchors.right: parent.right
            anchors.bottom: parent.bottom
            anchors.margins: 10
            width: 36
            height: width
            radius: width / 2
            color: card.presenceColor
            border { color: Theme.surface; width: 5 }
        }
    }
    Column {
        id: facts
        anchors.left: avatar.right
        anchors.leftMargin: 18
        anchors.right: buttons.left
        anchors.rightMargin: 12
        anchors.verticalCenter: parent.verticalCenter
        spacing: -4

        UiText {
            width: parent.width
            height: 70
            // By default, an Arabic name would be right-aligned.
            horizontalAlignment: Text.AlignLeft
            control: card.friend.control("Name")
            size: Theme.body + 6
            bold: true
        }
        Row {
            width: parent.width
            height: 50
            spacing: 12

            UiText {
                width: Math.min(implicitWidth, parent.width - coinIcon.width - coinText.width - 2 * parent.spacing)
                height: parent.height
                control: card.friend.control("presenceText")
                size: Theme.small + 2
                color: card.isAway ? Theme.secondaryText : card.presenceColor
            }
            Picture {
                id: coinIcon
                visible: coinText.text !== "" // hidden while the number of coins isn't known
                anchors.verticalCenter: parent.verticalCenter
                width: 40
                height: width
                name: "icons/coin.png"
            }
            UiText {
                id: coinText
                height: parent.height
                control: card.friend.control("coins")
                size: Theme.small + 2
                color: Theme.secondaryText
            }
        }
    }
    Row {
        id: buttons
        anchors.right: parent.right
        anchors.rightMargin: 22
        anchors.verticalCenter: parent.verticalCenter
        spacing: 18

        IconButton {
            width: 122
            face: "red"
            sign: "close"
            control: card.friend.control("RejectBtn")
        }
        IconButton {
            width: 122
            face: "green"
            sign: "check"
            control: card.friend.control("AcceptBtn")
        }
        UiButton {
            width: 306
            height: 118
            size: Theme.body + 2
            style: card.friend.asks ? Theme.positive : card.isAway ? Theme.secondary : Theme.primary
            control: card.friend.control("actionBtn")
            caption: card.friend.control("actionText")
        }
    }
}
