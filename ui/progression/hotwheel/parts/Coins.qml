import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The coins that the player and a simulated crowd bet on the hot wheel. They fly to the card of the chosen
// colour, and after the draw to the winners.
//   `live`: a C++ `HotWheelCoins`.
//   `cards`: the C++ objects of the cards, one for each colour.
//   `trays`: the area for coins on each card, as a rectangle.
//   `source`: the position where the coins of the simulated crowd start.
//   `stake`: the position where the player's coins start.
//   `middle`: the wheel's centre.
//   `player`: the position of the player's portrait.
//   `winner`: the index of the winning card, or -1.
//   `won`: true if the player has won.
Item {
    id: coins

    property var live
    property var cards
    property var trays: []
    property point source
    property point middle
    property point player
    property point stake
    property int winner: -1
    property bool won: false

    readonly property int groups: 9
    readonly property int size: 54

    function random(index, salt) {
        const x = Math.sin(index * 12.9898 + salt * 78.233) * 43758.5453
        return x - Math.floor(x)
    }
    function inTray(card, coin) {
        const tray = trays[card]
        return Qt.point(tray.x + size * 0.55 + random(coin, 1) * (tray.width - size * 1.1),
                        tray.y + size * 0.55 + random(coin, 2) * (tray.height - size * 1.1))
    }

    component Coin: Picture {
        id: coin

        property int card
        property int number
        // Later bets use the same coins again. This is the number of bets with this coin, or 0 to hide it.
        property int born: 0
        property point start: coins.source
        readonly property string place: coins.live.place
        readonly property bool stays: card === coins.winner
        property string from: "Start"
        property string to: "Cards"
        property real way: 1
        property bool there: false // true if the coin has reached a position where it is hidden

        function spot(name) {
            switch (name) {
            case "Start": return start
            case "Center": return coins.middle
            case "Winner": return coins.inTray(Math.max(0, coins.winner), number + 7)
            case "Out": return coins.won && number % 3 === 0 ? coins.player : coins.source
            default: return coins.inTray(card, number)
            }
        }
        function go(a, b) {
            from = a
            to = b
            there = false
            flight.restart()
        }

        readonly property point a: spot(from)
        readonly property point b: spot(to)
        x: a.x + (b.x - a.x) * way - width / 2
        y: a.y + (b.y - a.y) * way - Math.sin(way * Math.PI) * 60 - height / 2
        width: coins.size
        height: width
        name: "icons/coin.png"
        visible: born > 0 && !there

        onBornChanged: if (born > 0 && place === "Cards") go("Start", "Cards")
        onPlaceChanged: {
            if (place === "Cards") {
                flight.stop()
                from = "Start", to = "Cards", way = 1, there = false
            } else if (place === "Out") {
                go(stays ? "Cards" : "Winner", "Out")
            } else if (!stays) {
                place === "Center" ? go("Cards", "Center") : go("Center", "Winner")
            }
        }
        SequentialAnimation {
            id: flight
            PropertyAction { target: coin; property: "way"; value: 0 }
            PauseAnimation { duration: 260 * coins.random(coin.number, 3) }
            NumberAnimation {
                target: coin; property: "way"; to: 1
                duration: 420 + 380 * coins.random(coin.number, 4)
                easing.type: Easing.OutCubic
            }
            ScriptAction { script: coin.there = ["Center", "Out"].includes(coin.to) }
        }
    }

    Repeater { // the crowd's coins, two for each group and card; later groups use the same coins again
        model: 6 * coins.groups
        Coin {
            required property int index
            readonly property int group: Math.floor(index / 6)
            card: index % 3
            number: index
            born: coins.live.joins > group ? Math.ceil((coins.live.joins - group) / coins.groups) : 0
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
                    start: coins.stake
                    born: Math.ceil((own.node.bets - Math.floor(index / 2)) / 3)
                }
            }
        }
    }
}
