import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A row of equal cards that always stops with one card in the middle. The player drags the row, or taps a
// neighbouring card to move it to the middle. C++ code can also move the row.
//   `node`: a C++ `CardScrollRect`.
//   `pitch`: the distance from one card to the next.
//   `neighbourSize`: the size of the area in which a tap selects the neighbouring card.
//   `delegate`: a `CardRow.Card` that contains the items of a card.
//   `enter()`: moves the cards in from the side.
//   `scrollPosition`, `scrollTo(length)`, `reveal(item)`: see `Scroller`.
Item {
    id: row

    property var node
    property real pitch
    property size neighbourSize: Qt.size(pitch, height)
    property alias model: list.model
    property alias delegate: list.delegate
    property alias snapMode: list.snapMode
    readonly property var control: node.control("drag")
    readonly property alias count: list.count
    readonly property alias currentIndex: list.currentIndex
    readonly property alias currentItem: list.currentItem
    readonly property alias scrollPosition: list.contentX

    function enter() { entrance.restart() }
    function scrollTo(length) { list.contentX = length }
    function reveal(item) { scrollTo(item.mapToItem(list.contentItem, item.width / 2, 0).x - list.width / 2) }

    component Card: Item {
        id: card

        required property var node
        required property int index
        default property alias content: page.data
        readonly property ListView list: ListView.view
        // Distance of the card from the middle, counted in cards: 1 for the right neighbour, -1 for the left
        // one.
        readonly property real offsetFromMiddle: (x + width / 2 - list.contentX - list.width / 2) / width
        readonly property real distanceFromMiddle: Math.min(1, Math.abs(offsetFromMiddle))
        readonly property bool isLeaving: list.isMoving && offsetFromMiddle * list.horizontalVelocity < 0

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

    // The list is scaled to window pixels, because a drag begins after a fixed number of pixels. With a
    // phone's tiny design pixels, it would begin too early.
    ListView {
        id: list

        readonly property real zoom: Theme.scale / Screen.devicePixelRatio
        readonly property real pitch: row.pitch * zoom
        // Increases with each movement that C++ requests.
        readonly property int movementCount: row.node.ways
        // True while a finger moves the row, and until the row stops after a swipe. If a swipe lasts only one
        // frame, Qt sets `flicking` but not `moving`.
        readonly property bool isMoving: moving || flicking
        property bool acceptsTouches: true
        property int middleIndex: 0 // index of the card that is in the middle, or is moving there
        readonly property var layoutSizes: [width, preferredHighlightBegin, preferredHighlightEnd]

        function moveToSelectedCard() {
            const movement = row.node.movement
            const durations = { Jump: 0, Sweep: 1000 * row.node.seconds }
            highlightMoveDuration = durations[movement] ?? Theme.longDuration
            // Ends the touch of a finger that rests on the list. Otherwise, the list would ignore the new
            // `currentIndex`.
            if (!dragging) {
                acceptsTouches = false
                acceptsTouches = true
            }
            currentIndex = middleIndex = row.node.selectedCardIndex
            if (movement === "Entrance") row.enter()
        }
        // Stops all movement, and puts the card `index` in the middle at once.
        function stopAt(index) {
            middleIndex = index
            highlightMoveDuration = 0
            currentIndex = index
            forceLayout() // applies a new size now, because it would cancel the movement later
            positionViewAtIndex(index, ListView.SnapPosition)
            Qt.callLater(center)
        }
        function stopAtSelectedCard() { stopAt(row.node.selectedCardIndex) }
        // Moves the card with the index `middleIndex` to the middle. In right-to-left languages, this must
        // wait until the list has positioned its cards.
        function center() {
            if (isMoving) return
            const card = itemAtIndex(middleIndex)
            if (card) contentX = card.x + (card.width - width) / 2
            currentIndex = middleIndex
        }

        width: row.width * zoom
        height: row.height * zoom
        scale: 1 / zoom
        transformOrigin: Item.TopLeft
        orientation: ListView.Horizontal
        // Large margins make the list create all cards at once. A large `cacheBuffer` would create the hidden
        // cards later.
        displayMarginBeginning: 10000
        displayMarginEnd: 10000
        preferredHighlightBegin: (width - pitch) / 2
        preferredHighlightEnd: (width + pitch) / 2
        highlightRangeMode: ListView.StrictlyEnforceRange
        // If the row could overshoot, `SnapOneItem` would sometimes let it creep for minutes.
        boundsBehavior: snapMode === ListView.SnapOneItem ? Flickable.DragOverBounds : Flickable.DragAndOvershootBounds
        snapMode: ListView.SnapToItem
        maximumFlickVelocity: 2500 * zoom
        flickDeceleration: 1500 * zoom
        interactive: row.control.interactable && acceptsTouches
        onMovementCountChanged: moveToSelectedCard()
        onIsMovingChanged: {
            if (isMoving) return row.control.grab()
            // The C++ control rejects the new card if a popup has opened over the row. The row then returns
            // to the old card.
            stopAt(row.control.slide(currentIndex) ? currentIndex : row.node.selectedCardIndex)
            row.control.letGo()
        }
        onCurrentIndexChanged: if (isMoving) row.control.slide(currentIndex)
        // Calls `stopAtSelectedCard` after all sizes have changed. Otherwise, it would mix old and new sizes.
        onLayoutSizesChanged: Qt.callLater(stopAtSelectedCard)
        Component.onCompleted: moveToSelectedCard()

        transform: Translate {
            NumberAnimation on x {
                id: entrance
                running: false
                from: row.pitch
                to: 0
                duration: 2 * Theme.longDuration
                easing.type: Theme.spring
            }
        }

        // Touch areas for the neighbouring cards. They are inside the list, so that dragging a neighbouring
        // card moves the list.
        Item {
            parent: list
            width: row.width
            height: row.height
            scale: list.zoom
            transformOrigin: Item.TopLeft

            component Neighbour: Item {
                property alias control: touch.control
                anchors.centerIn: parent
                width: row.neighbourSize.width
                height: row.neighbourSize.height
                Touch {
                    id: touch
                    shrinks: null
                    // The touch area stays enabled even if a tap disables its button. Otherwise, the list
                    // wouldn't notice that the finger was lifted.
                    enabled: true
                }
            }
            Neighbour { anchors.horizontalCenterOffset: -row.pitch; control: row.node.control("LeftCard") }
            Neighbour { anchors.horizontalCenterOffset: row.pitch; control: row.node.control("RightCard") }
        }
    }
}
