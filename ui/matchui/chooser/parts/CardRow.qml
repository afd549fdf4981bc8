import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A row of equal cards, one of them always in the middle. A finger moves them, a tap on a neighbour brings it there,
// and the carousel's state says what else does.
//   node: a CardScrollRect's state    pitch: from one card to the next    beside: how large a neighbour is to a finger
//   enter(): they come in from the side
//   scrolled, scrollTo(length), reveal(item): as a Scroller has them
ListView {
    id: list

    property var node
    property real pitch
    property size beside: Qt.size(pitch, height)
    readonly property var control: node.control("drag")
    readonly property int ways: node.ways
    readonly property real scrolled: contentX
    readonly property var measures: [width, preferredHighlightBegin, preferredHighlightEnd]

    // How far a card is from the middle: 0 there, 1 for a neighbour, below 0 to the left.
    function place(card) { return (card.x + card.width / 2 - contentX - width / 2) / pitch }
    function go() {
        const movement = node.movement
        highlightMoveDuration = movement === "Jump" ? 0 : movement === "Sweep" ? 1000 * node.seconds : Theme.calm
        currentIndex = node.selectedCardIndex
        if (movement === "Entrance") enter()
    }
    function enter() { entrance.restart() }
    function stay() { // a resized list forgets where it was going
        highlightMoveDuration = 0
        currentIndex = node.selectedCardIndex
        forceLayout()
        positionViewAtIndex(currentIndex, ListView.SnapPosition)
        Qt.callLater(center)
    }
    function center() { // a mirrored list has its cards in their places only now, and maybe another one in the middle
        if (moving) return
        const card = itemAtIndex(node.selectedCardIndex)
        if (card) contentX = card.x + (card.width - width) / 2
        currentIndex = node.selectedCardIndex
    }
    function scrollTo(length) { contentX = length }
    function reveal(item) { scrollTo(item.mapToItem(contentItem, item.width / 2, 0).x - width / 2) }

    orientation: ListView.Horizontal
    // All cards are there from the start: those of the cache would come when there is time.
    displayMarginBeginning: 10000
    displayMarginEnd: 10000
    preferredHighlightBegin: (width - pitch) / 2
    preferredHighlightEnd: (width + pitch) / 2
    highlightRangeMode: ListView.StrictlyEnforceRange
    snapMode: ListView.SnapToItem
    interactive: control.interactable
    onWaysChanged: go()
    onMovementStarted: control.grab()
    onCurrentIndexChanged: if (moving) control.slide(currentIndex)
    onMovementEnded: control.letGo()
    onMeasuresChanged: stay()
    Component.onCompleted: go()

    transform: Translate {
        NumberAnimation on x {
            id: entrance
            running: false
            from: list.pitch
            to: 0
            duration: 2 * Theme.calm
            easing.type: Theme.spring
        }
    }

    // In the list itself, so that a finger that moves on drags it.
    component Neighbour: Item {
        property alias control: touch.control
        anchors.centerIn: parent
        width: list.beside.width
        height: list.beside.height
        Touch { id: touch; moves: null }
    }
    Neighbour { parent: list; anchors.horizontalCenterOffset: -list.pitch; control: list.node.control("LeftCard") }
    Neighbour { parent: list; anchors.horizontalCenterOffset: list.pitch; control: list.node.control("RightCard") }
}
