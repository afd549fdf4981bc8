import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// What the match brings besides its prize, in a row: the chest, or why there is none, what has gone into the money box,
// and the player's place in his league.
//   node: the result's gifts    settled: the chest has come to its place    spot: which is this
Item {
    id: gifts

    property var node
    property bool settled
    readonly property alias spot: chest
    readonly property bool saved: node.control("saved").shown

    height: 104

    Row {
        id: row
        anchors.centerIn: parent
        height: parent.height
        spacing: place.visible && gifts.saved && (chest.visible || noChest.visible) ? 14 : 28 // the box looks out of its well

        ChestLook {
            id: chest
            visible: gifts.node.chest !== ""
            opacity: gifts.settled ? 1 : 0
            width: 116
            height: 104
            kind: gifts.node.chest
        }
        UiText {
            id: noChest
            anchors.verticalCenter: parent.verticalCenter
            // What the others leave.
            width: Math.min(212, gifts.width - 24 - (gifts.saved ? purse.width + row.spacing : 0) - (place.visible ? place.width + row.spacing : 0))
            height: parent.height
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.WordWrap
            control: gifts.node.control("noChest")
            size: Theme.small
            style: Text.Outline
            styleColor: Theme.night
        }
        Item {
            anchors.verticalCenter: parent.verticalCenter
            visible: gifts.saved
            width: 226
            height: 72

            NinePatch {
                id: purse
                anchors.fill: parent
                name: "well"
                slice: 58
                tall: 120
            }
            UiText {
                anchors.fill: parent
                anchors.leftMargin: 92
                anchors.rightMargin: 14
                horizontalAlignment: Text.AlignHCenter
                control: gifts.node.control("saved")
                size: Theme.body
                strong: true
            }
            Picture {
                id: box
                anchors.left: parent.left
                anchors.leftMargin: -16
                y: purse.height - height + 10
                width: 118
                height: width * 460 / 640
                name: gifts.node.control("box").source
                transformOrigin: Item.Bottom
            }
            Picture { // one of them, on its way
                id: coin
                property real way: 1
                x: box.x + box.width * 0.66 - width / 2
                y: box.y - 90 + 96 * way
                width: 42
                height: width
                visible: way < 1
                name: "icons/coin.png"
            }
            SequentialAnimation {
                running: gifts.saved
                loops: 3
                NumberAnimation { target: coin; property: "way"; from: 0; to: 1; duration: 260; easing.type: Easing.InQuad }
                NumberAnimation { target: box; property: "scale"; to: 1.1; duration: 50 }
                NumberAnimation { target: box; property: "scale"; to: 1; duration: 90 }
            }
        }
        LeaguePlace {
            id: place
            node: gifts.node
        }
    }
}
