import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A team beside the board: its two players with the turn's time, and what the team potted. A flat one has that
// between them, a tall one below.
//   node: a TeamUI's state    tray: where potted tokens fly to
Item {
    id: panel

    property var node
    readonly property alias tray: tray
    readonly property var players: [node.control("profileA"), node.control("profileB")]
    readonly property bool tall: height > 400
    // What each player has of the width, and how large their portrait is.
    readonly property real half: tall ? (width - 24) / 2 : Math.round(Math.min(width * 0.33, 170))
    readonly property real portrait: Math.min(half - 4, (tall ? tray.y : height) - 72)

    SideCard {
        y: panel.tall ? first.y + panel.portrait * 0.42 : 0
        width: parent.width
        height: parent.height - y
        chosen: panel.players[0].ActiveTurn || panel.players[1].ActiveTurn
        hurried: first.hurried || second.hurried
    }

    component Member: Column {
        id: member

        property var node
        readonly property alias hurried: avatar.hurried

        y: panel.tall ? tray.y - height - 8 : (panel.height - height) / 2 + 4
        width: panel.half

        Avatar {
            id: avatar
            anchors.horizontalCenter: parent.horizontalCenter
            width: panel.portrait
            portrait: member.node.control("img_Player").source
            frame: member.node.control("frame").source
            active: member.node.ActiveTurn
            time: member.node.TimeLeft
            scale: active ? 1 : 0.88
            Behavior on scale { NumberAnimation { duration: Theme.calm; easing.type: Theme.spring } }
        }
        UiText {
            anchors.horizontalCenter: parent.horizontalCenter
            width: parent.width - (panel.tall ? 20 : 0)
            height: panel.tall ? 64 : 50
            horizontalAlignment: Text.AlignHCenter
            control: member.node.control("txt_Name")
            size: panel.tall ? Theme.body : Theme.small + 2
            strong: true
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
    SideTray {
        id: tray
        anchors.horizontalCenter: parent.horizontalCenter
        y: parent.height - height - 18
        width: parent.width - (panel.tall ? 36 : 2 * panel.half + 32)
        height: Math.round(panel.tall ? parent.height * (parent.height > 560 ? 0.42 : 0.32) : parent.height - 36)
        kind: panel.node.control("whiteCoin").shown ? "white" : panel.node.control("blackCoin").shown ? "black" : ""
        score: panel.node.control("txt_totalCoin").text
        queen: panel.node.control("queenCoin").shown
    }
}
