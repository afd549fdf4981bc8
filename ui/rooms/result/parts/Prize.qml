import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The winner's prize on a golden ribbon.
//   `amount`, `experience`: C++ `Text` objects with the coins and the experience.
//   `noCoinsText`: a C++ `Text` for a win without coins.
//   `boosted`: true if a booster has doubled the experience.
//   `open`: true to let the prize pop up.
//   `coin`, `xp`: the items from which the coins and the experience fly to the player.
Picture {
    id: prize

    property var amount
    property var noCoinsText
    property var experience
    property bool boosted: false
    property bool open: false
    readonly property alias coin: coin
    readonly property alias xp: xp

    width: 546
    height: 126
    name: "ui/ribbon-gold.png"

    component PrizeText: UiText {
        height: 88
        bold: true
        color: "#5c0716"
        style: Text.Raised
        styleColor: "#90fff4d0"
    }

    SequentialAnimation {
        running: prize.open
        NumberAnimation { target: amounts; property: "scale"; to: 1.2; duration: 300; easing.type: Easing.OutQuad }
        NumberAnimation { target: amounts; property: "scale"; to: 0.9; duration: 200 }
        NumberAnimation { target: amounts; property: "scale"; to: 1; duration: 200 }
    }
    Row {
        id: amounts
        scale: 0
        anchors.horizontalCenter: parent.horizontalCenter
        y: 7
        height: 88
        spacing: 12

        Picture {
            id: coin
            anchors.verticalCenter: parent.verticalCenter
            visible: prize.amount.shown
            width: xp.visible ? 92 : 108
            height: width
            name: "icons/coin.png"
        }
        PrizeText {
            control: prize.amount
            size: xp.visible ? Theme.heading + 4 : Theme.title + 8
        }
        PrizeText {
            width: xp.visible ? 280 : 420
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.WordWrap
            control: prize.noCoinsText
            size: Theme.body
        }
        PrizeText {
            id: xp
            control: prize.experience
            size: Theme.body
        }
    }
    Doubled {
        anchors.right: parent.right
        anchors.rightMargin: 26
        y: 74 // label at the lower edge, because the rank in the league is above
        visible: prize.boosted
    }
}
