import QtQuick
import ".."

// A picture of assets/art/ui whose corners keep their size while its middle stretches. Such pictures are drawn
// at twice the design size.
//   name    slice: the corners' size    margin: how far its shadow reaches out of this item
//   tall: for bars that stretch only sideways, the height they were drawn for
Item {
    id: patch

    property string name
    property real slice: 60
    property real margin: 0
    property real tall: 0
    readonly property real zoom: tall > 0 && height > 0 ? height / tall : 1

    BorderImage {
        x: -patch.margin
        y: -patch.margin
        width: (patch.width + 2 * patch.margin) * 2 / patch.zoom
        height: (patch.height + 2 * patch.margin) * 2 / patch.zoom
        scale: patch.zoom / 2
        transformOrigin: Item.TopLeft
        source: patch.name === "" ? "" : Theme.art("ui/" + patch.name + ".png")
        border.left: patch.slice * 2
        border.right: patch.slice * 2
        border.top: patch.tall > 0 ? 0 : patch.slice * 2
        border.bottom: patch.tall > 0 ? 0 : patch.slice * 2
    }
}
