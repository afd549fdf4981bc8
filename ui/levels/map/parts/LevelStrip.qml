import QtQuick
import "qrc:/ui"

// A picture of assets/art that is repeated downwards, from this item's top to its bottom. It is drawn pixel for pixel
// where it can be, which is several times quicker.
//   name    later: it may come a moment late
Item {
    id: strip

    property string name
    property bool later: false

    Image {
        asynchronous: strip.later
        sourceSize.width: Theme.sharp(strip.width)
        source: strip.name && Theme.art(strip.name)
        scale: implicitWidth === Theme.sharp(strip.width) ? 1 / Theme.scale : strip.width / Math.max(1, implicitWidth)
        transformOrigin: Item.TopLeft
        height: Math.ceil(strip.height / scale)
        fillMode: Image.Tile
        horizontalAlignment: Image.AlignLeft
        verticalAlignment: Image.AlignTop
        smooth: false
    }
}
