import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Above the list: how many places are taken; on the other side the ways to invite.
//   node: the page's state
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
        moreControl: bar.node.control("addMore")
        more: moreControl.shown
    }
    Row {
        anchors.right: parent.right
        height: parent.height
        spacing: 16

        IconButton {
            width: 92
            sign: "chat"
            face: "green"
            control: bar.node.control("Invite_On_Whatsapp")
        }
        IconButton {
            width: 92
            sign: "share"
            control: bar.node.control("Invite_to_All")
        }
    }
}
