import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The card of a stake that the player can choose.
//   `amount`: the C++ `Text` of the stake.
//   `coinCount`: the number of coins in the picture, from 1 to 6.
//   `chosen`: true if this stake is chosen.
//   `control`: a C++ `Button`.
Item {
    id: card

    property var amount
    property int coinCount: 1
    property bool chosen: false
    property var control: null

    opacity: !control || control.interactable ? 1 : 0.45
    Behavior on opacity { NumberAnimation { duration: Theme.longDuration } }

    Card {
        anchors.fill: parent
        chosen: card.chosen
    }
    Picture {
        x: 14
        anchors.verticalCenter: parent.verticalCenter
        width: Math.min(parent.height - 24, parent.width * 0.44)
        height: width
        name: "rewards/coins-" + card.coinCount + ".png"
    }
    UiText {
        x: parent.width * 0.48
        width: parent.width - x - 18
        height: parent.height
        horizontalAlignment: Text.AlignHCenter
        text: card.amount.text
        size: Theme.title
        bold: true
        color: card.chosen ? Theme.gold : Theme.text
    }
    Picture {
        anchors.horizontalCenter: parent.right
        anchors.verticalCenter: parent.top
        anchors.horizontalCenterOffset: -14
        anchors.verticalCenterOffset: 14
        visible: card.chosen
        width: 70
        height: width
        name: "ui/round-green.png"
        Picture {
            anchors.centerIn: parent
            width: 40
            height: width
            name: "signs/check.png"
        }
    }
    Touch { control: card.control }
}
