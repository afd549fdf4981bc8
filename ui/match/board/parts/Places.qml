pragma Singleton
import QtQuick

// What the board and the screen around it must know of each other, their places above all. Whoever draws one enters it here.
QtObject {
    // The board's page, which knows where its spots lie.
    property Item board: null
    readonly property real unit: board ? board.unit : 1
    // In the board's place.
    function spot(x, z) { return board ? Qt.point(board.px(x, z), board.py(x, z)) : Qt.point(0, 0) }
    // Its woods, which the table's cloth goes with.
    readonly property string look: board ? board.look : ""
    // A kind of token as it looks there: the `kind` of a TokenFace.
    function token(kind) { return board && board.tokenLooks[kind] || kind }

    // Something on the board flies there.
    // The trays of the player at this device and of the other one.
    property Item tray1: null
    property Item tray2: null
    // The panels beside it, as { card, face }: the player's own, that of the next one to shoot, the partner's and the
    // last one's.
    property var panels: []
    // All of them, by the names of their states.
    property var panelOf: ({})
    function enter(name, panel) { panelOf = Object.assign({}, panelOf, { [name]: panel }) }
    // Over everything around the board, and as large as its place: what flies is seen there.
    property Item sky: null
    // The side of the board on which a note covers the rail: 0 near, 2 far; -1 is none.
    property int noted: -1
    // What another camera makes of the board's place: Transforms.
    property var lens: []
    // How high the board still is over the table, 1 to 0: whoever lets it fall there sets it.
    property real fall: 0
    // How far it has slid over the table from its place, to the right and down, in its own units; and how it is turned
    // there, in degrees. Whoever pushes it sets them.
    property point slid: Qt.point(0, 0)
    property real tilt: 0

    // While the player talks, the page is seen down to here only, and the board comes up and shrinks to stay in sight.
    property bool talking: false
    property real talkTop: 0
    property real squeeze: talking ? 1 : 0
    Behavior on squeeze { NumberAnimation { duration: 220; easing.type: Easing.OutCubic } }
}
