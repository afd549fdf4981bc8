import QtQuick
import "qrc:/ui"

// The root of every screen's file. It fits what lies in it to the window: children live in design pixels, at least
// 1080 x 1920 of them; a longer or wider window gives more in that direction.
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
