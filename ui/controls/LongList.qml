import QtQuick
import "qrc:/ui"

// A scrolling list that creates only the visible rows. The C++ `LongList` chooses them by the scroll
// position. Children are the content that scrolls.
//   `node`: a C++ `LongList`.
//   `scrollPosition`: the scroll position in design pixels.
Item {
    id: view

    default property alias content: page.data
    property var node
    readonly property var control: node.control("sight")
    readonly property var scroll: node.control("scroll")
    readonly property alias scrollPosition: list.scrollPosition
    // The scroll position that the finger has chosen. The list keeps this position when the window changes
    // its size.
    property real chosenPosition: 0
    // True if the C++ `LongList` didn't accept the last scroll position, because a popup was open. The
    // `Timer` then tries again.
    property bool isUnreported: false
    readonly property real requestedPosition: scroll.value
    readonly property var layoutSizes: [list.height, list.scrollRange, Theme.scale]

    function restorePosition() { list.scrollTo(chosenPosition) }

    onRequestedPositionChanged: if (!list.moving) list.scrollTo(chosenPosition = requestedPosition)
    onLayoutSizesChanged: Qt.callLater(restorePosition)
    Component.onCompleted: chosenPosition = requestedPosition

    Timer {
        running: view.isUnreported || Math.abs(view.control.value - list.height) > 1
        repeat: true
        interval: 100
        onTriggered: {
            view.control.slide(list.height)
            if (view.isUnreported) view.isUnreported = !view.scroll.slide(view.chosenPosition)
        }
    }
    Scroller {
        id: list
        readonly property var control: view.scroll
        anchors.fill: parent
        onScrollPositionChanged: if (moving) view.isUnreported = !view.scroll.slide(view.chosenPosition = scrollPosition)

        Item {
            id: page
            width: list.width
            height: view.node.length
        }
    }
}
