import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// The friends' page of the home screen, with its tabs, the number of friends, and the list.
Item {
    id: page

    readonly property real contentWidth: Math.min(width - 2 * Theme.gap, 1120)

    FriendTabs {
        id: tabs
        anchors.horizontalCenter: parent.horizontalCenter
        y: 36 // leaves space for the labels at the lower edge of the bar above
        width: page.contentWidth
        tabs: screen.control("tabs").rows
        currentTab: screen.currentTab
    }
    FriendsBar {
        id: bar
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.top: tabs.bottom
        anchors.topMargin: 16
        width: page.contentWidth
        node: screen
    }
    LongList {
        id: list
        anchors.top: bar.bottom
        anchors.topMargin: 14
        anchors.bottom: parent.bottom
        width: parent.width
        node: screen.control("list")

        Repeater {
            model: list.node.control("rows").rows
            FriendCard {
                required property var node
                friend: node
                x: Math.round((list.width - page.contentWidth) / 2)
                y: node.top
                width: page.contentWidth
                visible: node.shown
                Behavior on y {
                    enabled: friend.glides
                    NumberAnimation { duration: Theme.longDuration; easing.type: Theme.easeIn }
                }
            }
        }
    }
    FriendsInfo {
        anchors.horizontalCenter: parent.horizontalCenter
        y: list.y + list.node.length + Math.max(0, availableHeight - height) * 0.4
        width: Math.min(page.contentWidth, 960)
        availableHeight: list.height - list.node.length
        node: screen.control("infoPanel")
    }
}
