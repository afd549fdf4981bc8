import QtQuick
import "qrc:/ui"

// A list that the game lays out, because only what is in sight is made: it tells how far the list has moved and how much
// of it can be seen, and follows whoever else moves it. Children lie in it, as wide as it is.
//   node: a LongList's state    scrolled: how far, in design pixels
Item {
    id: view

    default property alias content: aisle.data
    property var node
    readonly property var control: node.control("sight")
    readonly property var scroll: node.control("scroll")
    readonly property alias scrolled: list.scrolled
    // What a finger has brought to the top. It stays there whatever becomes of the window.
    property real place: 0
    // A popup that comes over the list in its swing keeps the game from hearing where it ends.
    property bool isUnheard: false
    readonly property real told: scroll.value
    readonly property var measures: [list.height, list.way, Theme.scale]

    function keepPlace() { list.scrollTo(place) }

    onToldChanged: if (!list.moving) list.scrollTo(place = told)
    onMeasuresChanged: Qt.callLater(keepPlace)
    Component.onCompleted: place = told

    Timer {
        running: view.isUnheard || Math.abs(view.control.value - list.height) > 1
        repeat: true
        interval: 100
        onTriggered: {
            view.control.slide(list.height)
            if (view.isUnheard) view.isUnheard = !view.scroll.slide(view.place)
        }
    }
    Scroller {
        id: list
        readonly property var control: view.scroll
        anchors.fill: parent
        onScrolledChanged: if (moving) view.isUnheard = !view.scroll.slide(view.place = scrolled)

        Item {
            id: aisle
            width: list.width
            height: view.node.length
        }
    }
}
