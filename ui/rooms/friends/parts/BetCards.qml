import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/matchui/chooser/parts"

// A row of cards with the bets for a match with friends. Each card has a picture of its city, or of a pile of
// coins.
//   `node`: a C++ `BetChoice`.
Item {
    id: bets

    property var node
    readonly property var carousel: node.control("cardScrollRect")

    height: 470

    CardRow {
        anchors.fill: parent
        anchors.leftMargin: -24 // extends the row to the frame of the panel
        anchors.rightMargin: -24
        clip: true
        node: bets.carousel
        pitch: 315
        neighbourSize: Qt.size(150, 380)
        model: bets.node.control("cards").rows

        delegate: CardRow.Card {
            id: slot
            z: 1 - distanceFromMiddle // the card in the middle covers a part of its neighbours

            Photo {
                anchors.centerIn: parent
                width: 440
                height: 430
                name: slot.node.city ? "cities/" + slot.node.city + ".jpg" : "shop/coins-" + Math.min(5, slot.index + 1) + ".jpg"
                decodedWidth: 660
                shadeOpacity: 1
                scale: 1 - 0.16 * slot.distanceFromMiddle
                opacity: Math.max(0, 1 - 0.55 * Math.abs(slot.offsetFromMiddle))

                Rectangle { // golden frame around the selected card
                    anchors.fill: parent
                    visible: slot.distanceFromMiddle < 0.5
                    color: "transparent"
                    radius: 32
                    border { color: Theme.gold; width: 5 }
                }
            }
            // Text on a card. It is visible only on the middle card, because the arrow buttons would cover it
            // on the others.
            Item {
                anchors.centerIn: parent
                width: 440
                height: 430
                scale: 1 - 0.16 * slot.distanceFromMiddle
                opacity: 1 - slot.distanceFromMiddle

                UiText {
                    anchors.horizontalCenter: parent.horizontalCenter
                    y: 262
                    width: parent.width - 64
                    height: 84
                    horizontalAlignment: Text.AlignHCenter
                    control: slot.node.control("text")
                    size: Theme.heading + 2
                    bold: true // bold and white, to be readable on a golden picture
                    style: Text.Raised
                    styleColor: "#c0000000"
                }
                UiText {
                    anchors.horizontalCenter: parent.horizontalCenter
                    y: 340
                    width: parent.width - 64
                    height: 56
                    horizontalAlignment: Text.AlignHCenter
                    control: slot.node.control("prize")
                    size: Theme.body - 2
                }
            }
        }
    }
    IconButton {
        anchors.left: parent.left
        anchors.leftMargin: -18
        anchors.verticalCenter: parent.verticalCenter
        width: 112
        sign: "back"
        control: bets.carousel.control("LeftButton")
    }
    IconButton {
        anchors.right: parent.right
        anchors.rightMargin: -18
        anchors.verticalCenter: parent.verticalCenter
        width: 112
        sign: "forward"
        control: bets.carousel.control("RightButton")
    }
}
