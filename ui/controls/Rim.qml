import QtQuick
import "qrc:/ui"

// Draws only the four sides of a square image whose middle is empty or hidden. Blending a large transparent
// area costs as much time as blending visible pixels.
//   `name`: the name of a file in assets/art.
//   `side`: the width of a side, as a fraction of the image.
Item {
    id: rim

    property string name
    property real side: 0.15

    // The sides begin and end at whole device pixels. Otherwise they would overlap a little, which would be
    // visible as a dark line.
    Item {
        id: pixels

        readonly property int totalPixels: Math.ceil(rim.width * Theme.scale)
        readonly property int sidePixels: totalPixels * rim.side

        scale: 1 / Theme.scale
        transformOrigin: Item.TopLeft

        Repeater {
            model: 4
            Item { // the order is: top, bottom, left, right
                required property int index
                x: index === 3 ? pixels.totalPixels - pixels.sidePixels : 0
                y: [0, pixels.totalPixels - pixels.sidePixels, pixels.sidePixels, pixels.sidePixels][index]
                width: index < 2 ? pixels.totalPixels : pixels.sidePixels
                height: index < 2 ? pixels.sidePixels : pixels.totalPixels - 2 * pixels.sidePixels
                clip: true

                Picture {
                    x: -parent.x
                    y: -parent.y
                    width: rim.width
                    height: width
                    scale: Theme.scale
                    transformOrigin: Item.TopLeft
                    name: rim.name
                }
            }
        }
    }
}
