import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A bet in a list: its prize, and the button that leads to the table.
//   node: a BetOffer's state
Photo {
    id: row

    required property var node

    height: 300
    name: "cities/" + node.city + ".jpg"

    Row {
        anchors.left: parent.left
        anchors.leftMargin: 36
        anchors.verticalCenter: parent.verticalCenter
        spacing: 14

        Picture {
            anchors.verticalCenter: parent.verticalCenter
            width: 96
            height: width
            name: "icons/coin.png"
        }
        Lettering {
            anchors.verticalCenter: parent.verticalCenter
            text: row.node.control("winAmount").text
            size: Theme.huge
            widest: 240
        }
    }
    TokenCount {
        anchors.left: parent.left
        anchors.leftMargin: 36
        y: 20
        scale: 0.8
        transformOrigin: Item.TopLeft
        control: row.node.control("tokens")
    }
    BetButton {
        id: way
        anchors.right: parent.right
        anchors.rightMargin: 36
        anchors.verticalCenter: parent.verticalCenter
        width: 550
        node: row.node
    }
    Touch {
        control: row.node.control("betBtn")
        moves: way
    }
}
