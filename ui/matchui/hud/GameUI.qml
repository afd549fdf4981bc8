import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/match/board/parts"
import "parts"

// Around the board of two players: they and the turn's time above it, the ways out and the aids below.
DesignSpace {
    BoardPlace { id: place }

    PanelRow {
        id: players
        place: place
        bolt: screen.bolt

        PlayerPanel {
            id: first
            anchors.left: parent.left
            width: players.panelWidth
            height: players.height
            node: screen.control("player1UI")
        }
        PlayerPanel {
            id: second
            anchors.right: parent.right
            width: players.panelWidth
            height: players.height
            atRight: true
            node: screen.control("player2UI")

            property int pulse: screen.opponentPulse
            onPulseChanged: found.restart()
            SequentialAnimation {
                id: found
                NumberAnimation { target: second; property: "scale"; to: 1.15; duration: 100 }
                NumberAnimation { target: second; property: "scale"; to: 1; duration: 100 }
            }
        }
    }
    Binding { target: Places; property: "panels"; value: [first, second] }
    Binding { target: Places; property: "tray1"; value: first.tray }
    Binding { target: Places; property: "tray2"; value: second.tray }

    MatchFrame {
        node: screen
        place: place
    }
}
