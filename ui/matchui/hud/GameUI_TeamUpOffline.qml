import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/match/board/parts"
import "parts"

// The HUD of an offline match with two teams. The teams' panels are above the board, the players' names on
// its frame, and the buttons below it.
DesignSpace {
    id: view

    // Properties that the singleton `Places` reads.
    readonly property var panels: [first, second]
    readonly property Item tray1: first.tray
    readonly property Item tray2: second.tray
    Component.onCompleted: Places.players = view

    BoardPlace { id: place }

    PanelRow {
        id: players
        place: place
        bolt: screen.bolt

        TeamPanel {
            id: first
            anchors.left: parent.left
            width: players.panelWidth
            height: players.height
            node: screen.control("teamA")
        }
        TeamPanel {
            id: second
            anchors.right: parent.right
            width: players.panelWidth
            height: players.height
            node: screen.control("teamB")
        }
    }

    Item {
        id: names

        // The seat at the near side of the board, 0 to 3.
        property int near: 0
        readonly property real turn: screen.turn
        readonly property bool turning: turn % 90 !== 0
        function look() { if (turn % 90 === 0) near = (4 - turn / 90) % 4 }

        anchors.fill: place
        rotation: -90 * near - turn
        opacity: turning ? 0 : 1
        Behavior on opacity { NumberAnimation { duration: Theme.mediumDuration } }
        onTurnChanged: look()
        Component.onCompleted: look()

        Repeater {
            model: 4
            SideName {
                required property int index
                readonly property var player: view.panels[index % 2].players[index >> 1]
                side: (index - names.near + 4) % 4
                rail: names.width * 0.0572
                name: player.control("txt_Name").text
                active: player.ActiveTurn
            }
        }
    }

    MatchFrame {
        node: screen
        place: place
    }
}
