import QtQuick
import "qrc:/ui"

// A team beside the board: the card for its two players, whom its user puts on it, and what the team potted. A flat
// one has that between them, a tall one below.
//   chosen: it is their turn    hurried: the turn's last seconds    footer: what lies on its lower edge needs so much
//   kind, score, tokens, queen: as a SideTray has them
//   half: each player's part of the width    faceY, portrait, line: where a portrait begins, how large it is, and how
//   high the name below it    tray: where potted tokens fly to
Item {
    id: plate

    property alias chosen: card.chosen
    property alias hurried: card.hurried
    property alias kind: tray.kind
    property alias score: tray.score
    property alias tokens: tray.tokens
    property alias queen: tray.queen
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
