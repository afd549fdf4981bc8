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
    // By a finger. A swipe within one picture flicks it, and Qt doesn't say that it moves.
    readonly property bool turning: moving || flicking
    property int resting: 0 // at this card, or on the way there
    readonly property var measures: [width, preferredHighlightBegin, preferredHighlightEnd]

    // How far a card is from the middle: 0 there, 1 for a neighbour, below 0 to the left.
    function place(card) { return (card.x + card.width / 2 - contentX - width / 2) / pitch }
    function go() {
        const movement = node.movement
        highlightMoveDuration = movement === "Jump" ? 0 : movement === "Sweep" ? 1000 * node.seconds : Theme.calm
        currentIndex = resting = node.selectedCardIndex
        if (movement === "Entrance") enter()
    }
    function enter() { entrance.restart() }
    // At rest at once, with that card in the middle.
    function stay(index) {
        resting = index
        highlightMoveDuration = 0
        currentIndex = index
        forceLayout() // a resized list forgets where it was going
        positionViewAtIndex(index, ListView.SnapPosition)
        Qt.callLater(center)
    }
    function center() { // a mirrored list has its cards in their places only now, and maybe another one in the middle
        if (turning) return
        const card = itemAtIndex(resting)
        if (card) contentX = card.x + (card.width - width) / 2
        currentIndex = resting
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
    onTurningChanged: {
        if (turning) return control.grab()
        // Under something that has come over it, the game keeps its card.
        stay(control.slide(currentIndex) ? currentIndex : node.selectedCardIndex)
        control.letGo()
    }
    onCurrentIndexChanged: if (turning) control.slide(currentIndex)
    onMeasuresChanged: stay(node.selectedCardIndex)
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
