import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// One panel of the shop: its packs in rows of two or three, the larger ones lower and larger.
//   panel: its state    signal brought(from): something of it was bought
Item {
    id: shelf

    property var panel
    readonly property int count: items.count
    readonly property int rows: Math.ceil(count / 3)
    readonly property real gap: 20
    signal brought(Item from)

    // The row of the pack of that place, its place in it and how many it has: the first rows are the longer ones.
    function cell(place) {
        for (let row = 0, first = 0; ; ++row) {
            const all = Math.ceil((count - first) / Math.max(1, rows - row))
            if (place < first + all || row >= rows - 1) return { row: row, at: place - first, count: all }
            first += all
        }
    }

    height: 40 + rows * (430 + gap) + 30

    Repeater {
        id: items
        model: shelf.panel.control("items").rows

        PackCard {
            required property int index
            required property var node
            readonly property var cell: shelf.cell(index)
            readonly property int at: LayoutMirroring.enabled ? cell.count - 1 - cell.at : cell.at

            width: (shelf.width + shelf.gap) / cell.count - shelf.gap
            height: 430
            x: at * (width + shelf.gap)
            y: 40 + cell.row * (height + shelf.gap)
            pack: node
            onBrought: shelf.brought(this)
        }
    }
}
