import QtQuick
import "qrc:/ui"

// A picture of assets/art that is repeated downwards, cut at this item's bottom. The copies lie on whole pixels of the
// device, so that no seam shows; the software renderer draws them in half the time of one tiled picture.
//   name    step: how high it is    copies    sightTop, sightHeight: the part that is on the screen
//   later: it may come a moment late
Item {
    id: strip

    required property string name
    property real step
    property int copies
    property real sightTop
    property real sightHeight
    property bool later: false
    readonly property int first: Math.floor(sightTop / step - 0.01)
    readonly property int last: Math.floor(Math.min(height, sightTop + sightHeight) / step + 0.01)

    clip: true

    Item {
        scale: 1 / Theme.scale
        transformOrigin: Item.TopLeft

        Repeater {
            model: strip.copies
            Image {
                required property int index
                y: Math.round(index * strip.step * Theme.scale)
                width: Theme.sharp(strip.width)
                height: Math.round((index + 1) * strip.step * Theme.scale) - y
                visible: index >= strip.first && index <= strip.last
                asynchronous: strip.later
                sourceSize.width: width
                source: Theme.art(strip.name)
                smooth: false
            }
        }
    }
}
