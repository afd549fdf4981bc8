import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/store/page/parts"

// A section of the shop. It has either packs, or cards for items such as boards. A pack on sale has its own
// row.
//   `panel`: the C++ object of the section.
//   `purchased(from)`: signal that a pack was bought. `from.node` is the pack's C++ object.
Item {
    id: shelf

    property var panel
    readonly property int count: items.count
    // Number of packs on sale, 0 or 1. `onItemAdded` sets this value, because a binding would be evaluated
    // before the first pack exists.
    property int saleCount: 0
    readonly property int rows: Math.ceil((count - saleCount) / 3)
    readonly property real gap: 20
    readonly property real rowHeight: Math.max(430, Math.round(width * 0.42))
    signal purchased(Item from)

    // Returns the position of a pack: its row, its position in that row, and the number of packs in the row.
    function cellOf(index) {
        if (index < saleCount) return { row: 0, column: 0, count: 1 }
        for (let row = 0, first = saleCount; ; ++row) {
            const packsInRow = Math.ceil((count - first) / Math.max(1, rows - row))
            if (index < first + packsInRow || row >= rows - 1) return { row: row + saleCount, column: index - first, count: packsInRow }
            first += packsInRow
        }
    }

    readonly property var note: panel.control("note")
    readonly property real headerHeight: note.shown ? 84 : 24
    readonly property real cardsHeight: cards.count > 0 ? Math.ceil(cards.count / 3) * 484 : 0

    height: headerHeight + (rows + saleCount) * (rowHeight + gap) + cardsHeight + 36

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
        onItemAdded: (index, item) => { if (index === 0) shelf.saleCount = item.node.isSale ? 1 : 0 }

        Loader {
            id: packLoader
            required property int index
            required property var node
            readonly property var cell: shelf.cellOf(index)
            readonly property int column: LayoutMirroring.enabled ? cell.count - 1 - cell.column : cell.column
            readonly property real cellWidth: (shelf.width + shelf.gap) / cell.count - shelf.gap

            width: Math.round(Math.min(cellWidth, 660)) // a wider card would crop its picture
            height: shelf.rowHeight
            x: Math.round(column * (cellWidth + shelf.gap) + (cellWidth - width) / 2)
            y: shelf.headerHeight + cell.row * (height + shelf.gap)
            active: node.drawn
            sourceComponent: PackCard {
                pack: packLoader.node
                onPurchased: shelf.purchased(packLoader)
            }
        }
    }
    Repeater {
        id: cards
        model: shelf.panel.control("cards").rows

        Loader {
            id: cardLoader
            required property int index
            required property var node
            readonly property int column: LayoutMirroring.enabled ? 2 - index % 3 : index % 3

            x: Math.round((shelf.width - 332) / 2 + (column - 1) * Math.min(400, (shelf.width - 332) / 2))
            y: shelf.headerHeight + Math.floor(index / 3) * 484
            active: node.drawn
            sourceComponent: AssetCardFace { card: cardLoader.node }
        }
    }
}
