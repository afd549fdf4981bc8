import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// The home page: a picture of a board, a large button that starts a match, and cards for the other game
// modes. Icons are on both sides of the board.
Item {
    id: page

    readonly property real wide: Math.min(width - 64, 1180)
    readonly property int others: screen.wayCount - 1
    // Number of rows of cards. A row has two or three cards, or four if there are many game modes.
    readonly property int rows: others <= 3 ? 1 : 2
    readonly property real cardHeight: Math.min(400, height * (rows === 1 ? 0.2 : 0.31 / rows))
    readonly property real cardsTop: height - 44 - rows * (cardHeight + 22) + 22
    readonly property real playTop: cardsTop - 220 - Math.max(36, (height - 1500) * 0.09)

    // Returns a card's row, its position in the row, and the number of cards in that row. If the rows have
    // different lengths, the lower rows are longer.
    function cell(place) {
        let first = 1
        for (let row = 0; ; ++row) {
            const count = Math.floor((others + row) / rows)
            if (place < first + count || row === rows - 1) return { row: row, at: place - first, count: count }
            first += count
        }
    }

    Picture {
        id: board
        readonly property real room: page.playTop - logo.height
        anchors.horizontalCenter: parent.horizontalCenter
        y: Math.round(page.playTop + height * 0.03 - height - Math.max(0, room - height) * 0.3)
        width: Math.round(Math.min(page.width - (screen.iconRows > 2 ? 260 : 0), room * 1.25))
        height: Math.round(width / 1.2)
        name: "home/board.png"
    }
    Picture {
        id: logo
        anchors.horizontalCenter: parent.horizontalCenter
        y: Math.max(24, Math.round((board.y + board.height * 0.16 - height) / 2))
        width: page.playTop > 900 && screen.iconRows === 0 ? 760 : 600
        height: Math.round(width * 330 / 1400)
        name: "chooser/name.png"
    }
    Repeater {
        model: screen.control("ways").rows

        Loader {
            id: way
            required property var node
            readonly property var cell: page.cell(node.place)
            readonly property bool first: node.place === 0
            readonly property bool kept: node.place === screen.keptPlace
            readonly property int at: LayoutMirroring.enabled ? cell.count - 1 - cell.at : cell.at

            x: Math.round(first ? (page.width - width) / 2 : (page.width - page.wide) / 2 + at * (width + 22))
            y: Math.round(first ? page.playTop : page.cardsTop + cell.row * (page.cardHeight + 22))
            width: Math.round(first ? 700 : (page.wide + 22) / cell.count - 22)
            height: Math.round(first ? 220 : page.cardHeight)
            z: kept ? 2 : 0
            visible: node.shown
            sourceComponent: first ? play : card

            Component { id: play; HomePlay { control: way.node; word: screen.control("playText") } }
            Component { id: card; HomeCard { control: way.node } }
            Loader {
                anchors.fill: parent
                z: -1
                active: way.kept
                sourceComponent: HomeHighlight {}
            }
        }
    }
    Item { // the icons on both sides of the board
        id: sides
        anchors.horizontalCenter: parent.horizontalCenter
        y: 28
        width: Math.min(page.width, 1360) - 48
        // Distance between two icons. It shrinks if there are many icons, so that they end above the cards.
        readonly property real step: Math.min(178, (page.cardsTop - y - 160) / Math.max(1, screen.iconRows - 1))

        Repeater {
            model: screen.control("icons").rows
            HomeIcon {
                required property var node
                readonly property bool atEnd: node.place % 2 === 1
                x: atEnd !== LayoutMirroring.enabled ? sides.width - width : 0
                y: Math.floor(node.place / 2) * sides.step
                width: 168
                control: node
            }
        }
    }
    Rectangle {
        anchors.fill: parent
        anchors.topMargin: -400 // extends over the top bar and the tabs
        anchors.bottomMargin: -400
        z: 1
        visible: screen.keptPlace >= 0
        color: Theme.screenDimming

        MultiPointTouchArea { anchors.fill: parent }
    }
}
