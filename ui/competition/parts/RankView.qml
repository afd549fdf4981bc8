import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A ranking that scrolls. The player's own row never scrolls out of view: it stops at the edge of the list.
//   `node`: a C++ `RankList`.
//   `rowWidth`: the width of the rows.
//   `icons`, `showsNumbers`: see `RankCard`.
//   `backgroundColor`: the colour behind the list.
Item {
    id: view

    property var node
    property real rowWidth: width
    property var icons: ["icons/coin.png", "icons/gem.png"]
    property color backgroundColor: Theme.night
    property bool showsNumbers: false

    LongList {
        id: list
        anchors.fill: parent
        node: view.node

        Podium {
            anchors.horizontalCenter: parent.horizontalCenter
            width: Math.min(view.rowWidth, 1000)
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
                showsNumbers: view.showsNumbers
                x: Math.round((list.width - view.rowWidth) / 2)
                y: node.top
                width: view.rowWidth
                visible: node.shown
            }
        }
        // The player's own row, pinned to an edge. It is a child of the list, so that the list also scrolls
        // when a finger drags this row.
        Repeater {
            model: view.node.control("own").rows
            Item {
                id: pinned
                required property var node
                readonly property bool above: view.node.edge === "Top"

                x: Math.round((list.width - width) / 2)
                y: list.scrollPosition + (above ? 0 : list.height - height)
                z: 1
                width: view.rowWidth
                height: 140
                visible: view.node.edge !== "None"

                Rectangle { // fades out the rows that scroll below the pinned row
                    anchors.horizontalCenter: parent.horizontalCenter
                    y: pinned.above ? 0 : -60
                    width: view.width
                    height: parent.height + 60
                    gradient: Gradient {
                        GradientStop { position: pinned.above ? 1 : 0; color: Qt.alpha(view.backgroundColor, 0) }
                        GradientStop { position: 0.5; color: Qt.alpha(view.backgroundColor, 0.88) }
                        GradientStop { position: pinned.above ? 0 : 1; color: Qt.alpha(view.backgroundColor, 0.94) }
                    }
                }
                RankCard {
                    row: pinned.node
                    icons: view.icons
                    showsNumbers: view.showsNumbers
                    width: parent.width
                }
            }
        }
    }
}
