import QtQuick
import "qrc:/ui/controls"

// A brass post on the board, centred on its position. Half of its picture's width is room for its shadow.
//   node: its state    unit: pixels to a board unit
Item {
    id: post

    required property var node
    property real unit

    Picture {
        anchors.centerIn: parent
        width: post.node.radius * 4 * post.unit
        height: width
        name: "pieces/post-" + post.node.size + ".png"
    }
}
