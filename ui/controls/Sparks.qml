import QtQuick
import "qrc:/ui"

// A flash, a ring and sparks that fly from a point. The animation plays once each time `start` is called.
//   `reach`: how far the sparks fly.
Item {
    id: burst

    property real reach: 300
    property real t: 0
    // Progress of the sparks, from 0 to 1. They are fast at first and then slower.
    readonly property real way: 1 - Math.pow(1 - t, 3)

    function start() { flight.restart() }

    visible: flight.running

    NumberAnimation { id: flight; target: burst; property: "t"; from: 0; to: 1; duration: 750 }
    Image {
        anchors.centerIn: parent
        width: burst.reach * 2
        height: width
        source: Theme.art("ui/glow-gold.png")
        opacity: Math.max(0, 1 - burst.t * 2.5)
    }
    Rectangle {
        anchors.centerIn: parent
        width: burst.reach * (0.7 + 1.2 * burst.way)
        height: width
        radius: width / 2
        color: "transparent"
        border.color: "#fff0c0"
        border.width: 3 + 16 * (1 - burst.way)
        opacity: Math.max(0, 0.8 - burst.t * 1.8)
    }
    Repeater {
        model: 18
        Picture {
            required property int index
            readonly property real angle: index * 2.4
            readonly property real far: burst.reach * (0.3 + burst.way * (0.45 + index % 5 * 0.11))

            x: Math.cos(angle) * far - width / 2
            y: Math.sin(angle) * far - height / 2 + burst.t * burst.t * 90
            width: index % 3 ? 150 : 64
            height: width
            name: index % 3 ? "ui/twinkle.png" : "icons/star-gold.png"
            rotation: index * 50 + burst.t * 200
            scale: Math.min(1, 2.2 * (1 - burst.t))
        }
    }
}
