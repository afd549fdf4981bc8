import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A row of equal cards. One of them always comes to rest in the middle. A finger moves the row, and a tap on a neighbour
// brings that card to the middle. The carousel's state can move it, too.
//   node: a CardScrollRect's state    pitch: from one card to the next
//   beside: the size of the area where a tap means a neighbour
//   delegate: a CardRow.Card, which contains what a card shows
//   enter(): the cards come in from the side
//   scrolled, scrollTo(length), reveal(item): as in a Scroller
Item {
    id: row

    property var node
    property real pitch
    property size beside: Qt.size(pitch, height)
    property alias model: list.model
    property alias delegate: list.delegate
    property alias snapMode: list.snapMode
    readonly property var control: node.control("drag")
    readonly property alias count: list.count
    readonly property alias currentIndex: list.currentIndex
    readonly property alias currentItem: list.currentItem
    readonly property alias scrolled: list.contentX

    function enter() { entrance.restart() }
    function scrollTo(length) { list.contentX = length }
    function reveal(item) { scrollTo(item.mapToItem(list.contentItem, item.width / 2, 0).x - list.width / 2) }

    component Card: Item {
        id: card

        required property var node
        required property int index
        default property alias content: page.data
        readonly property ListView list: ListView.view
        // The distance from the middle in cards: 1 for the neighbour on the right, -1 for the left one.
        readonly property real place: (x + width / 2 - list.contentX - list.width / 2) / width
        readonly property real away: Math.min(1, Math.abs(place))
        readonly property bool isLeaving: list.turning && place * list.horizontalVelocity < 0

        width: list.pitch
        height: list.height

        Item {
            id: page
            width: card.width / scale
            height: card.height / scale
            scale: card.list.zoom
            transformOrigin: Item.TopLeft
        }
    }

    // The list uses the window's pixels instead of design pixels. A ListView compares a finger's movement with fixed numbers
    // of its own pixels. With design pixels, a tap that moves a little on a small phone would be a swipe.
    ListView {
        id: list

        readonly property real zoom: Theme.scale / Screen.devicePixelRatio
        readonly property real pitch: row.pitch * zoom
        readonly property int ways: row.node.ways
        // True while a finger moves the row, or the row still moves after a swipe. After a swipe within one frame, Qt sets only `flicking`.
        readonly property bool turning: moving || flicking
        property bool takesFingers: true
        property int resting: 0 // the card in the middle, or the one that is moving there
        readonly property var measures: [width, preferredHighlightBegin, preferredHighlightEnd]

        function go() {
            const movement = row.node.movement
            highlightMoveDuration = movement === "Jump" ? 0 : movement === "Sweep" ? 1000 * row.node.seconds : Theme.calm
            if (!turning) { // releases a resting finger: the list ignores a new currentIndex while a finger is down
                takesFingers = false
                takesFingers = true
            }
            currentIndex = resting = row.node.selectedCardIndex
            if (movement === "Entrance") row.enter()
        }
        // Ends all movement, with that card in the middle.
        function stay(index) {
            resting = index
            highlightMoveDuration = 0
            currentIndex = index
            forceLayout() // applies a new size first, which would cancel the movement
            positionViewAtIndex(index, ListView.SnapPosition)
            Qt.callLater(center)
        }
        function fit() { stay(row.node.selectedCardIndex) }
        function center() { // a mirrored list positions its cards late, so another card may be in the middle
            if (turning) return
            const card = itemAtIndex(resting)
            if (card) contentX = card.x + (card.width - width) / 2
            currentIndex = resting
        }

        width: row.width * zoom
        height: row.height * zoom
        scale: 1 / zoom
        transformOrigin: Item.TopLeft
        orientation: ListView.Horizontal
        // With these margins, the list creates all cards at once. It would create the cards of its cache later.
        displayMarginBeginning: 10000
        displayMarginEnd: 10000
        preferredHighlightBegin: (width - pitch) / 2
        preferredHighlightEnd: (width + pitch) / 2
        highlightRangeMode: ListView.StrictlyEnforceRange
        snapMode: ListView.SnapToItem
        maximumFlickVelocity: 2500 * zoom
        flickDeceleration: 1500 * zoom
        interactive: row.control.interactable && takesFingers
        onWaysChanged: go()
        onTurningChanged: {
            if (turning) return row.control.grab()
            // The game refuses the new card if a popup has opened over the row.
            stay(row.control.slide(currentIndex) ? currentIndex : row.node.selectedCardIndex)
            row.control.letGo()
        }
        onCurrentIndexChanged: if (turning) row.control.slide(currentIndex)
        // Waits until all measures have changed. Otherwise, the list would keep an end that it has computed from old and
        // new measures.
        onMeasuresChanged: Qt.callLater(fit)
        Component.onCompleted: go()

        transform: Translate {
            NumberAnimation on x {
                id: entrance
                running: false
                from: row.pitch
                to: 0
                duration: 2 * Theme.calm
                easing.type: Theme.spring
            }
        }

        // In the list itself, so that a drag that begins on a neighbour moves the list.
        Item {
            parent: list
            width: row.width
            height: row.height
            scale: list.zoom
            transformOrigin: Item.TopLeft

            component Neighbour: Item {
                property alias control: touch.control
                anchors.centerIn: parent
                width: row.beside.width
                height: row.beside.height
                Touch {
                    id: touch
                    moves: null
                    // A tap that stops the row at its last card disables the control. A disabled area would lose the
                    // finger, and the list would never hear that the finger lifts.
                    enabled: true
                }
            }
            Neighbour { anchors.horizontalCenterOffset: -row.pitch; control: row.node.control("LeftCard") }
            Neighbour { anchors.horizontalCenterOffset: row.pitch; control: row.node.control("RightCard") }
        }
    }
}
