import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/competition/parts"
import "qrc:/ui/social/page/parts"

// The leaderboards, with tabs to choose the group of players and the period.
//   `node`: a C++ `LeaderBoardUIHandler`.
//   `rowWidth`: the width of the rows.
Item {
    id: view

    property var node
    property real rowWidth

    visible: node.shown

    Segments {
        id: tabs
        anchors.horizontalCenter: parent.horizontalCenter
        y: 8
        width: view.rowWidth
        height: 112

        Repeater {
            model: view.node.control("tabs").rows
            Segment {
                required property var node
                required property int index
                visible: node.shown
                width: tabs.segmentWidth
                height: tabs.height
                control: node.control("btn")
                caption: node.control("title")
                chosen: index === view.node.current_LeaderBoard
            }
        }
    }
    Item {
        id: friends
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.top: tabs.bottom
        width: view.rowWidth - 32
        height: visible ? 124 : 0
        visible: view.node.control("invites").shown && !view.node.control("message").shown

        UiText {
            anchors.left: parent.left
            anchors.right: buttons.left
            anchors.rightMargin: 24
            anchors.verticalCenter: buttons.verticalCenter
            height: 92
            horizontalAlignment: Text.AlignLeft
            wrapMode: Text.WordWrap
            control: view.node.control("inviteText")
            color: Theme.secondaryText
        }
        InviteRow {
            id: buttons
            anchors.right: parent.right
            anchors.bottom: parent.bottom
            node: view.node.control("invites")
        }
    }
    RankView {
        anchors.top: friends.bottom
        anchors.topMargin: 20
        anchors.bottom: parent.bottom
        anchors.bottomMargin: 16
        width: parent.width
        rowWidth: view.rowWidth
        node: view.node.control("list")
    }
    NoList {
        anchors.centerIn: parent
        message: view.node.control("message")
        caption: view.node.control("actionText")
        action: view.node.control("action")

        InviteRow {
            anchors.horizontalCenter: parent.horizontalCenter
            node: view.node.control("invites")
            size: 148
        }
    }
    Spinner {
        anchors.centerIn: parent
        visible: view.node.control("loading").shown
    }
}
