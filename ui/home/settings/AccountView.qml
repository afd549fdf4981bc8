import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// The screen for the player's account: name and portrait, and a card for each way to sign in.
DesignSpace {
    component Login: Card {
        id: login
        property var node
        property string sign

        visible: node.shown
        width: parent.width
        height: 190

        Picture {
            id: mark
            anchors.left: parent.left
            anchors.leftMargin: 32
            anchors.verticalCenter: parent.verticalCenter
            width: 68
            height: width
            name: "signs/" + login.sign + ".png"
        }
        UiText {
            anchors.left: mark.right
            anchors.right: button.left
            anchors.margins: Theme.gap
            height: parent.height
            horizontalAlignment: Text.AlignLeft
            wrapMode: Text.WordWrap
            control: login.node.control("provider")
        }
        UiButton {
            id: button
            anchors.right: parent.right
            anchors.rightMargin: 24
            anchors.verticalCenter: parent.verticalCenter
            width: 350
            height: 132
            control: login.node.control("button")
            caption: login.node.control("label")
            style: login.node.isLinked ? Theme.danger : Theme.positive
            size: Theme.body + 4
        }
    }

    PopupFrame {
        titleControl: screen.control("title")
        closeControl: screen.control("closeBtn")
        emblem: "person"

        Column {
            width: parent.width
            spacing: 32

            SettingPlayer {
                width: parent.width
                node: screen.control("player")
            }
            Login { node: screen.control("FacebookLogin"); sign: "friends" }
            Login { node: screen.control("AppleLogin"); sign: "person" }
            UiText {
                width: parent.width
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.WordWrap
                fontSizeMode: Text.FixedSize
                control: screen.control("benefit")
                size: Theme.body - 2
                color: Theme.secondaryText
            }
        }
    }
}
