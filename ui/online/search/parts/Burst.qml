import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Sparks that fly from a point, once for each time that `start` is called. They neither grow nor turn, so that there
// can be many.
//   reach: how far they get
Item {
    id: burst

    property real reach: 500
    property real t: 0
    // Fast at first.
    readonly property real way: 1 - Math.pow(1 - t, 3)

    function start() { flight.restart() }

    visible: flight.running

    NumberAnimation { id: flight; target: burst; property: "t"; from: 0; to: 1; duration: 800 }
    Repeater {
        model: burst.visible ? 40 : 0
        Picture {
            required property int index
            readonly property real angle: index * 2.4
            readonly property real far: burst.reach * burst.way * (0.35 + index * 7 % 11 * 0.065)

            x: Math.cos(angle) * far - width / 2
            y: Math.sin(angle) * far * 0.8 - height / 2 + burst.t * burst.t * 160
            width: [36, 64, 100][index % 3]
            height: width
            name: index % 2 ? "ui/twinkle.png" : "aim/spark.png"
            opacity: Math.min(1, (1 - burst.t) * (1.4 + index % 4 * 0.4))
        }
    }
}
