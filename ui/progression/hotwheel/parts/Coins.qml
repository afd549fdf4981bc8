import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The coins that the player and a simulated crowd bet on the hot wheel. They fly to the card of the chosen
// colour, and after the draw to the winners.
//   `node`: a C++ `HotWheelCoins`.
//   `cards`: the C++ objects of the cards, one for each colour.
//   `coinAreas`: the area for coins on each card, as a rectangle.
//   `crowdStart`: the position where the coins of the simulated crowd start.
//   `stakeCenter`: the position where the player's coins start.
//   `wheelCenter`: the wheel's centre.
//   `playerCenter`: the position of the player's portrait.
//   `winningCard`: the index of the winning card, or -1.
//   `hasPlayerWon`: true if the player has won.
Item {
    id: coins

    property var node
    property var cards
    property var coinAreas: []
    property point crowdStart
    property point wheelCenter
    property point playerCenter
    property point stakeCenter
    property int winningCard: -1
    property bool hasPlayerWon: false

    readonly property int groupCount: 9
    readonly property int coinSize: 54

    function random(index, salt) {
        const x = Math.sin(index * 12.9898 + salt * 78.233) * 43758.5453
        return x - Math.floor(x)
    }
    function positionOnCard(card, coin) {
        const area = coinAreas[card]
        return Qt.point(area.x + coinSize * 0.55 + random(coin, 1) * (area.width - coinSize * 1.1),
                        area.y + coinSize * 0.55 + random(coin, 2) * (area.height - coinSize * 1.1))
    }

    component Coin: Picture {
        id: coin

        property int card
        property int number
        // Later bets use the same coins again. This is the number of bets with this coin. At 0, it is hidden.
        property int useCount: 0
        property point start: coins.crowdStart
        // The place to which the coins fly now, or where they are.
        readonly property string place: coins.node.place
        readonly property bool isOnWinningCard: card === coins.winningCard
        property string from: "Start"
        property string to: "Cards"
        property real flightProgress: 1
        property bool isHidden: false // coins disappear in the wheel and at the players

        function positionOf(name) {
            switch (name) {
            case "Start": return start
            case "Center": return coins.wheelCenter
            case "Winner": return coins.positionOnCard(Math.max(0, coins.winningCard), number + 7)
            case "Out": return coins.hasPlayerWon && number % 3 === 0 ? coins.playerCenter : coins.crowdStart
            default: return coins.positionOnCard(card, number)
            }
        }
        function fly(newFrom, newTo) {
            from = newFrom
            to = newTo
            isHidden = false
            flight.restart()
        }

        readonly property point fromPoint: positionOf(from)
        readonly property point toPoint: positionOf(to)
        x: fromPoint.x + (toPoint.x - fromPoint.x) * flightProgress - width / 2
        y: fromPoint.y + (toPoint.y - fromPoint.y) * flightProgress - Math.sin(flightProgress * Math.PI) * 60 - height / 2
        width: coins.coinSize
        height: width
        name: "icons/coin.png"
        visible: useCount > 0 && !isHidden

        onUseCountChanged: if (useCount > 0 && place === "Cards") fly("Start", "Cards")
        onPlaceChanged: {
            if (place === "Cards") {
                flight.stop()
                from = "Start", to = "Cards", flightProgress = 1, isHidden = false
            } else if (place === "Out") {
                fly(isOnWinningCard ? "Cards" : "Winner", "Out")
            } else if (!isOnWinningCard) {
                place === "Center" ? fly("Cards", "Center") : fly("Center", "Winner")
            }
        }
        SequentialAnimation {
            id: flight
            PropertyAction { target: coin; property: "flightProgress"; value: 0 }
            PauseAnimation { duration: 260 * coins.random(coin.number, 3) }
            NumberAnimation {
                target: coin; property: "flightProgress"; to: 1
                duration: 420 + 380 * coins.random(coin.number, 4)
                easing.type: Easing.OutCubic
            }
            ScriptAction { script: coin.isHidden = ["Center", "Out"].includes(coin.to) }
        }
    }

    Repeater { // the crowd's coins, two for each group and card; later groups use the same coins again
        model: 6 * coins.groupCount
        Coin {
            required property int index
            readonly property int group: Math.floor(index / 6)
            card: index % 3
            number: index
            useCount: coins.node.joins > group ? Math.ceil((coins.node.joins - group) / coins.groupCount) : 0
        }
    }
    Repeater { // the player's coins, two for each bet; the fourth bet uses the first coins again
        model: coins.cards
        Item {
            id: own
            required property var node
            required property int index
            Repeater {
                model: 6
                Coin {
                    required property int index
                    card: own.index
                    number: 100 + index
                    start: coins.stakeCenter
                    useCount: Math.ceil((own.node.bets - Math.floor(index / 2)) / 3)
                }
            }
        }
    }
}
