import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The buttons of an online match for emojis, quick messages and chat. Buttons for gifts are added to the
// players' panels.
//   `node`: a C++ `MatchTalk`.
Row {
    id: talk

    property var node

    visible: node.shown
    spacing: 24

    Item {
        Repeater {
            model: talk.node.control("gifts").rows
            Item {
                id: row
                required property var node
                GiftSlot { node: row.node }
            }
        }
    }
    IconButton {
        sign: "emoji"
        face: talk.node.isSmileCalloutEnabled ? "gold" : "blue"
        control: talk.node.control("emoji_Button")
    }
    IconButton { // opens the quick messages
        id: quickMessages
        sign: "chat"
        control: talk.node.control("textChatBtn")

        Picture {
            x: quickMessages.width * 0.6
            y: x
            width: quickMessages.width * 0.4
            height: width
            name: "ui/round-gold.png"

            Picture {
                anchors.centerIn: parent
                width: parent.width * 0.6
                height: width
                name: "signs/dark/bolt.png"
            }
        }
    }
    IconButton {
        sign: "chat"
        control: talk.node.control("chatBtn")

        Rectangle { // red dot that marks unread chat messages
            id: unreadMark
            anchors.right: parent.right
            anchors.rightMargin: 8
            y: 8
            visible: talk.node.MsgNotify
            width: 40
            height: width
            radius: width / 2
            color: Theme.red
            border.color: "#fff1dc"
            border.width: 4
            NumberAnimation {
                running: unreadMark.visible
                target: unreadMark
                property: "scale"
                from: 0
                to: 1
                duration: Theme.longDuration
                easing.type: Theme.spring
            }
        }
    }
}
