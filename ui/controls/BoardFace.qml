import QtQuick

// The board without pieces. Pieces are its children: they lie on the field, under the frame and its shadow.
//   unit: design pixels to a board unit    Its middle is (width / 2, height / 2).
//   turn: how the board is turned, degrees. Its user places the pieces accordingly. Half turned it is smaller, so
//   that it needs no more room.
//   look: a folder of assets/art/board; empty for the usual woods
Item {
    id: board

    default property alias pieces: field.data
    readonly property real unit: width / 6.12 // the frame's outer edge is 3.06 from the middle
    property real turn: 0
    property string look: ""
    readonly property string folder: look ? "board/" + look + "/" : "board/"

    height: width
    scale: 1 / (Math.abs(Math.cos(turn * Math.PI / 180)) + Math.abs(Math.sin(turn * Math.PI / 180)))

    Rim {
        anchors.centerIn: parent
        width: board.unit * 8
        height: width
        name: "board/shadow.png"
        rotation: -board.turn
    }
    Picture {
        anchors.centerIn: parent
        width: board.unit * 5.6
        height: width
        name: board.folder + "field.jpg"
        rotation: -board.turn
    }
    Item {
        id: field
        anchors.fill: parent
        clip: true // strikers come and go under the frame
    }
    Rim { // with the shadow that it throws on the field
        anchors.fill: parent
        name: board.folder + "frame.png"
        rotation: -board.turn
    }
}
