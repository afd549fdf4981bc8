import QtQuick
import "qrc:/ui"

// An image repeated vertically and cut off at this item's bottom. Each copy begins on a whole pixel of the
// display, so that no gaps are visible. The software renderer would need twice as long for one tiled image.
//   `name`: the image in `assets/art`.
//   `step`: the height of a copy.
//   `copies`: the number of copies.
//   `sightTop`, `sightHeight`: the part of this item that is on the screen.
//   `later`: loads the image in the background.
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
                width: Theme.devicePixels(strip.width)
                height: Math.round((index + 1) * strip.step * Theme.scale) - y
                visible: index >= strip.first && index <= strip.last
                asynchronous: strip.later
                sourceSize.width: width
                source: Theme.imageUrl(strip.name)
                smooth: false
            }
        }
    }
}
