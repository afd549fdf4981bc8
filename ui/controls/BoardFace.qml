import QtQuick

// The carrom board without pieces. Children are drawn on the playing field, below the frame and its shadow.
// The board's middle is at (width / 2, height / 2).
//   `unit`: design pixels per board unit.
//   `boardRotation`: the board's rotation in degrees. Children aren't rotated. While the board turns, it shrinks to
//     fit into its square.
//   `look`: the name of a folder in assets/art/board, or empty for the standard board.
Item {
    id: board

    default property alias pieces: field.data
    readonly property real unit: width / 6.12 // the frame's outer edge is 3.06 board units from the middle
    property real boardRotation: 0
    property string look: ""
    readonly property string folder: look ? "board/" + look + "/" : "board/"

    height: width
    scale: 1 / (Math.abs(Math.cos(boardRotation * Math.PI / 180)) + Math.abs(Math.sin(boardRotation * Math.PI / 180)))

    Rim {
        anchors.centerIn: parent
        width: board.unit * 8
        height: width
        name: "board/shadow.png"
        rotation: -board.boardRotation
    }
    Picture {
        anchors.centerIn: parent
        width: board.unit * 5.6
        height: width
        name: board.folder + "field.jpg"
        rotation: -board.boardRotation
    }
    Item {
        id: field
        anchors.fill: parent
        clip: true // hides the part of a striker that is below the frame
    }
    Rim { // the frame, with its shadow on the field
        anchors.fill: parent
        name: board.folder + "frame.png"
        rotation: -board.boardRotation
    }
}
