import QtQuick
import "qrc:/ui"

// Small images that fly away from an item again and again, such as tears, hearts or sparks.
//   `picture`: the name of the image.
//   `count`: the number of images.
//   `elapsed`: seconds since the start. At 0, nothing is drawn.
//   `period`: the duration of one flight, in seconds.
//   `flight(p, i)`: returns [x, y, size, opacity, rotation] of image i at progress p (0 to 1). Lengths are in
//     widths of this item, and (0, 0) is its middle.
Item {
    id: bits

    property string picture
    property int count: 0
    property real elapsed: 0
    property real period: 1
    property var flight

    Repeater {
        model: bits.elapsed > 0 && bits.flight ? bits.count : 0

        Picture {
            required property int index
            // The number of flights since this image first started. The images start one after another, at
            // equal intervals.
            readonly property real flightsDone: bits.elapsed / bits.period - index / bits.count
            // [x, y, size, opacity, rotation], see `flight`.
            readonly property var pose: bits.flight(flightsDone - Math.floor(flightsDone), index)

            visible: flightsDone > 0
            name: bits.picture
            width: bits.width * 0.3
            height: width
            x: (0.5 + pose[0]) * bits.width - width / 2
            y: (0.5 + pose[1]) * bits.height - height / 2
            scale: pose[2] / 0.3
            opacity: pose[3]
            rotation: pose[4] || 0
        }
    }
}
