import QtQuick
import "qrc:/ui"

// An image repeated vertically and cut off at this item's bottom. Each copy begins on a whole pixel of the
// display, so that no gaps are visible. The software renderer would need twice as long for one tiled image.
//   `name`: the image in `assets/art`.
//   `copyHeight`: the height of a copy.
//   `copies`: the number of copies.
//   `visibleTop`, `visibleHeight`: the part of this item that is on the screen.
//   `asynchronous`: loads the image in the background.
Item {
    id: strip

    required property string name
    property real copyHeight
    property int copies
    property real visibleTop
    property real visibleHeight
    property bool asynchronous: false
    readonly property int firstVisible: Math.floor(visibleTop / copyHeight - 0.01)
    readonly property int lastVisible: Math.floor(Math.min(height, visibleTop + visibleHeight) / copyHeight + 0.01)

    clip: true

    Item {
        scale: 1 / Theme.scale
        transformOrigin: Item.TopLeft

        Repeater {
            model: strip.copies
            Image {
                required property int index
                y: Math.round(index * strip.copyHeight * Theme.scale)
                width: Theme.devicePixels(strip.width)
                height: Math.round((index + 1) * strip.copyHeight * Theme.scale) - y
                visible: index >= strip.firstVisible && index <= strip.lastVisible
                asynchronous: strip.asynchronous
                sourceSize.width: width
                source: Theme.imageUrl(strip.name)
                smooth: false
            }
        }
    }
}
