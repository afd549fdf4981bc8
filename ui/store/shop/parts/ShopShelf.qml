import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/store/page/parts"

// A section of the shop. It has either packs, or cards for items such as boards. A pack on sale has its own
// row.
//   `panel`: the C++ object of the section.
//   `brought(from)`: signal that a pack was bought. `from.node` is the pack's C++ object.
Item {
    id: shelf

    property var panel
    readonly property int count: items.count
    // Number of packs on sale, 0 or 1. `onItemAdded` sets this value, because a binding would be evaluated
    // before the first pack exists.
    property int sales: 0
    readonly property int rows: Math.ceil((count - sales) / 3)
    readonly property real gap: 20
    readonly property real each: Math.max(430, Math.round(width * 0.42))
    signal brought(Item from)

    // Returns the position of the pack with the index `place`: its row, its position in that row, and the
    // number of packs in the row.
    function cell(place) {
        if (place < sales) return { row: 0, at: 0, count: 1 }
        for (let row = 0, first = sales; ; ++row) {
            const all = Math.ceil((count - first) / Math.max(1, rows - row))
            if (place < first + all || row >= rows - 1) return { row: row + sales, at: place - first, count: all }
            first += all
        }
    }

    readonly property var note: panel.control("note")
    readonly property real upper: note.shown ? 84 : 24
    readonly property real cardsHeight: cards.count > 0 ? Math.ceil(cards.count / 3) * 484 : 0

    height: upper + (rows + sales) * (each + gap) + cardsHeight + 36

    UiText {
        width: parent.width
        height: 72
        horizontalAlignment: Text.AlignHCenter
        control: shelf.note
        color: Theme.secondaryText
    }

    Repeater {
        id: items
        model: shelf.panel.control("items").rows
        onItemAdded: (index, item) => { if (index === 0) shelf.sales = item.node.isSale ? 1 : 0 }

        Loader {
            id: place
            required property int index
            required property var node
            readonly property var cell: shelf.cell(index)
            readonly property int at: LayoutMirroring.enabled ? cell.count - 1 - cell.at : cell.at
            readonly property real wide: (shelf.width + shelf.gap) / cell.count - shelf.gap

            width: Math.round(Math.min(wide, 660)) // a wider card would crop its picture
            height: shelf.each
            x: Math.round(at * (wide + shelf.gap) + (wide - width) / 2)
            y: shelf.upper + cell.row * (height + shelf.gap)
            active: node.drawn
            sourceComponent: PackCard {
                pack: place.node
                onBrought: shelf.brought(place)
            }
        }
    }
    Repeater {
        id: cards
        model: shelf.panel.control("cards").rows

        Loader {
            id: spot
            required property int index
            required property var node
            readonly property int at: LayoutMirroring.enabled ? 2 - index % 3 : index % 3

            x: Math.round((shelf.width - 332) / 2 + (at - 1) * Math.min(400, (shelf.width - 332) / 2))
            y: shelf.upper + Math.floor(index / 3) * 484
            active: node.drawn
            sourceComponent: AssetCardFace { card: spot.node }
        }
    }
}
