import QtQuick
import "qrc:/ui"

// What is longer than its place, moved up and down by the finger. Children are its content, which is as long as they
// reach. A drag may begin on any button in it, also on a disabled one, and presses nothing; one that goes mostly
// sideways is left to a pager around it. What fits doesn't move.
//   scrolled: how far, 0 to `way`    scrollTo(length)
//   moving: by a finger or its swing    locked: no finger moves it
//   reveal(item): brings something of the content to the middle, as far as that goes
Item {
    id: scroller

    default property alias content: page.data
    readonly property real way: Math.max(0, page.height - height)
    readonly property real scrolled: view.contentY / view.zoom
    readonly property bool moving: view.moving
    property bool locked: false

    function scrollTo(length) {
        view.cancelFlick()
        view.contentY = Math.max(0, Math.min(way, length)) * view.zoom
    }
    function reveal(item) { scrollTo(item.mapToItem(page, 0, item.height / 2).y - height / 2) }

    // It measures the finger in its own pixels, so these are the window's, as they are for a pager. In design pixels a
    // tremble would be a drag, and so would a swipe that isn't quite level.
    data: [
        Flickable {
            id: view

            readonly property real zoom: Theme.scale / Screen.devicePixelRatio

            width: scroller.width * zoom
            height: scroller.height * zoom
            scale: 1 / zoom
            transformOrigin: Item.TopLeft
            contentHeight: page.height * zoom
            flickableDirection: Flickable.VerticalFlick
            interactive: scroller.way > 0 && !scroller.locked
            clip: interactive
            pixelAligned: true
            maximumFlickVelocity: 7000 * zoom
            flickDeceleration: 4000 * zoom

            Item {
                id: page
                width: scroller.width
                height: childrenRect.y + childrenRect.height
                scale: view.zoom
                transformOrigin: Item.TopLeft
            }
            MultiPointTouchArea { // who stops its swing means no button that came under the finger
                y: view.contentY
                width: view.width
                height: view.height
                visible: view.flicking || stopping.pressed
                touchPoints: TouchPoint { id: stopping }
            }
        },
        Rectangle { // which part is in sight
            anchors.right: parent.right
            visible: view.interactive
            y: (scroller.height - height) * Math.max(0, Math.min(1, scroller.scrolled / Math.max(1, scroller.way)))
            width: 8
            height: Math.max(80, scroller.height * scroller.height / Math.max(1, page.height))
            radius: 4
            color: Theme.gold
            opacity: view.moving ? 0.9 : 0.4
            Behavior on opacity { NumberAnimation { duration: Theme.swift } }
        }
    ]
}
