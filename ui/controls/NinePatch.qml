import QtQuick
import "qrc:/ui"

// A picture of assets/art/ui/stretch, whose corners keep their size while its middle stretches.
//   name    slice: the corners' size    margin: how far its shadow reaches out of this item
//   smooth: false for many that lie on whole pixels, as in a list: they are drawn faster
//   tall: for bars that stretch only sideways, the height they were drawn for
Item {
    id: patch

    property string name
    property real slice: 60
    property real margin: 0
    property real tall: 0
    readonly property real zoom: tall > 0 && height > 0 ? height / tall : 1
    // Picture pixels to a design pixel: there are two pictures of each, for small screens and for fine ones.
    readonly property int density: Theme.scale * zoom > 1.1 ? 2 : 1

    BorderImage {
        x: -patch.margin
        y: -patch.margin
        width: (patch.width + 2 * patch.margin) * patch.density / patch.zoom
        height: (patch.height + 2 * patch.margin) * patch.density / patch.zoom
        scale: patch.zoom / patch.density
        transformOrigin: Item.TopLeft
        smooth: patch.smooth || Theme.scale * patch.zoom !== patch.density
        source: patch.name === "" ? "" : Theme.art("ui/stretch/" + patch.name + (patch.density > 1 ? "@2.png" : ".png"))
        border.left: patch.slice * patch.density
        border.right: patch.slice * patch.density
        border.top: patch.tall > 0 ? 0 : patch.slice * patch.density
        border.bottom: patch.tall > 0 ? 0 : patch.slice * patch.density
    }
}
