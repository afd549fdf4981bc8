import QtQuick
import "qrc:/ui"

// Computes the position and size of the board on the page of a match. The board is as large as possible. The
// players' panels are above it, the base-line slider and the buttons are below it. All screens of a match use
// this item, so their parts fit together.
//   `shared`: true if a second person plays at the same device, from the far side of the board.
Item {
    property bool shared: Places.board !== null && Places.board.shared

    // Height of the area for a base-line slider.
    readonly property int sliderHeight: 158
    // The space below the board that a finger needs for a full pull, as a fraction of the board's width.
    readonly property real pullSpace: 0.3
    // Minimum height of the area for the players' panels above the board.
    readonly property real panelsHeight: shared ? 360 : 240
    // The y coordinate where the area for the players' panels ends.
    readonly property real playersEnd: y - (shared ? sliderHeight - 12 : 0)
    // The y coordinate of the middle of the row of buttons, which is on the wooden edge at the bottom of the
    // table.
    readonly property real buttonsY: parent.height - Theme.railHeight(parent.height) / 2 + 10

    // The board's width while the chat is closed.
    readonly property real fullWidth: Math.floor(Math.min(parent.width - 16, (parent.height - panelsHeight) / (1 + pullSpace),
                                                          shared ? parent.height / (1 + 2 * pullSpace) : Infinity))
    // The height that the panels, the board and the space for a pull leave free.
    readonly property real spareHeight: parent.height - panelsHeight - (1 + pullSpace) * fullWidth
    // The board's y coordinate while the chat is closed. If only one person plays at the device, the board is
    // lower, nearer to the thumb.
    readonly property real usualY: Math.floor(panelsHeight + spareHeight * (shared ? 0.5 : 0.701))
    // While the chat is open, `chatWidth` is the board's width, and `chatY` its y coordinate.
    readonly property real chatWidth: Math.min(fullWidth, Places.chatTop - panelsHeight)
    readonly property real chatY: Math.min(usualY, Places.chatTop - chatWidth)

    width: Math.floor(fullWidth + (chatWidth - fullWidth) * Places.chatProgress)
    height: width
    x: (parent.width - width) / 2
    y: Math.floor(usualY + (chatY - usualY) * Places.chatProgress)
}
