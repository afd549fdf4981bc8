pragma Singleton
import QtQuick

// What the board and the screen around it must know of each other, their places above all. Whoever draws one enters itself
// here. What it says is read from it, and so ends with it: nothing of a page that has gone moves the next one.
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

    // The players beside it.
    property Item players: null
    // Their trays, to which tokens fly: that of the player at this device and the other one.
    readonly property Item tray1: players ? players.tray1 : null
    readonly property Item tray2: players ? players.tray2 : null
    // Their panels, as { card, face }: the player's own, that of the next one to shoot, the partner's and the last one's.
    readonly property var panels: players ? players.panels : []
    // The same by the names of their states.
    readonly property var panelOf: Object.assign({}, ...panels.map(panel => ({ [panel.node?.name()]: panel })))
    // The parent of items on the board's rails. The players' messages are drawn over it. It is as large as the board.
    property Item rails: null
    // Over everything around the board, and as large as its place: what flies is seen there.
    property Item sky: null
    // The side of the board on which a note covers the rail: 0 near, 2 far; -1 is none.
    readonly property int noted: board ? board.noted : -1
    // Another camera, and what it makes of the board's place: Transforms.
    property Item camera: null
    readonly property var lens: camera ? camera.lens : []
    // Who brings the board to its place: how high it still is over the table (`fall`, 1 to 0), how far it has slid over it, to
    // the right and down, in its own units, and how it is turned there, in degrees.
    property Item way: null
    readonly property real fall: way ? way.fall : 0
    readonly property point slid: way && way.slid || Qt.point(0, 0)
    readonly property real tilt: way && way.tilt || 0

    // While the player talks, the page is seen down to there only, and the board comes up and shrinks to stay in sight.
    property Item talk: null
    readonly property bool talking: talk !== null && talk.enabled
    readonly property real talkTop: talk ? talk.topEdge : Infinity
    property real squeeze: talking ? 1 : 0
    Behavior on squeeze { NumberAnimation { duration: 220; easing.type: Easing.OutCubic } }
}
