import QtQuick
import "qrc:/ui"
import "qrc:/ui/backend/profile/parts"
import "qrc:/ui/controls"
import "parts"

// The bets as a list, under what the player has.
DesignSpace {
    Backdrop { name: "back/lamp.jpg" }
    Scroller {
        id: list
        anchors.top: bar.bottom
        anchors.bottom: foot.top
        anchors.horizontalCenter: parent.horizontalCenter
        width: Math.min(parent.width, 1160)
        Component.onCompleted: if (rooms.count > 0) reveal(rooms.itemAt(screen.suited))

        Column {
            x: 40
            width: parent.width - 80
            topPadding: 40
            bottomPadding: 40
            spacing: 30

            Repeater {
                id: rooms
                model: screen.control("rooms").rows
                BetRow { width: list.width - 80 }
            }
        }
    }
    ProfileBar {
        id: bar
        width: parent.width
        node: screen.control("topBar")
    }
    Item {
        id: foot
        anchors.bottom: parent.bottom
        width: parent.width
        height: 180

        Band {
            anchors.fill: parent
            above: true
        }
        IconButton {
            anchors.left: parent.left
            anchors.leftMargin: Theme.margin
            anchors.verticalCenter: parent.verticalCenter
            width: 124
            sign: "back"
            control: screen.control("BackBtn")
        }
    }
}
