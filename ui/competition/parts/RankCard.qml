import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A player's row in a ranking: rank, portrait, name, coins, and the prize for the rank.
//   `row`: a C++ `RankRow`.
//   `icons`: the icon of the coins, and the icon of the prize.
//   `showsNumbers`: if true, the medals of the first three ranks show their number instead of a cup.
Card {
    id: card

    property var row
    property var icons: ["icons/coin.png", "icons/gem.png"]
    property bool showsNumbers: false
    readonly property var medals: ["#f4c566", "#cdd8ea", "#d39260"]
    readonly property bool hasMedal: row.rank > 0 && row.rank <= 3

    height: 140
    smooth: false
    chosen: row.isOwn

    Touch {
        shrinks: null
        minimumSize: 140
        control: card.row.control("card")
    }
    Item {
        id: rankMark
        anchors.left: parent.left
        anchors.leftMargin: 18
        width: 104
        height: parent.height

        Rectangle {
            anchors.centerIn: parent
            visible: card.hasMedal
            width: 82
            height: width
            radius: width / 2
            color: card.hasMedal ? card.medals[card.row.rank - 1] : Theme.border
            border { width: 5; color: Qt.lighter(color, 1.25) }

            Picture {
                anchors.centerIn: parent
                visible: !card.showsNumbers
                width: 48
                height: width
                name: "signs/dark/trophy.png"
            }
        }
        UiText {
            anchors.fill: parent
            visible: !card.hasMedal || card.showsNumbers
            horizontalAlignment: Text.AlignHCenter
            text: card.row.rank > 0 ? card.row.rank : "–"
            size: Theme.body + (card.hasMedal ? 8 : 4)
            bold: true
            color: card.hasMedal ? Theme.textOnGold : Theme.text
        }
    }
    Avatar {
        id: avatar
        anchors.left: rankMark.right
        anchors.leftMargin: 6
        anchors.verticalCenter: parent.verticalCenter
        width: 116
        asynchronous: true
        level: card.row.level
        portrait: card.row.control("portrait").source
        frame: card.row.control("frame").source || "brass"
    }
    Row {
        id: nameRow
        anchors.left: avatar.right
        anchors.leftMargin: 22
        anchors.right: zoneArrow.left
        anchors.rightMargin: 14
        height: parent.height
        spacing: 14

        UiText {
            width: Math.min(implicitWidth, nameRow.width - (flag.visible ? flag.width + 14 : 0))
            height: parent.height
            // Otherwise Qt would align Arabic names to the right, away from the portrait.
            horizontalAlignment: Text.AlignLeft
            control: card.row.control("name")
            size: Theme.body + 4
            bold: true
        }
        UiText {
            id: flag
            height: parent.height
            control: card.row.control("flag")
            size: Theme.body
        }
    }
    Column {
        id: amounts
        anchors.right: parent.right
        anchors.rightMargin: 26
        anchors.verticalCenter: parent.verticalCenter
        width: 206
        spacing: 2

        Amount { control: card.row.control("coins"); icon: card.icons[0]; strong: true }
        Amount { control: card.row.control("gems"); icon: card.icons[1]; color: "#8fd8ff" }
    }
    Rectangle { // an arrow if the player will be promoted or relegated at the end of the week
        id: zoneArrow
        anchors.right: amounts.left
        anchors.verticalCenter: parent.verticalCenter
        visible: card.row.zone !== "Stays"
        width: visible ? 46 : 0
        height: 46
        radius: 23
        color: card.row.zone === "Up" ? Theme.green : Theme.red

        Picture {
            anchors.centerIn: parent
            width: 30
            height: width
            rotation: card.row.zone === "Up" ? 180 : 0
            name: "signs/down.png"
        }
    }
}
