import QtQuick
import ".."

// Fits what lies in it to the window: children live in design pixels, at least 1080 x 1920 of them; a longer or
// wider window gives more in that direction.
Item {
    id: space

    default property alias content: page.data
    readonly property real factor: Math.max(0.01, Math.min(width / 1080, height / 1920))

    Item {
        id: page
        width: space.width / space.factor
        height: space.height / space.factor
        scale: space.factor
        transformOrigin: Item.TopLeft
    }
    Binding {
        target: Theme
        property: "scale"
        value: space.factor * Screen.devicePixelRatio
    }
}
