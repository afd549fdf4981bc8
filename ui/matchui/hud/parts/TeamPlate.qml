import QtQuick
import "qrc:/ui"

// Draws the background and the tray of a team's panel beside the board, but not the team's two players. In a
// flat panel, the tray is between the players. In a tall panel, it is below them.
//   `chosen`: true during the team's turn.
//   `hurried`: true in the last seconds of the turn.
//   `footer`: the height that is kept free at the lower edge.
//   `kind`, `score`, `tokens`, `queen`: see `SideTray`.
//   `half`: the width for each player.
//   `faceY`, `portrait`: the y coordinate and the size of the players' portraits.
//   `line`: the height of the players' names below the portraits.
//   `tray`: the item to which pocketed tokens fly.
Item {
    id: plate

    property alias chosen: card.chosen
    property alias hurried: card.hurried
    property alias kind: tray.kind
    property alias score: tray.score
    property alias tokens: tray.tokens
    property alias queen: tray.showsQueen
    property real footer: 0
    readonly property alias tray: tray
    readonly property bool tall: height > 400
    readonly property real half: tall ? (width - 24) / 2 : Math.round(Math.min(width * 0.33, 170))
    readonly property real portrait: Math.min(half - 4, (tall ? tray.y : height) - 72)
    readonly property real line: tall ? 64 : 50
    readonly property real faceY: tall ? tray.y - portrait - line - 8 : (height - footer - portrait - line) / 2 + 4

    SideCard {
        id: card
        y: plate.tall ? plate.faceY + plate.portrait * 0.42 : 0
        width: parent.width
        height: parent.height - y
    }
    SideTray {
        id: tray
        anchors.horizontalCenter: parent.horizontalCenter
        y: parent.height - height - 18
        width: parent.width - (plate.tall ? 36 : 2 * plate.half + 32)
        height: Math.round(plate.tall ? parent.height * (parent.height > 560 ? 0.42 : 0.32) : parent.height - 36)
    }
}
