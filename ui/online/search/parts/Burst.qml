import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Sparks that fly out from a point. `start` plays the animation once. The sparks don't grow or rotate,
// because that would be slower to draw.
//   `reach`: how far the sparks fly.
Item {
    id: burst

    property real reach: 500
    property real t: 0
    // Progress of the sparks, from 0 to 1. They are fast at first.
    readonly property real way: 1 - Math.pow(1 - t, 3)

    function start() { flight.restart() }

    visible: flight.running

    NumberAnimation { id: flight; target: burst; property: "t"; from: 0; to: 1; duration: 800 }
    component Flying: Item {
        required property int index
        property real from: 0
        readonly property real angle: from + index * 2.4
        readonly property real far: burst.reach * burst.way * (0.35 + index * 7 % 11 * 0.065)

        x: Math.cos(angle) * far
        y: Math.sin(angle) * far * 0.8 + burst.t * burst.t * 160
        opacity: Math.min(1, (1 - burst.t) * (1.4 + index % 4 * 0.4))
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
            from: 1.1
            Rectangle {
                width: [9, 13, 18][parent.index % 3]
                height: width
                radius: width / 2
                color: parent.index % 2 ? "#ffd977" : "#ff9a3c"
            }
        }
    }
}
