import QtQuick
import "qrc:/ui"
import "qrc:/ui/backend/profile/parts"
import "qrc:/ui/controls"
import "parts"

// The page of the home screen for free rewards: wheels and the daily bonus at the top, and below them the
// rewards for watching videos.
Item {
    id: page

    readonly property real contentWidth: Math.min(width - 2 * Theme.gap, 1120)
    readonly property var offline: screen.control("offline")

    FreeRewards {
        id: free
        anchors.horizontalCenter: parent.horizontalCenter
        y: 20
        width: page.contentWidth
        node: screen.control("freeRewards")
        onPaid: from => flight.fly(from, "icons/coin.png", Purses.coins)
    }
    Card { // a message while no reward is available, for example without a connection
        id: note
        anchors.horizontalCenter: parent.horizontalCenter
        y: free.y + free.height + 20
        width: page.contentWidth
        height: page.offline.shown ? 130 : 0
        visible: page.offline.shown

        Picture {
            id: sign
            anchors.left: parent.left
            anchors.leftMargin: 30
            anchors.verticalCenter: parent.verticalCenter
            width: 64
            height: width
            name: "signs/globe.png"
        }
        UiText {
            anchors.left: sign.right
            anchors.right: parent.right
            anchors.leftMargin: 22
            anchors.rightMargin: 30
            height: parent.height - 8
            wrapMode: Text.WordWrap
            control: page.offline
            size: Theme.small + 2
        }
    }
    Timeline {
        anchors.horizontalCenter: parent.horizontalCenter
        y: note.y + (note.visible ? note.height + 20 : 0)
        width: page.contentWidth
        height: parent.height - y
        controller: screen.control("rewardController")
        onPaid: (from, gems) => flight.fly(from, gems ? "icons/gem.png" : "icons/coin.png", gems ? Purses.gems : Purses.coins)
    }
    CoinFlight {
        id: flight
        parent: Purses.flightLayer || page
    }
}
