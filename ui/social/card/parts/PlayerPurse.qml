import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// What a player has, and how many he knows.
//   card: a PlayerCard's state
Row {
    id: purse

    property var card

    height: 84
    spacing: 34

    Repeater {
        model: [["OppStatsCoins", "icons/coin.png"], ["OppStatsGems", "icons/gem.png"], ["friendsStats", "signs/friends.png"]]
        Counter {
            required property var modelData
            width: (purse.width - 2 * purse.spacing) / 3
            height: purse.height
            text: purse.card.control(modelData[0]).text || "–"
            icon: modelData[1]
        }
    }
}
