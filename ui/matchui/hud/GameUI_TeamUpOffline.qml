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
        property int nearSeat: 0
        readonly property real boardRotation: screen.turn
        readonly property bool isBoardTurning: boardRotation % 90 !== 0
        // The names keep their places until the board has made a full quarter turn.
        function updateNearSeat() { if (boardRotation % 90 === 0) nearSeat = (4 - boardRotation / 90) % 4 }

        anchors.fill: place
        rotation: -90 * nearSeat - boardRotation
        opacity: isBoardTurning ? 0 : 1
        Behavior on opacity { NumberAnimation { duration: Theme.mediumDuration } }
        onBoardRotationChanged: updateNearSeat()
        Component.onCompleted: updateNearSeat()

        Repeater {
            model: 4
            SideName {
                required property int index
                // The seats belong to the two teams in turn.
                readonly property var player: view.panels[index % 2].players[index >> 1]
                side: (index - names.nearSeat + 4) % 4
                rail: names.width * 0.0572
                name: player.control("txt_Name").text
                hasTurn: player.ActiveTurn
            }
        }
    }

    MatchFrame {
        node: screen
        place: place
    }
}
