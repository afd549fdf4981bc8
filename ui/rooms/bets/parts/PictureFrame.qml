import QtQuick
import "qrc:/ui/controls"

// The frame of a Photo without its empty middle, which would cost as much as the picture while both move.
Item {
    id: frame

    readonly property int wide: 70
    readonly property int out: 20 // its shadow

    Repeater {
        model: [Qt.rect(-out, -out, frame.width + 2 * out, wide + out),
                Qt.rect(-out, frame.height - wide, frame.width + 2 * out, wide + out),
                Qt.rect(-out, wide, wide + out, frame.height - 2 * wide),
                Qt.rect(frame.width - wide, wide, wide + out, frame.height - 2 * wide)]
        Item {
            required property rect modelData
            x: modelData.x
            y: modelData.y
            width: modelData.width
            height: modelData.height
            clip: true

            NinePatch {
                x: -parent.x
                y: -parent.y
                width: frame.width
                height: frame.height
                name: "picture"
                slice: 70
                margin: 20
            }
        }
    }
}
