import QtQuick
import "qrc:/ui/controls"

// A brass post on the board, centred on its position. The image is twice as wide as the post, because it
// includes the shadow.
//   `node`: a C++ `Obstacle`.
//   `unit`: the size of a board unit in pixels.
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
