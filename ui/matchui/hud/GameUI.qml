import QtQuick
import "qrc:/ui/controls"
import "qrc:/ui/match/board/parts"
import "parts"

// The HUD of an offline match with two players. The players' panels and the turn indicator are above the
// board, the buttons below it.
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
