import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A chat message beside the portrait of its sender. The player's own messages are on the right.
//   `node`: a C++ `ChatManager::ChatListObject`.
//   `isNew`: true if the message arrived while the chat was open. It then appears with an animation.
Item {
    id: line

    required property var node
    property bool isNew: false
    property real heightScale: 1
    readonly property bool atRight: node.isOwn !== LayoutMirroring.enabled

    height: Math.max(face.height, bubble.height) * heightScale
    transform: Scale { yScale: line.heightScale }
    Component.onCompleted: if (isNew) appearing.start()

    NumberAnimation { id: appearing; target: line; property: "heightScale"; from: 0; to: 1; duration: words.height > 120 ? 200 : 100 }

    Avatar {
        id: face
        x: line.atRight ? line.width - width : 0
        anchors.bottom: parent.bottom
        width: 92
        portrait: line.node.control("userImage").source
    }
    Rectangle {
        id: bubble
        x: line.atRight ? face.x - width - 12 : face.width + 12
        anchors.bottom: parent.bottom
        // With `words.contentWidth`, Arabic text would stick out of the bubble, because it is at the right
        // end of `words`.
        width: words.width + 48
        height: words.height + 32
        radius: 30
        color: line.node.isOwn ? Theme.gold : Theme.text

        UiText {
            id: words
            x: 24
            y: 16
            width: Math.min(measure.advanceWidth + 4, line.width - face.width - 130)
            control: line.node.control("childText")
            fontSizeMode: Text.FixedSize
            wrapMode: Text.Wrap
            size: Theme.small + 4
            color: Theme.textOnGold
        }
    }
    TextMetrics {
        id: measure
        text: words.text
        font: words.font
    }
}
