import QtQuick
import "qrc:/ui/controls"

// The animation of a striker that shakes and breaks into pieces. It starts each time this item becomes
// visible, and is centred on the item's position.
//   `look`: the striker's appearance.
//   `diameter`: the striker's size.
Item {
    id: striker

    property string look
    property real diameter
    property real elapsed: 0
    readonly property real breakProgress: Math.max(0, elapsed - 0.2) / 0.8

    rotation: breakProgress > 0 ? 20 : 20 + 14 * Math.sin(elapsed * 95)
    scale: 1 + Math.min(elapsed, 0.2) * 1.5
    opacity: Math.min(1, 2.5 * (1 - breakProgress))

    NumberAnimation on elapsed {
        running: striker.visible
        from: 0
        to: 1
        duration: 1200
    }
    Repeater {
        model: striker.visible ? 4 : 0
        Item {
            id: quarter

            required property int index
            readonly property int column: index % 2
            readonly property int row: index / 2
            readonly property real distance: Math.sqrt(striker.breakProgress) * striker.diameter * (0.3 + index * 0.07)

            x: (column - 1) * width + (column ? distance : -distance)
            y: (row - 1) * height + (row ? distance : -distance) + striker.breakProgress * striker.breakProgress * 110
            width: striker.diameter / 2
            height: width
            rotation: striker.breakProgress * (column ? 130 : -100)
            clip: true

            Picture {
                x: -quarter.column * quarter.width
                y: -quarter.row * quarter.height
                width: striker.diameter
                height: width
                name: "strikers/" + striker.look + ".png"
            }
        }
    }
}
