import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "../page/parts"

// Popup with a list of friends whom the player can invite to a private room.
DesignSpace {
    PopupFrame {
        id: popup
        titleControl: screen.control("title")
        closeControl: screen.control("closeBtn")
        emblem: "friends"
        panelWidth: 1020

        Scroller {
            width: parent.width
            height: Math.min(list.height, popup.height - 560)

            Column {
                id: list
                width: parent.width
                spacing: 16
                Repeater {
                    model: screen.control("friends").rows
                    FriendCard {
                        required property var node
                        width: parent.width
                        friend: node
                    }
                }
            }
        }
        Column { // shown if there are no friends to invite
            visible: screen.control("emptyText").shown
            width: parent.width
            spacing: 20

            Picture {
                anchors.horizontalCenter: parent.horizontalCenter
                width: 170
                height: width
                name: "signs/friends.png"
                opacity: 0.5
            }
            UiText {
                width: parent.width
                height: 170
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.WordWrap
                control: screen.control("emptyText")
            }
        }
    }
}
