import QtQuick
import "qrc:/ui"

// Draws the background and the tray of a team's panel beside the board, but not the team's two players. In a
// flat panel, the tray is between the players. In a tall panel, it is below them.
//   `chosen`: true during the team's turn.
//   `isTimeShort`: true in the last seconds of the turn.
//   `footerHeight`: the height that is kept free at the lower edge.
//   `kind`, `score`, `tokens`, `showsQueen`: see `SideTray`.
//   `memberWidth`: the width for each player.
//   `avatarY`, `avatarSize`: the y coordinate and the size of the players' portraits.
//   `nameHeight`: the height of the players' names below the portraits.
//   `tray`: the item to which pocketed tokens fly.
Item {
    id: plate

    property alias chosen: card.chosen
    property alias isTimeShort: card.isTimeShort
    property alias kind: tray.kind
    property alias score: tray.score
    property alias tokens: tray.tokens
    property alias showsQueen: tray.showsQueen
    property real footerHeight: 0
    readonly property alias tray: tray
    readonly property bool isTall: height > 400
    readonly property real memberWidth: isTall ? (width - 24) / 2 : Math.round(Math.min(width * 0.33, 170))
    readonly property real avatarSize: Math.min(memberWidth - 4, (isTall ? tray.y : height) - 72)
    readonly property real nameHeight: isTall ? 64 : 50
    readonly property real avatarY: isTall ? tray.y - avatarSize - nameHeight - 8 : (height - footerHeight - avatarSize - nameHeight) / 2 + 4

    SideCard {
        id: card
        y: plate.isTall ? plate.avatarY + plate.avatarSize * 0.42 : 0
        width: parent.width
        height: parent.height - y
    }
    SideTray {
        id: tray
        anchors.horizontalCenter: parent.horizontalCenter
        y: parent.height - height - 18
        width: parent.width - (plate.isTall ? 36 : 2 * plate.memberWidth + 32)
        height: Math.round(plate.isTall ? parent.height * (parent.height > 560 ? 0.42 : 0.32) : parent.height - 36)
    }
}
