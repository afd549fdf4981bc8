import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// The home page: a picture of a board, a large button that starts a match, and cards for the other game
// modes. Icons are on both sides of the board.
Item {
    id: page

    readonly property real cardsWidth: Math.min(width - 64, 1180)
    readonly property int cardCount: screen.wayCount - 1
    // Number of rows of cards. A row has two or three cards, or four if there are many game modes.
    readonly property int rows: cardCount <= 3 ? 1 : 2
    readonly property real cardGap: 22
    readonly property real cardHeight: Math.min(400, height * (rows === 1 ? 0.2 : 0.31 / rows))
    readonly property real cardsTop: height - 44 - rows * (cardHeight + cardGap) + cardGap
    readonly property real playTop: cardsTop - 220 - Math.max(36, (height - 1500) * 0.09)

    // Returns a card's row, its column, and the number of cards in that row. `place` is the card's index
    // among all game modes. If the rows have different lengths, the lower rows are longer.
    function cardCell(place) {
        let firstPlace = 1 // place of the row's first card. Place 0 is the Play button.
        for (let row = 0; ; ++row) {
            const count = Math.floor((cardCount + row) / rows)
            if (place < firstPlace + count || row === rows - 1) return { row: row, column: place - firstPlace, count: count }
            firstPlace += count
        }
    }

    Picture {
        id: board
        readonly property real availableHeight: page.playTop - logo.height
        anchors.horizontalCenter: parent.horizontalCenter
        y: Math.round(page.playTop + height * 0.03 - height - Math.max(0, availableHeight - height) * 0.3)
        width: Math.round(Math.min(page.width - (screen.iconRows > 2 ? 260 : 0), availableHeight * 1.25))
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
            id: entry
            required property var node
            readonly property var cardCell: page.cardCell(node.place)
            readonly property bool isPlayButton: node.place === 0
            readonly property bool isHighlighted: node.place === screen.keptPlace
            readonly property int column: LayoutMirroring.enabled ? cardCell.count - 1 - cardCell.column : cardCell.column

            x: Math.round(isPlayButton ? (page.width - width) / 2 : (page.width - page.cardsWidth) / 2 + column * (width + page.cardGap))
            y: Math.round(isPlayButton ? page.playTop : page.cardsTop + cardCell.row * (page.cardHeight + page.cardGap))
            width: Math.round(isPlayButton ? 700 : (page.cardsWidth + page.cardGap) / cardCell.count - page.cardGap)
            height: Math.round(isPlayButton ? 220 : page.cardHeight)
            z: isHighlighted ? 2 : 0
            visible: node.shown
            sourceComponent: isPlayButton ? play : card

            Component { id: play; HomePlay { control: entry.node; caption: screen.control("playText") } }
            Component { id: card; HomeCard { control: entry.node } }
            Loader {
                anchors.fill: parent
                z: -1
                active: entry.isHighlighted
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
                readonly property bool isRightColumn: node.place % 2 === 1
                x: isRightColumn !== LayoutMirroring.enabled ? sides.width - width : 0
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
