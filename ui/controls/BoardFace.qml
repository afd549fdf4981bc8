import QtQuick
import ".."

// The board without pieces. Pieces are its children: they lie on the field, under the frame and its shadow.
//   unit: design pixels to a board unit    Its middle is (width / 2, height / 2).
Item {
    id: board

    default property alias pieces: field.data
    readonly property real unit: width / 6.12 // the frame's outer edge is 3.06 from the middle

    height: width

    Image {
        anchors.centerIn: parent
        width: board.unit * 8
        height: width
        source: Theme.art("board/shadow.png")
    }
    Picture {
        anchors.centerIn: parent
        width: board.unit * 5.6
        height: width
        name: "board/field.jpg"
    }
    Item {
        id: field
        anchors.fill: parent
    }
    Picture {
        anchors.fill: parent
        name: "board/frame.png"
    }
}
