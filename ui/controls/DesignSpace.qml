import QtQuick
import "qrc:/ui"

// The root item of every screen. It scales its children so that at least 1080 x 1920 design pixels fit into
// the window.
Item {
    id: space

    default property alias content: page.data
    readonly property real factor: width > 0 && height > 0 ? Theme.scaleToFit(width, height) : 1

    Item {
        id: page
        width: space.width / space.factor
        height: space.height / space.factor
        scale: space.factor
        transformOrigin: Item.TopLeft
    }
}
