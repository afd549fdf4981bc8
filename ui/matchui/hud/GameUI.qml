import QtQuick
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

        TwoPlayers { row: players }
    }
    MatchFrame {
        node: screen
        place: place
    }
}
