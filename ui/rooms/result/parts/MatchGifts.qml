import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A row with everything that a match brings besides the prize: a chest, coins for the money box, and the
// player's rank in the league. If the player gets no chest, a text above the row tells the reason.
//   `node`: a C++ `ResultGifts`.
//   `hasChestArrived`: true once the won chest has flown into this row.
//   `chestTarget`: the item to which the chest flies.
//   `filled`: true if the row has any content.
Item {
    id: gifts

    property var node
    property bool hasChestArrived
    readonly property alias chestTarget: chest
    readonly property bool hasSavedCoins: node.control("saved").shown
    readonly property bool filled: node.chest !== "" || hasSavedCoins || node.control("leagueBtn").shown || node.control("noChest").shown

    height: row.height + (noChest.visible ? 58 : 0)

    UiText {
        id: noChest
        x: 12
        y: -4
        width: parent.width - 24
        height: 52
        horizontalAlignment: Text.AlignHCenter
        control: gifts.node.control("noChest")
        size: Theme.small
    }
    Row {
        id: row
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.bottom: parent.bottom
        height: 104
        // Three gifts must be closer together to fit into the player's card.
        spacing: league.visible && gifts.hasSavedCoins && chest.visible ? 14 : 28

        ChestLook {
            id: chest
            visible: gifts.node.chest !== ""
            opacity: gifts.hasChestArrived ? 1 : 0
            width: 116
            height: 104
            kind: gifts.node.chest
        }
        Item {
            anchors.verticalCenter: parent.verticalCenter
            visible: gifts.hasSavedCoins
            width: 226
            height: 72

            NinePatch {
                id: purse
                anchors.fill: parent
                name: "well"
                slice: 58
                sourceHeight: 120
            }
            UiText {
                anchors.fill: parent
                anchors.leftMargin: 92
                anchors.rightMargin: 14
                horizontalAlignment: Text.AlignHCenter
                control: gifts.node.control("saved")
                size: Theme.body
                bold: true
            }
            Picture {
                id: box
                anchors.left: parent.left
                anchors.leftMargin: -16
                y: purse.height - height + 10
                width: 118
                height: width * 460 / 640
                name: gifts.node.control("box").source
                mirror: gifts.LayoutMirroring.enabled // the money box faces away from the number
                transformOrigin: Item.Bottom
            }
            Picture { // a coin that falls into the money box
                id: coin
                property real fallProgress: 1
                x: box.x + box.width * (box.mirror ? 0.34 : 0.66) - width / 2
                y: box.y - 90 + 96 * fallProgress
                width: 42
                height: width
                visible: fallProgress < 1
                name: "icons/coin.png"
            }
            SequentialAnimation {
                running: gifts.hasSavedCoins
                loops: 4
                NumberAnimation { target: coin; property: "fallProgress"; from: 0; to: 1; duration: 260; easing.type: Easing.InQuad }
                NumberAnimation { target: box; property: "scale"; to: 1.1; duration: 50 }
                NumberAnimation { target: box; property: "scale"; to: 1; duration: 90 }
            }
        }
        LeagueRank {
            id: league
            node: gifts.node
        }
    }
}
