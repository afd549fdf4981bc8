import QtQuick
import "qrc:/ui"

// An area that scrolls vertically if its content is too high. Children are the content. A drag can start on a
// button, and then doesn't press it. The area ignores horizontal swipes, so that they can change the page.
//   `scrollPosition`: the scroll position, 0 at the top.
//   `moving`: true while a finger or its momentum scrolls the content.
//   `locked`: the player can't scroll.
//   `reveal(item)`: scrolls the item to the middle, as far as possible.
Item {
    id: scroller

    default property alias content: page.data
    readonly property real scrollRange: Math.max(0, page.height - height)
    readonly property real scrollPosition: view.contentY / view.zoom
    readonly property bool moving: view.moving
    property bool locked: false

    function scrollTo(length) {
        view.cancelFlick()
        view.contentY = Math.max(0, Math.min(scrollRange, length)) * view.zoom
    }
    function reveal(item) { scrollTo(item.mapToItem(page, 0, item.height / 2).y - height / 2) }

    // The `Flickable` is scaled to window pixels, because it starts to scroll after a fixed number of pixels.
    // With tiny design pixels, a trembling finger would be enough.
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
            interactive: scroller.scrollRange > 0 && !scroller.locked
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
            // Catches the tap that stops a moving list, so that the tap doesn't press a button.
            MultiPointTouchArea {
                y: view.contentY
                width: view.width
                height: view.height
                visible: view.flicking || stopping.pressed
                touchPoints: TouchPoint { id: stopping }
            }
        },
        Rectangle { // the scroll bar
            anchors.right: parent.right
            visible: view.interactive
            y: (scroller.height - height) * Math.max(0, Math.min(1, scroller.scrollPosition / Math.max(1, scroller.scrollRange)))
            width: 8
            height: Math.max(80, scroller.height * scroller.height / Math.max(1, page.height))
            radius: 4
            color: Theme.gold
            opacity: view.moving ? 0.9 : 0.4
            Behavior on opacity { NumberAnimation { duration: Theme.mediumDuration } }
        }
    ]
}
