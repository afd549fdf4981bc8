import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A list of who has won most. The player's own row lies over the edge behind which his place is.
//   node: a RankList's state    room: how wide its rows are    icons: as a RankCard has them
//   ground: what it lies on    numbered: as a RankCard has it
Item {
    id: view

    property var node
    property real room: width
    property var icons: ["icons/coin.png", "icons/gem.png"]
    property color ground: Theme.night
    property bool numbered: false

    LongList {
        id: list
        anchors.fill: parent
        node: view.node

        Podium {
            anchors.horizontalCenter: parent.horizontalCenter
            width: Math.min(view.room, 1000)
            height: 640
            winners: view.node.control("topWinnerDatas").rows
            icons: view.icons
        }
        Repeater {
            model: view.node.control("rows").rows
            RankCard {
                required property var node
                row: node
                icons: view.icons
                numbered: view.numbered
                x: Math.round((list.width - view.room) / 2)
                y: node.top
                width: view.room
                visible: node.shown
            }
        }
        Repeater { // within the list, so that a finger on it moves that
            model: view.node.control("own").rows
            Item {
                id: pinned
                required property var node
                readonly property bool above: view.node.edge === "Top"

                x: Math.round((list.width - width) / 2)
                y: list.scrolled + (above ? 0 : list.height - height)
                z: 1
                width: view.room
                height: 140
                visible: view.node.edge !== "None"

                Rectangle { // what goes by beneath it fades away
                    anchors.horizontalCenter: parent.horizontalCenter
                    y: pinned.above ? 0 : -60
                    width: view.width
                    height: parent.height + 60
                    gradient: Gradient {
                        GradientStop { position: pinned.above ? 1 : 0; color: Qt.alpha(view.ground, 0) }
                        GradientStop { position: 0.5; color: Qt.alpha(view.ground, 0.88) }
                        GradientStop { position: pinned.above ? 0 : 1; color: Qt.alpha(view.ground, 0.94) }
                    }
                }
                RankCard {
                    row: pinned.node
                    icons: view.icons
                    numbered: view.numbered
                    width: parent.width
                }
            }
        }
    }
}
