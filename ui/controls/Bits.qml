import QtQuick
import "qrc:/ui"

// Small pictures that fly off something, each on its way again and again: tears, hearts, sparks.
//   picture    count    t: seconds, at 0 there are none    period: how long one is on its way
//   way(p, i): where piece i is at part p of its way: [x, y, size, opacity, turn], from the middle, in widths of this item
Item {
    id: bits

    property string picture
    property int count: 0
    property real t: 0
    property real period: 1
    property var way

    Repeater {
        model: bits.t > 0 && bits.way ? bits.count : 0

        Picture {
            required property int index
            // They set out one after the other.
            readonly property real since: bits.t / bits.period - index / bits.count
            readonly property var at: bits.way(since - Math.floor(since), index)

            visible: since > 0
            name: bits.picture
            width: bits.width * 0.3
            height: width
            x: (0.5 + at[0]) * bits.width - width / 2
            y: (0.5 + at[1]) * bits.height - height / 2
            scale: at[2] / 0.3
            opacity: at[3]
            rotation: at[4] || 0
        }
    }
}
