import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/competition/parts"
import "parts"

// The screen with the player's league of this week and the leaderboards of all players.
DesignSpace {
    id: view

    readonly property real rowWidth: Math.min(width / factor - 2 * Theme.gap, 1120)

    Backdrop { name: "back/lamp.jpg" }
    Band {
        width: parent.width
        height: head.y + head.height + 20
    }
    Item {
        id: head
        anchors.horizontalCenter: parent.horizontalCenter
        y: 24
        width: view.rowWidth
        height: 128

        IconButton {
            id: back
            anchors.left: parent.left
            anchors.verticalCenter: parent.verticalCenter
            width: 124
            sign: "back"
            control: screen.control("backBtn")
        }
        Segments {
            id: tabs
            anchors.left: back.right
            anchors.leftMargin: 20
            anchors.right: parent.right

            Segment {
                width: (tabs.width - 8) / (boardsTab.visible ? 2 : 1)
                height: tabs.height
                control: screen.control("leagueButton")
                caption: screen.control("leagueText")
                chosen: screen.tab === "League"
                signs: ["trophy"]
                size: 56
            }
            Segment {
                id: boardsTab
                width: (tabs.width - 8) / 2
                height: tabs.height
                control: screen.control("leaderButton")
                caption: screen.control("leaderText")
                chosen: screen.tab === "Boards"
                signs: ["ranking"]
                size: 56
            }
        }
    }
    LeagueView {
        anchors.top: head.bottom
        anchors.topMargin: 20
        anchors.bottom: foot.top
        width: parent.width
        rowWidth: view.rowWidth
        node: screen.control("league")
    }
    BoardsView {
        anchors.top: head.bottom
        anchors.topMargin: 20
        anchors.bottom: foot.top
        width: parent.width
        rowWidth: view.rowWidth
        node: screen.control("boards")
    }
    Item {
        id: foot
        anchors.bottom: parent.bottom
        width: parent.width
        height: play.visible ? 196 : 0

        Band {
            anchors.fill: parent
            visible: play.visible
            above: true
        }
        UiButton {
            id: play
            anchors.centerIn: parent
            width: 620
            height: 148
            size: Theme.title
            sign: "play"
            control: screen.control("playBtn")
            caption: screen.control("playText")
        }
    }
}
