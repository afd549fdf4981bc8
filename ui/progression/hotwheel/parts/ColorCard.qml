import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The card of a colour to bet on.
//   `color`: "purple", "golden" or "pink".
//   `multiplier`: a C++ `Text` with the multiplier.
//   `betText`: a C++ `Text` with the player's bet.
//   `buttonText`: a C++ `Text` for the button, such as "Bet 500".
//   `hasBet`: true if the player has bet on this colour.
//   `portrait`, `frame`: the player's portrait and its frame.
//   `isWinner`: true if this colour has won.
//   `isDimmed`: true to dim the card.
//   `control`: a C++ `Button`.
Item {
    id: card

    property string color
    property var multiplier
    property var betText
    property var buttonText
    property string portrait: "avatars/tiger.png"
    property string frame: "brass"
    property bool isWinner: false
    property bool isDimmed: false
    property var control: null
    property bool hasBet: false
    // The area for coins, in the card's own coordinates.
    readonly property rect coinArea: Qt.rect(22, 136, width - 44, height - 136 - 118)

    opacity: isDimmed ? 0.45 : 1
    Behavior on opacity { NumberAnimation { duration: Theme.longDuration } }

    NinePatch {
        anchors.fill: parent
        name: "stake-" + card.color
        slice: 70
        margin: 20
    }
    Picture {
        x: 24
        y: 20
        width: 104
        height: width
        name: "wheel/token-" + card.color + ".png"
    }
    UiText {
        x: 134
        y: 20
        width: parent.width - x - 22
        height: 104
        horizontalAlignment: Text.AlignHCenter
        text: card.multiplier.text
        size: 88
        bold: true
        style: Text.Raised
        styleColor: "#70000000"
    }
    Rectangle {
        x: card.coinArea.x
        y: card.coinArea.y
        width: card.coinArea.width
        height: card.coinArea.height
        radius: 26
        color: "#58060314"
        border.color: "#30ffffff"
        border.width: 2
    }
    Item {
        id: foot
        x: 22
        y: parent.height - height - 22
        width: parent.width - 44
        height: 82

        Rectangle {
            anchors.fill: parent
            visible: card.hasBet || card.buttonText.shown
            radius: 24
            color: card.hasBet ? Theme.gold : "#30ffffff"
            border.color: card.hasBet ? "#fff6dc" : "#90ffffff"
            border.width: 3
        }
        UiText {
            anchors.fill: parent
            anchors.margins: 8
            horizontalAlignment: Text.AlignHCenter
            control: card.buttonText
            size: Theme.body
            bold: true
        }
        Item {
            anchors.fill: parent
            visible: card.hasBet
            Avatar { // the player's portrait beside their bet
                x: -14
                anchors.verticalCenter: parent.verticalCenter
                width: 124
                portrait: card.portrait
                frame: card.frame
            }
            UiText {
                x: 108
                width: parent.width - x - 14
                height: parent.height
                horizontalAlignment: Text.AlignHCenter
                text: card.betText.text
                size: Theme.heading
                bold: true
                color: Theme.textOnGold
            }
        }
    }
    Rectangle { // shows 0 coins if the player hasn't bet on this colour
        anchors.horizontalCenter: parent.horizontalCenter
        y: card.coinArea.y + card.coinArea.height - height - 8
        width: 110
        height: 48
        radius: height / 2
        visible: card.betText.shown && !card.hasBet && !card.isWinner // hidden where the crowd's coins gather
        color: "#c0060314"

        Row {
            anchors.centerIn: parent
            spacing: 8
            Picture { anchors.verticalCenter: parent.verticalCenter; width: 34; height: width; name: "icons/coin.png" }
            UiText { anchors.verticalCenter: parent.verticalCenter; text: card.betText.text; bold: true }
        }
    }
    Rectangle { // a frame around the player's colour and the winning colour
        anchors.fill: parent
        anchors.margins: -5
        visible: card.hasBet || card.isWinner
        radius: 38
        color: "transparent"
        border.color: card.isWinner ? Theme.gold : "#fff3c8"
        border.width: card.isWinner ? 14 : 9
        SequentialAnimation on opacity {
            running: card.isWinner
            loops: 6
            NumberAnimation { to: 0.3; duration: 250 }
            NumberAnimation { to: 1; duration: 250 }
        }
    }
    Touch { control: card.control }
}
