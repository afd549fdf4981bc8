import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/matchui/tutorial/parts"
import "parts"

// The tutorial of the hot wheel: a small wheel plays by itself, and a hand shows where to tap.
DesignSpace {
    id: view

    readonly property string beat: screen.beat
    readonly property bool isDrawing: beat === "Draw"
    readonly property bool isWon: beat === "Won" || beat === "Paid"
    // Returns the x position of a card. In right-to-left languages, the first card is on the right.
    function cardX(index, width) { return (LayoutMirroring.enabled ? 2 - index : index) * (width + 18) }
    readonly property bool isStakeChosen: screen.reached("beat", "Chosen")

    // Contains a text for the tutorial's cards, which otherwise show a C++ `Text`.
    component StaticText: QtObject {
        property string text
        property bool shown: true
    }

    onBeatChanged: {
        if (!stakes.itemAt(1)) return // the cards don't exist yet when the popup opens
        if (beat === "Bet" || beat === "BetMore") flight.fly(stakes.itemAt(1), "icons/coin.png", colors.itemAt(1))
        if (beat === "Paid") flight.fly(colors.itemAt(1), "icons/coin.png", purse)
    }

    PopupFrame {
        id: popup
        titleControl: screen.control("title")
        panelWidth: 1000
        panelHeight: 1720

        Item {
            id: stage
            width: parent.width
            height: 1480

            Card { // the explanation of the current step
                id: hint
                width: parent.width
                height: 170
                chosen: true
                UiText {
                    anchors.fill: parent
                    anchors.leftMargin: 36
                    anchors.rightMargin: 36
                    horizontalAlignment: Text.AlignHCenter
                    wrapMode: Text.WordWrap
                    control: screen.control("hint")
                    size: 40
                    bold: true
                }
            }
            HotFace {
                id: wheel
                anchors.horizontalCenter: parent.horizontalCenter
                y: 210
                width: 560
                node: screen.control("wheel")
                countdown: screen.control("timerTxt")
                isDrawing: view.isDrawing
                isWon: view.isWon
                shownColor: isWon ? "golden" : ""
            }
            Counter {
                id: purse
                anchors.right: parent.right
                y: 194
                width: 230
                height: 76
                control: screen.control("coinsTxt")
            }
            Repeater {
                id: colors
                model: [["purple", 2], ["golden", 4], ["pink", 2]]
                ColorCard {
                    id: card
                    required property var modelData
                    required property int index
                    x: view.cardX(index, width)
                    y: 796
                    width: (stage.width - 36) / 3
                    height: 370
                    color: modelData[0]
                    multiplier: StaticText { text: "X" + card.modelData[1] }
                    betText: StaticText { text: screen.control("stakeTxt").text; shown: card.hasBet }
                    hasBet: index === 1 && screen.control("stakeTxt").shown
                    buttonText: StaticText { shown: false }
                    isWinner: view.isWon && index === 1
                    isDimmed: (view.isWon || view.isDrawing) && index !== 1
                }
            }
            Repeater {
                id: stakes
                model: ["500", "5K", "50K"]
                StakeCard {
                    id: stake
                    required property string modelData
                    required property int index
                    x: view.cardX(index, width)
                    y: 1190
                    width: (stage.width - 36) / 3
                    height: 116
                    amount: StaticText { text: stake.modelData }
                    coinCount: 1 + 2 * index
                    chosen: index === (view.isStakeChosen ? 1 : 0)
                }
            }
            UiButton {
                anchors.horizontalCenter: parent.horizontalCenter
                y: 1334
                width: 460
                height: 136
                style: view.beat === "Next" ? Theme.positive : Theme.secondary
                caption: screen.control("skipTxt")
                control: screen.control("skipBtn")
            }
            Swelling {
                anchors.horizontalCenter: purse.horizontalCenter
                y: purse.y + purse.height
                control: screen.control("plusCoinsTxt")
                size: Theme.title
            }
            Rectangle {
                anchors.fill: parent
                visible: callout.control.shown
                radius: Theme.radius
                color: Theme.screenDimming
            }
            Swelling {
                id: callout
                anchors.centerIn: wheel
                control: screen.control("youWinCallout")
                size: 130
                maximumWidth: parent.width
            }
            PointingHand {
                id: hand
                readonly property bool atStake: view.beat === "Stake" || view.beat === "Chosen"
                readonly property bool atColor: ["Color", "Bet", "BetMore"].includes(view.beat)
                x: stage.width * 0.5 + 20
                y: atStake ? 1230 : atColor ? 1000 : 1500
                opacity: atStake || atColor ? 1 : 0
                visible: opacity > 0
                pressed: touch.running
                Behavior on y { NumberAnimation { duration: 900; easing.type: Easing.InOutQuad } }
                Behavior on opacity { NumberAnimation { duration: Theme.mediumDuration } }
                PauseAnimation { id: touch; duration: 350 }
                readonly property string beat: view.beat
                onBeatChanged: if (["Chosen", "Bet", "BetMore"].includes(beat)) touch.restart()
            }
        }
    }
    CoinFlight { id: flight }
}
