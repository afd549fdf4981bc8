import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A team beside the board: its two players with the turn's time, and between them what the team potted.
//   node: a TeamUI's state    tray: where potted tokens fly to
Item {
    id: panel

    property var node
    readonly property alias tray: tray
    readonly property var players: [node.control("profileA"), node.control("profileB")]
    readonly property bool active: players[0].ActiveTurn || players[1].ActiveTurn
    readonly property var total: node.control("txt_totalCoin")

    width: 474
    height: 250

    Card {
        anchors.fill: parent
        chosen: panel.active
    }

    component Member: Item {
        id: member

        property var node
        readonly property real side: 164

        y: 18
        width: side
        height: panel.height - 2 * y

        Avatar {
            id: avatar
            anchors.horizontalCenter: parent.horizontalCenter
            width: member.side
            portrait: member.node.control("img_Player").source
            frame: member.node.control("frame").source
            active: member.node.ActiveTurn
            time: member.node.TimeLeft
            scale: active ? 1.08 : 0.92
            Behavior on scale { NumberAnimation { duration: Theme.calm; easing.type: Theme.spring } }
        }
        UiText {
            anchors.horizontalCenter: parent.horizontalCenter
            anchors.bottom: parent.bottom
            anchors.bottomMargin: 2
            width: member.side + 24
            height: 44
            horizontalAlignment: Text.AlignHCenter
            control: member.node.control("txt_Name")
            size: Theme.small
            strong: true
            color: member.node.ActiveTurn ? Theme.gold : Theme.text
        }
    }
    Member {
        anchors.left: parent.left
        anchors.leftMargin: 16
        node: panel.players[0]
    }
    Member {
        anchors.right: parent.right
        anchors.rightMargin: 16
        node: panel.players[1]
    }

    Item {
        id: tray

        readonly property bool tokens: ["blackCoin", "whiteCoin"].some(name => panel.node.control(name).shown)

        anchors.horizontalCenter: parent.horizontalCenter
        y: 26
        width: 112
        height: 150

        TokenFace {
            visible: tray.tokens
            x: tray.width / 2
            y: 34
            diameter: 60
            kind: panel.node.control("whiteCoin").shown ? "white" : "black"
        }
        UiText {
            y: tray.tokens ? 66 : 24
            width: parent.width
            height: 66
            horizontalAlignment: Text.AlignHCenter
            text: panel.total.text.split("/")[0]
            size: 56
            strong: true
            color: tray.tokens ? Theme.text : Theme.gold
        }
        UiText { // points, and how many win
            y: 84
            width: parent.width
            height: 36
            visible: !tray.tokens
            horizontalAlignment: Text.AlignHCenter
            text: "/ " + panel.total.text.split("/")[1]
            size: Theme.small
            color: Theme.quiet
        }
    }
    TokenFace {
        visible: panel.node.control("queenCoin").shown
        x: panel.width / 2
        y: panel.height - 48
        diameter: 48
        kind: "queen"
    }
}
