import QtQuick
import "qrc:/ui/controls"

// Three stars in an arc, centred on this item's position.
//   `count`: the number of golden stars.
//   `size`: the width of a star.
//   `arcHeight`: how much lower the middle star is.
Item {
    id: stars

    property int count: 0
    property real size: 64
    property real arcHeight: 14

    Repeater {
        model: 3
        Picture {
            required property int index
            x: (index - 1) * stars.size * 0.86 - width / 2
            y: (index === 1 ? stars.arcHeight : 0) - height / 2
            z: index % 2
            width: stars.size
            height: width
            name: index < stars.count ? "icons/star-gold.png" : "icons/star-grey.png"
        }
    }
}
