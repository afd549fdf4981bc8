import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The bar above the list of friends. It shows the number of friends and the limit, and has buttons to invite
// others.
//   `node`: a C++ `Friends`.
Item {
    id: bar

    property var node

    height: 92

    Counter {
        anchors.left: parent.left
        anchors.leftMargin: 16
        anchors.verticalCenter: parent.verticalCenter
        width: 280
        height: 84
        icon: bar.node.currentTab === "Recent" ? "signs/clock.png" : "signs/friends.png"
        control: bar.node.control("places")
        plusControl: bar.node.control("addMore")
        showsPlus: plusControl.shown
    }
    InviteRow {
        anchors.right: parent.right
        node: bar.node.control("invites")
    }
}
