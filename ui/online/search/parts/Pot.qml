import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The fees of both sides fly here and make a heap.
//   filling    sources: the items they come from    amount: a Text's state
Item {
    id: pot

    property bool filling: false
    property var sources: []
    property var amount
    property real t: 0
    readonly property real coin: 104

    width: 560
    height: 250
    visible: filling

    onFillingChanged: if (filling) flight.restart()
    NumberAnimation { id: flight; target: pot; property: "t"; from: 0; to: 0.9; duration: 900 }

    Repeater {
        model: pot.filling ? 14 : 0
        Picture {
            required property int index
            // Rows of 5, 4, 3 and 2, the lowest first.
            readonly property int row: index < 5 ? 0 : index < 9 ? 1 : index < 12 ? 2 : 3
            readonly property int place: index - [0, 5, 9, 12][row]
            readonly property Item source: pot.sources[index % pot.sources.length]
            readonly property point from: pot.mapFromItem(source, source.width / 2, source.height / 2)
            readonly property real part: Math.max(0, Math.min(1, (pot.t - index * 0.03) / 0.4))
            readonly property real way: part * part * (3 - 2 * part)
            readonly property real toX: pot.width / 2 + (place - (4 - row) / 2) * pot.coin * 0.78
            readonly property real toY: pot.height - 150 - row * pot.coin * 0.3

            x: from.x + (toX - from.x) * way - width / 2
            y: from.y + (toY - from.y) * way - 160 * Math.sin(part * Math.PI) - height / 2
            width: pot.coin
            height: width
            visible: part > 0
            scale: 0.7 + 0.3 * way + 0.35 * Math.sin(part * Math.PI)
            name: "icons/coin.png"
        }
    }
    Lettering {
        anchors.horizontalCenter: parent.horizontalCenter
        y: parent.height - height + 10
        text: pot.amount.text
        size: 112
        opacity: Math.min(1, pot.t * 5)
    }
}
