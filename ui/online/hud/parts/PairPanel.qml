import QtQuick
import "qrc:/ui/match/board/parts"
import "qrc:/ui/matchui/hud/parts"

// The panel of a team of two players in an online match, with the tokens that the team has pocketed.
//   `first`, `second`: the C++ `PlayerUI` objects of the players. `first` has the team's score.
//   `atRight`: true if the panel is on the right.
TeamPlate {
    id: pair

    property var first
    property var second
    property bool atRight: false
    readonly property var panels: [left, right]

    chosen: left.hasTurn || right.hasTurn
    isTimeShort: left.avatar.isTimeShort || right.avatar.isTimeShort
    kind: Places.tokenLook(left.black >= 0 ? "black" : left.white >= 0 ? "white" : "")
    score: left.points || Math.max(0, left.black, left.white)
    tokens: left.tokens
    showsQueen: left.hasQueen
    footerHeight: 14 // space for the hearts

    component Member: PlayerPanel {
        width: pair.memberWidth
        height: pair.height
        team: pair
        atRight: pair.atRight
    }
    Member {
        id: left
        anchors.left: parent.left
        anchors.leftMargin: 12
        node: pair.first
    }
    Member {
        id: right
        anchors.right: parent.right
        anchors.rightMargin: 12
        node: pair.second
    }
}
