import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/matchui/chooser/parts"

// The bets to choose from, each a card with a pile of coins that grows with it.
//   node: a BetChoice's state
Item {
    id: bets

    property var node
    readonly property var carousel: node.control("cardScrollRect")

    height: 470

    CardRow {
        id: row
        anchors.fill: parent
        anchors.leftMargin: -24 // up to the panel's frame
        anchors.rightMargin: -24
        clip: true
        node: bets.carousel
        pitch: 315
        beside: Qt.size(110, 380)
        model: bets.node.control("cards").rows

        delegate: Item {
            id: slot
            required property var node
            required property int index
            readonly property real distance: Math.abs(row.place(slot))
            readonly property real away: Math.min(1, distance)

            width: row.pitch
            height: row.height
            z: 1 - away // the neighbours lie half under it

            Card {
                anchors.centerIn: parent
                width: 440
                height: 430
                chosen: slot.away < 0.5
                scale: 1 - 0.16 * slot.away
                opacity: Math.max(0, 1 - 0.55 * slot.distance)
            }
            Item { // what stands on it shows when it is in the middle: the arrows lie over its neighbours
                anchors.centerIn: parent
                width: 440
                height: 430
                scale: 1 - 0.16 * slot.away
                opacity: 1 - slot.away

                Item { // from one coin to three piles of three
                    anchors.horizontalCenter: parent.horizontalCenter
                    y: 30
                    height: 210

                    Repeater {
                        model: Math.min(9, slot.index + 1)
                        Picture {
                            required property int index
                            readonly property int pile: Math.floor(index / 3)
                            readonly property int piles: Math.ceil(Math.min(9, slot.index + 1) / 3)
                            x: (pile - (piles - 1) / 2) * 128 - width / 2
                            y: parent.height - height - (index % 3) * 24
                            width: 146
                            height: width
                            name: "icons/coin.png"
                        }
                    }
                }
                UiText {
                    anchors.horizontalCenter: parent.horizontalCenter
                    y: 244
                    width: parent.width - 48
                    height: 90
                    horizontalAlignment: Text.AlignHCenter
                    control: slot.node.control("text")
                    size: Theme.heading + 2
                    strong: true
                    color: Theme.gold
                }
                UiText {
                    anchors.horizontalCenter: parent.horizontalCenter
                    y: 338
                    width: parent.width - 56
                    height: 56
                    horizontalAlignment: Text.AlignHCenter
                    control: slot.node.control("prize")
                    size: Theme.body - 2
                    color: Theme.quiet
                }
            }
        }
    }
    IconButton {
        x: -18
        anchors.verticalCenter: parent.verticalCenter
        width: 112
        sign: "back"
        control: bets.carousel.control("LeftButton")
    }
    IconButton {
        x: parent.width - width + 18
        anchors.verticalCenter: parent.verticalCenter
        width: 112
        sign: "forward"
        control: bets.carousel.control("RightButton")
    }
}
