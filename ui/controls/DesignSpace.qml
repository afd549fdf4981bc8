import QtQuick
import ".."

// The root of every screen's file. It fits what lies in it to the window: children live in design pixels, at least
// 1080 x 1920 of them; a longer or wider window gives more in that direction.
Item {
    id: space

    default property alias content: page.data
    readonly property real factor: width > 0 && height > 0 ? Math.min(width / 1080, height / 1920) : 1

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
        when: space.width > 0 && space.height > 0
        restoreMode: Binding.RestoreNone
    }
}
