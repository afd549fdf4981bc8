import QtQuick

// A square picture of assets/art whose middle is empty or hidden: only its four sides are drawn, since blending
// nothing over half a screen costs as much as blending something.
//   name    side: how wide they are, as a part of the whole
Item {
    id: rim

    property string name
    property real side: 0.15
    readonly property real wide: width * side

    Repeater {
        model: 4
        Item { // above, below, and between these left and right
            required property int index
            x: index === 3 ? rim.width - rim.wide : 0
            y: [0, rim.height - rim.wide, rim.wide, rim.wide][index]
            width: index < 2 ? rim.width : rim.wide
            height: index < 2 ? rim.wide : rim.height - 2 * rim.wide
            clip: true

            Picture {
                x: -parent.x
                y: -parent.y
                width: rim.width
                height: width
                name: rim.name
            }
        }
    }
}
