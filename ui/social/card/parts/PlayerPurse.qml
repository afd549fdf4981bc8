import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A player's coins and gems, and the number of the player's friends.
//   `card`: a C++ `PlayerCard`.
Row {
    id: purse

    property var card

    height: 84
    spacing: 34

    Repeater {
        model: [["OppStatsCoins", "icons/coin.png", 0.33], ["OppStatsGems", "icons/gem.png", 0.27],
                ["buddiesStats", "signs/friends.png", 0.2], ["friendsStats", "signs/globe.png", 0.2]]
        Counter {
            required property var modelData
            width: (purse.width - 3 * purse.spacing) * modelData[2]
            height: purse.height
            text: purse.card.control(modelData[0]).text || "–"
            icon: modelData[1]
        }
    }
}
