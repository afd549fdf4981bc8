import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A line of the talk beside the face of who said it; own ones stand on the right.
//   node: a ChatListObject's state    isNew: said while the talk is open, it grows in
Item {
    id: line

    required property var node
    property bool isNew: false
    property real grown: 1
    readonly property bool atRight: node.isOwn !== LayoutMirroring.enabled

    height: Math.max(face.height, bubble.height) * grown
    transform: Scale { yScale: line.grown }
    Component.onCompleted: if (isNew) grow.start()

    NumberAnimation { id: grow; target: line; property: "grown"; from: 0; to: 1; duration: words.height > 120 ? 200 : 100 }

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
        width: words.width + 48 // not only its content: Arabic lines lie at the right of it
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
            color: Theme.dark
        }
    }
    TextMetrics {
        id: measure
        text: words.text
        font: words.font
    }
}
