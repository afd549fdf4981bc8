pragma Singleton
import QtQuick

// Lets the board and the screens around it find each other's items. For example, tokens fly from the board to
// a tray in the HUD. Each screen registers its item here.
QtObject {
    // The root item of `Board.qml`, or null if no board is open.
    property Item board: null
    readonly property real unit: board ? board.unit : 1
    // Converts a position in board units to pixels of the board.
    function toPixels(x, z) { return board ? Qt.point(board.pixelX(x, z), board.pixelY(x, z)) : Qt.point(0, 0) }
    // Name of the board's appearance. The table's cloth matches it.
    readonly property string look: board ? board.look : ""
    // Returns how a token ("black", "white" or "queen") looks on this board, as the `kind` of a `TokenFace`.
    function tokenLook(kind) { return board && board.tokenLooks[kind] || kind }

    // The item that contains the players' panels, or null.
    property Item players: null
    // The trays to which pocketed tokens fly. `tray1` belongs to the player at this device, `tray2` to the
    // opponent.
    readonly property Item tray1: players ? players.tray1 : null
    readonly property Item tray2: players ? players.tray2 : null
    // The players' panels, each with the items `card` and `avatar`. The player at this device is first. The
    // others follow in the order in which they shoot.
    readonly property var panels: players ? players.panels : []
    // The players' panels by the name of their C++ object, such as "player1UI".
    readonly property var panelOf: Object.assign({}, ...panels.map(panel => ({ [panel.node?.name()]: panel })))
    // Parent of items on the board's rails, such as the panel for voice calls. It is as large as the board.
    property Item rails: null
    // Parent of flying tokens, in front of the players' panels. It has the board's position and size.
    property Item flightLayer: null
    // Side of the board whose rail is covered by a note: 0 near, 2 far, -1 none.
    readonly property int coveredSide: board ? board.coveredSide : -1
    // An item that changes the view of the board, or null. Its `transforms` is a list of `Transform` objects
    // for the board.
    property Item camera: null
    readonly property var transforms: camera ? camera.transforms : []
    // An item that animates how the board falls or slides onto the table, or null. `fall` is 1 above the
    // screen and 0 on the table. `slideOffset` is the offset from the final position to the right and down,
    // in board units. `tilt` is the board's rotation in degrees.
    property Item entrance: null
    readonly property real fall: entrance ? entrance.fall : 0
    readonly property point slideOffset: entrance && entrance.slideOffset || Qt.point(0, 0)
    readonly property real tilt: entrance && entrance.tilt || 0

    // The open chat, which covers the page below `chatTop`. The board then moves up and shrinks, so that it
    // stays visible.
    property Item chat: null
    readonly property bool isChatOpen: chat !== null && chat.enabled
    readonly property real chatTop: chat ? chat.topEdge : Infinity
    property real chatProgress: isChatOpen ? 1 : 0
    Behavior on chatProgress { NumberAnimation { duration: 220; easing.type: Easing.OutCubic } }
}
