import QtQuick
import "qrc:/ui"

// A flash, a ring and sparks that fly from a point. The animation plays once each time `start` is called.
//   `radius`: how far the sparks fly.
Item {
    id: burst

    property real radius: 300
    property real progress: 0
    // Progress of the sparks, from 0 to 1. They are fast at first and then slower.
    readonly property real easedProgress: 1 - Math.pow(1 - progress, 3)

    function start() { flight.restart() }

    visible: flight.running

    NumberAnimation { id: flight; target: burst; property: "progress"; from: 0; to: 1; duration: 750 }
    Image {
        anchors.centerIn: parent
        width: burst.radius * 2
        height: width
        source: Theme.imageUrl("ui/glow-gold.png")
        opacity: Math.max(0, 1 - burst.progress * 2.5)
    }
    Rectangle {
        anchors.centerIn: parent
        width: burst.radius * (0.7 + 1.2 * burst.easedProgress)
        height: width
        radius: width / 2
        color: "transparent"
        border.color: "#fff0c0"
        border.width: 3 + 16 * (1 - burst.easedProgress)
        opacity: Math.max(0, 0.8 - burst.progress * 1.8)
    }
    Repeater {
        model: 18
        Picture {
            required property int index
            readonly property real angle: index * 2.4
            readonly property real distance: burst.radius * (0.3 + burst.easedProgress * (0.45 + index % 5 * 0.11))

            x: Math.cos(angle) * distance - width / 2
            y: Math.sin(angle) * distance - height / 2 + burst.progress * burst.progress * 90
            width: index % 3 ? 150 : 64
            height: width
            name: index % 3 ? "ui/twinkle.png" : "icons/star-gold.png"
            rotation: index * 50 + burst.progress * 200
            scale: Math.min(1, 2.2 * (1 - burst.progress))
        }
    }
}
