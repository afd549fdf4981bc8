import QtQuick
import "qrc:/ui"

// The root item of every screen. It scales its children to the window. In every window, the page is at least
// 1080 design pixels wide and 1920 high.
Item {
    id: space

    default property alias content: page.data
    readonly property real factor: width > 0 && height > 0 ? Theme.fit(width, height) : 1

    Item {
        id: page
        width: space.width / space.factor
        height: space.height / space.factor
        scale: space.factor
        transformOrigin: Item.TopLeft
    }
}
