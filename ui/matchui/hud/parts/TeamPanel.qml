import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/match/board/parts"

// The panel of a team in an offline match. It reads all values from the match.
//   `node`: a C++ `TeamUI`.
TeamPlate {
    id: panel

    property var node
    readonly property var players: [node.control("profileA"), node.control("profileB")]

    chosen: players[0].ActiveTurn || players[1].ActiveTurn
    isTimeShort: first.isTimeShort || second.isTimeShort
    kind: Places.tokenLook(node.control("whiteCoin").shown ? "white" : node.control("blackCoin").shown ? "black" : "")
    score: node.control("txt_totalCoin").text
    showsQueen: node.control("queenCoin").shown

    component Member: Column {
        id: member

        property var node
        readonly property alias isTimeShort: avatar.isTimeShort

        y: panel.avatarY
        width: panel.memberWidth

        Avatar {
            id: avatar
            anchors.horizontalCenter: parent.horizontalCenter
            width: panel.avatarSize
            portrait: member.node.control("img_Player").source
            frame: member.node.control("frame").source
            hasTurn: member.node.ActiveTurn
            timeLeft: member.node.TimeLeft
            scale: hasTurn ? 1 : 0.88
            Behavior on scale { NumberAnimation { duration: Theme.longDuration; easing.type: Theme.spring } }
        }
        UiText {
            anchors.horizontalCenter: parent.horizontalCenter
            width: parent.width - (panel.isTall ? 20 : 0)
            height: panel.nameHeight
            horizontalAlignment: Text.AlignHCenter
            control: member.node.control("txt_Name")
            size: panel.isTall ? Theme.body : Theme.small + 2
            bold: true
            color: member.node.ActiveTurn ? Theme.gold : Theme.text
        }
    }
    Member {
        id: first
        anchors.left: parent.left
        anchors.leftMargin: 12
        node: panel.players[0]
    }
    Member {
        id: second
        anchors.right: parent.right
        anchors.rightMargin: 12
        node: panel.players[1]
    }
}
