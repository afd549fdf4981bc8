import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A row in the list of bets, with the prize and the button that starts the search for a match.
//   `node`: a C++ `BetOffer`.
//   `isPlain`: true to hide the number of tokens.
Photo {
    id: row

    required property var node
    property bool isPlain: false
    readonly property color textColor: ({ india: "#491107", singapore: "#213a00", france: "#472d02", london: "#3f0517" })[node.city] || Theme.textOnGold

    height: 300
    name: "cities/" + node.city + ".jpg"

    NinePatch { // light wood, on which dark text is readable
        anchors.left: parent.left
        anchors.leftMargin: 26
        anchors.verticalCenter: parent.verticalCenter
        visible: !row.isPlain
        width: 380
        height: 216
        name: "tray"
        slice: 44
    }
    Row {
        anchors.left: parent.left
        anchors.leftMargin: row.isPlain ? 36 : 48
        anchors.verticalCenter: parent.verticalCenter
        anchors.verticalCenterOffset: row.isPlain ? 0 : -32
        spacing: 14

        Picture {
            anchors.verticalCenter: parent.verticalCenter
            width: 96
            height: width
            name: "icons/coin.png"
        }
        Lettering {
            anchors.verticalCenter: parent.verticalCenter
            visible: row.isPlain
            text: row.node.control("winAmount").text
            size: Theme.huge
            maximumWidth: 240
        }
        UiText {
            width: 226
            height: 110
            visible: !row.isPlain
            horizontalAlignment: Text.AlignLeft
            text: row.node.control("winAmount").text
            size: Theme.huge - 10
            bold: true
            color: row.textColor
        }
    }
    Row { // number of tokens of each colour
        anchors.left: parent.left
        anchors.leftMargin: 66
        y: 184
        height: 56
        visible: !row.isPlain
        spacing: 14

        Item {
            width: 84
            height: parent.height
            TokenFace { x: 28; y: 28; diameter: 50; kind: "white" }
            TokenFace { x: 56; y: 28; diameter: 50; kind: "black" }
        }
        UiText {
            height: parent.height
            text: row.node.control("tokens").text
            size: Theme.heading
            bold: true
            color: row.textColor
        }
    }
    BetButton {
        id: betButton
        anchors.right: parent.right
        anchors.rightMargin: 36
        anchors.verticalCenter: parent.verticalCenter
        width: 550
        node: row.node
    }
    Touch {
        control: row.node.control("betBtn")
        shrinks: betButton
    }
}
