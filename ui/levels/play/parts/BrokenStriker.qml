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
    property real time: 0
    readonly property real apart: Math.max(0, time - 0.2) / 0.8

    rotation: apart > 0 ? 20 : 20 + 14 * Math.sin(time * 95)
    scale: 1 + Math.min(time, 0.2) * 1.5
    opacity: Math.min(1, 2.5 * (1 - apart))

    NumberAnimation on time {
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
            readonly property int across: index % 2
            readonly property int down: index / 2
            readonly property real thrown: Math.sqrt(striker.apart) * striker.diameter * (0.3 + index * 0.07)

            x: (across - 1) * width + (across ? thrown : -thrown)
            y: (down - 1) * height + (down ? thrown : -thrown) + striker.apart * striker.apart * 110
            width: striker.diameter / 2
            height: width
            rotation: striker.apart * (across ? 130 : -100)
            clip: true

            Picture {
                x: -quarter.across * quarter.width
                y: -quarter.down * quarter.height
                width: striker.diameter
                height: width
                name: "strikers/" + striker.look + ".png"
            }
        }
    }
}
