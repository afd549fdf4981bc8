import QtQuick
import "qrc:/ui"

// A stretchable image from assets/art/ui/stretch. Its corners keep their size, and the middle is stretched.
//   `slice`: the size of the corners.
//   `margin`: how far the image's shadow extends beyond this item.
//   `smooth`: false draws the image faster. Use it only for items at whole pixel positions, such as rows of a
//     list.
//   `sourceHeight`: the image's original height. If this is set, the image is scaled to the height of this item, and
//     stretched only horizontally.
Item {
    id: patch

    property string name
    property real slice: 60
    property real margin: 0
    property real sourceHeight: 0
    readonly property real zoom: sourceHeight > 0 && height > 0 ? height / sourceHeight : 1
    // Image pixels per design pixel. Each image exists in two resolutions, for small and for high-resolution
    // screens.
    readonly property int density: Theme.scale * zoom > 1.1 ? 2 : 1

    BorderImage {
        x: -patch.margin
        y: -patch.margin
        width: (patch.width + 2 * patch.margin) * patch.density / patch.zoom
        height: (patch.height + 2 * patch.margin) * patch.density / patch.zoom
        scale: patch.zoom / patch.density
        transformOrigin: Item.TopLeft
        smooth: patch.smooth || Theme.scale * patch.zoom !== patch.density
        source: patch.name === "" ? "" : Theme.imageUrl("ui/stretch/" + patch.name + (patch.density > 1 ? "@2.png" : ".png"))
        border.left: patch.slice * patch.density
        border.right: patch.slice * patch.density
        border.top: patch.sourceHeight > 0 ? 0 : patch.slice * patch.density
        border.bottom: patch.sourceHeight > 0 ? 0 : patch.slice * patch.density
    }
}
