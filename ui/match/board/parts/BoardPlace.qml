import QtQuick
import "qrc:/ui"

// Where the board lies on a page of a match: as large as it fits, with the players above it, and the base-line slider
// and the buttons below. The same for every screen of a match.
//   shared: a second person plays from above the board
Item {
    property bool shared: Places.board !== null && Places.board.shared

    // What a base-line slider takes.
    readonly property int sliderHeight: 158
    // How far a full pull takes the finger beyond the board, as a part of its width.
    readonly property real pull: 0.3
    // The least that the players need above the board.
    readonly property real above: shared ? 360 : 240
    // The page above this is the players'.
    readonly property real playersEnd: y - (shared ? sliderHeight - 12 : 0)
    // The middle of the row of buttons, on the table's edge.
    readonly property real buttonsY: parent.height - Theme.ledge(parent.height) / 2 + 10

    readonly property real whole: Math.floor(Math.min(parent.width - 16, (parent.height - above) / (1 + pull),
                                                      shared ? parent.height / (1 + 2 * pull) : Infinity))
    // Alone at the device, the player has it nearer to the thumb.
    readonly property real rest: Math.floor(above + (parent.height - above - (1 + pull) * whole) * (shared ? 0.5 : 0.701))
    // Where it is while he talks.
    readonly property real small: Math.min(whole, Places.talkTop - above)
    readonly property real raised: Math.min(rest, Places.talkTop - small)

    width: Math.floor(whole + (small - whole) * Places.squeeze)
    height: width
    x: (parent.width - width) / 2
    y: Math.floor(rest + (raised - rest) * Places.squeeze)
}
