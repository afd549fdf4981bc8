import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Sparks that fly out from a point. `start` plays the animation once. The sparks don't grow or rotate,
// because that would be slower to draw.
//   `radius`: how far the sparks fly.
Item {
    id: burst

    property real radius: 500
    property real progress: 0
    // Progress of the sparks, from 0 to 1. They are fast at first.
    readonly property real easedProgress: 1 - Math.pow(1 - progress, 3)

    function start() { flight.restart() }

    visible: flight.running

    NumberAnimation { id: flight; target: burst; property: "progress"; from: 0; to: 1; duration: 800 }
    component Flying: Item {
        required property int index
        property real startAngle: 0
        readonly property real angle: startAngle + index * 2.4
        readonly property real distance: burst.radius * burst.easedProgress * (0.35 + index * 7 % 11 * 0.065)

        x: Math.cos(angle) * distance
        y: Math.sin(angle) * distance * 0.8 + burst.progress * burst.progress * 160
        opacity: Math.min(1, (1 - burst.progress) * (1.4 + index % 4 * 0.4))
    }
    Repeater {
        model: burst.visible ? 26 : 0
        Flying {
            Picture {
                x: -width / 2
                y: -height / 2
                width: [44, 80, 130][parent.index % 3]
                height: width
                name: "ui/twinkle.png"
            }
        }
    }
    Repeater { // small glowing dots
        model: burst.visible ? 30 : 0
        Flying {
            startAngle: 1.1
            Rectangle {
                width: [9, 13, 18][parent.index % 3]
                height: width
                radius: width / 2
                color: parent.index % 2 ? "#ffd977" : "#ff9a3c"
            }
        }
    }
}
