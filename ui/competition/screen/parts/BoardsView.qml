import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/competition/parts"

// The boards: whose, since when, and who leads them.
//   node: a LeaderBoardUIHandler's state    room: how wide its rows are
Item {
    id: view

    property var node
    property real room

    visible: node.shown

    Segments {
        id: tabs
        anchors.horizontalCenter: parent.horizontalCenter
        y: 8
        width: view.room
        height: 112

        Repeater {
            model: view.node.control("tabs").rows
            Segment {
                required property var node
                required property int index
                visible: node.shown
                width: tabs.share
                height: tabs.height
                control: node.control("btn")
                caption: node.control("title")
                chosen: index === view.node.current_LeaderBoard
            }
        }
    }
    RankView {
        anchors.top: tabs.bottom
        anchors.topMargin: 20
        anchors.bottom: parent.bottom
        anchors.bottomMargin: 16
        width: parent.width
        room: view.room
        node: view.node.control("list")
    }
    NoList {
        anchors.centerIn: parent
        message: view.node.control("message")
        caption: view.node.control("actionText")
        action: view.node.control("action")
    }
    Spinner {
        anchors.centerIn: parent
        visible: view.node.control("loading").shown
    }
}
