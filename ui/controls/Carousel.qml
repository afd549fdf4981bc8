import QtQuick
import "qrc:/ui"

// Shows the pages of a `PagedPopup` side by side. The player turns pages with arrows or by swiping. A row of
// dots marks the current page. Children are placed between the two arrows.
//   `pages`: a C++ `List`.
//   `page`: the component for a page. In it, `parent.node` is the C++ object of the page.
//   `pageHeight`: the height of a page.
Column {
    id: carousel

    property var pages
    property Component page
    property real pageHeight
    default property alias content: footer.data

    spacing: 8

    Item {
        id: pager

        // 1 if the next page is on the right, -1 if it is on the left.
        readonly property real direction: LayoutMirroring.enabled ? -1 : 1
        readonly property real pageDistance: width + 2 * Theme.margin
        readonly property var back: screen.control("BackArrow")
        readonly property var forward: screen.control("ForwardArrow")
        // How far the finger has dragged the pages. 1 is one page forwards.
        property real dragOffset: 0
        // Index of the page in the middle. It is a fraction while the pages move. If there is no page in the
        // direction of a drag, the drag moves the pages only a little.
        property real position: {
            const arrow = dragOffset > 0 ? forward : back
            return screen.page + dragOffset * (arrow.shown ? 1 : 0.2)
        }

        width: parent.width
        height: carousel.pageHeight
        Behavior on position {
            enabled: !drag.active || pager.dragOffset === 0
            NumberAnimation { duration: Theme.longDuration; easing.type: Theme.easeIn }
        }

        DragHandler { // takes over horizontal drags that start on a button, which then isn't pressed
            id: drag

            target: null
            yAxis.enabled: false
            onCentroidChanged: {
                if (!active) return
                const dragged = centroid.pressPosition.x - centroid.position.x
                pager.dragOffset = Math.max(-1, Math.min(1, pager.direction * dragged / pager.pageDistance))
            }
            onCanceled: pager.dragOffset = 0
            onGrabChanged: transition => {
                if (transition !== PointerDevice.UngrabExclusive) return
                const isPageTurned = Math.abs(pager.dragOffset) > 0.12
                if (isPageTurned) (pager.dragOffset > 0 ? pager.forward : pager.back).press()
                pager.dragOffset = 0
            }
        }
        Item { // as wide as the inside of the popup's frame
            anchors.fill: parent
            anchors.margins: -24
            clip: true

            Repeater {
                id: pageRepeater
                model: carousel.pages.rows

                Loader {
                    required property var node
                    required property int index

                    x: 24 + pager.direction * (index - pager.position) * pager.pageDistance
                    y: 24
                    width: pager.width
                    height: pager.height
                    visible: Math.abs(index - pager.position) < 0.99
                    sourceComponent: carousel.page
                }
            }
        }
    }
    Row {
        anchors.horizontalCenter: parent.horizontalCenter
        height: 56
        spacing: 20
        opacity: pageRepeater.count > 1 ? 1 : 0

        Repeater {
            model: pageRepeater.count

            Rectangle {
                required property int index

                width: 24
                height: width
                radius: width / 2
                color: index === screen.page ? "white" : "#99000000"
                border.width: index === screen.page ? 0 : 2
                border.color: Theme.border
                Behavior on color { ColorAnimation { duration: Theme.mediumDuration } }
            }
        }
    }
    Item {
        width: parent.width
        height: Theme.touchSize

        IconButton {
            anchors.left: parent.left
            anchors.verticalCenter: parent.verticalCenter
            width: 132
            sign: "back"
            control: pager.back
        }
        Item {
            id: footer
            anchors.centerIn: parent
            width: 480
            height: parent.height
        }
        IconButton {
            anchors.right: parent.right
            anchors.verticalCenter: parent.verticalCenter
            width: 132
            sign: "forward"
            control: pager.forward
        }
    }
}
