import QtQuick
import "qrc:/ui"
import "qrc:/ui/match/board/parts"

// The players' cards on the versus screen and in the lobby of a private room. The player's own side is at the
// near edge of the table, the opponents are at the far edge.
//   `fourSeats`: true if a side can have two players. The cards are tall then.
//   `farPlayers`, `nearPlayers`: the names of the C++ objects for the cards of each side.
//   `caption`: the text on a card while its player is searched for.
//   `emptyContent`: see `VersusCard`.
//   `panelProgress`: the progress of the cards on their way to the panels beside the board, from 0 to 1.
//   `presentSides`: the number of sides that are visible at once, without sliding in. The player's own side is
//     the first.
Item {
    id: sides

    property bool fourSeats: false
    property var farPlayers: fourSeats ? ["opponentUI", "secondOpponentUI"] : ["opponentUI"]
    property var nearPlayers: fourSeats ? ["thisPlayerUI", "partnerUI"] : ["thisPlayerUI"]
    property string caption: ""
    property Component emptyContent: null
    property real panelProgress: 0
    property int presentSides: 0

    readonly property real extraHeight: Math.min(600, height - 1920)
    readonly property real portrait: fourSeats ? 300 + extraHeight * 0.12 : 410 + extraHeight * 0.2
    // The y coordinate where the cards of the far side end.
    readonly property real farEnd: farRow.y + (farRow.count ? farRow.height : 160)
    readonly property real middle: (farEnd + nearRow.y) / 2

    component Side: Row {
        id: side

        property var playerNames: []
        property var panelIndexes: []
        property bool areOpponents: false
        readonly property int count: playerNames.filter(name => screen.control(name).shown).length
        readonly property bool slidesIn: sides.presentSides < (areOpponents ? 2 : 1)

        anchors.horizontalCenter: parent.horizontalCenter
        spacing: 20
        transform: Translate {
            NumberAnimation on y {
                running: side.slidesIn
                from: side.areOpponents ? -700 : 700
                to: 0
                duration: 500
                easing.type: Theme.easeIn
            }
        }
        Repeater {
            model: side.playerNames
            VersusCard {
                required property string modelData
                required property int index
                width: (Math.min(sides.width, 1240) - 60 + side.spacing) / Math.max(1, side.count) - side.spacing
                portrait: sides.portrait
                isTall: sides.fourSeats
                isOpponent: side.areOpponents
                atRight: side.areOpponents
                panel: Places.panels[side.panelIndexes[index]] || null
                panelProgress: sides.panelProgress
                node: screen.control(modelData)
                caption: sides.caption
                emptyContent: sides.emptyContent
            }
        }
    }
    Side {
        id: farRow
        y: 44 + sides.extraHeight * 0.1
        playerNames: sides.farPlayers
        panelIndexes: [1, 3]
        areOpponents: true
    }
    Side {
        id: nearRow
        y: sides.height - Theme.railHeight(sides.height) - height - 16 - sides.extraHeight * 0.1
        playerNames: sides.nearPlayers
        panelIndexes: [0, 2]
    }
}
