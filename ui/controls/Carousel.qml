import QtQuick
import "qrc:/ui"

// Shows the pages of a `PagedPopup` side by side. The player turns pages with arrows or by swiping. A row of
// dots marks the current page. Children are placed between the two arrows.
//   `pages`: a C++ `List`.
//   `page`: the component for a page. In it, `parent.node` is the C++ object of the page.
//   `tall`: the height of a page.
Column {
    id: carousel

    property var pages
    property Component page
    property real tall
    default property alias content: foot.data

    spacing: 8

    MultiPointTouchArea {
        id: pager

        readonly property real way: LayoutMirroring.enabled ? -1 : 1
        readonly property real pitch: width + 2 * Theme.margin
        readonly property var back: screen.control("BackArrow")
        readonly property var forward: screen.control("ForwardArrow")
        property real pressedAt
        // How far the finger has dragged the pages. 1 is one page forwards.
        property real pull: 0
        // If there is no page in this direction, a drag moves the pages only a little.
        property real place: screen.page + pull * ((pull > 0 ? forward : back).shown ? 1 : 0.2)

        width: parent.width
        height: carousel.tall
        maximumTouchPoints: 1
        touchPoints: TouchPoint { id: finger }
        onPressed: pressedAt = finger.x
        // A horizontal swipe can start on a button. `grab` takes the touch away from the button, so that it
        // isn't pressed.
        onGestureStarted: gesture => {
            if (Math.abs(finger.x - finger.startX) <= Math.abs(finger.y - finger.startY)) return
            // Qt tells the button only about the touch with the id 0.
            if (finger.pointId !== 0)
                for (const on of [false, true]) inside.enabled = on
            gesture.grab()
        }
        onUpdated: pull = Math.max(-1, Math.min(1, way * (pressedAt - finger.x) / pitch))
        onCanceled: pull = 0
        onReleased: {
            if (Math.abs(pull) > 0.12) (pull > 0 ? forward : back).press()
            pull = 0
        }
        Behavior on place {
            enabled: !finger.pressed || pager.pull === 0
            NumberAnimation { duration: Theme.calm; easing.type: Theme.easeIn }
        }

        Item { // as wide as the inside of the popup's frame
            id: inside
            anchors.fill: parent
            anchors.margins: -24
            clip: true

            Repeater {
                id: sheets
                model: carousel.pages.rows

                Loader {
                    required property var node
                    required property int index

                    x: 24 + pager.way * (index - pager.place) * pager.pitch
                    y: 24
                    width: pager.width
                    height: pager.height
                    visible: Math.abs(index - pager.place) < 0.99
                    sourceComponent: carousel.page
                }
            }
        }
    }
    Row {
        anchors.horizontalCenter: parent.horizontalCenter
        height: 56
        spacing: 20
        opacity: sheets.count > 1 ? 1 : 0

        Repeater {
            model: sheets.count

            Rectangle {
                required property int index

                width: 24
                height: width
                radius: width / 2
                color: index === screen.page ? "white" : "#99000000"
                border.width: index === screen.page ? 0 : 2
                border.color: Theme.edge
                Behavior on color { ColorAnimation { duration: Theme.swift } }
            }
        }
    }
    Item {
        width: parent.width
        height: Theme.touch

        IconButton {
            anchors.left: parent.left
            anchors.verticalCenter: parent.verticalCenter
            width: 132
            sign: "back"
            control: pager.back
        }
        Item {
            id: foot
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
