import QtQuick
import "qrc:/ui"

// A square picture of assets/art whose middle is empty or hidden: only its four sides are drawn, since blending
// nothing over half a screen costs as much as blending something.
//   name    side: how wide they are, as a part of the whole
Item {
    id: rim

    property string name
    property real side: 0.15

    // The sides are cut in whole pixels of the device. Cut between two, both sides would draw that row: a dark line.
    Item {
        id: pixels

        readonly property int whole: Math.ceil(rim.width * Theme.scale)
        readonly property int wide: whole * rim.side

        scale: 1 / Theme.scale
        transformOrigin: Item.TopLeft

        Repeater {
            model: 4
            Item { // above, below, and between these left and right
                required property int index
                x: index === 3 ? pixels.whole - pixels.wide : 0
                y: [0, pixels.whole - pixels.wide, pixels.wide, pixels.wide][index]
                width: index < 2 ? pixels.whole : pixels.wide
                height: index < 2 ? pixels.wide : pixels.whole - 2 * pixels.wide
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
