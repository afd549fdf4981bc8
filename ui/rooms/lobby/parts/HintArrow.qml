import QtQuick
import "qrc:/ui/controls"

// Points at the button that it lies in: what to press next.
//   below: it stands under the button, not over it    aside: how far from its middle
Picture {
    id: arrow

    property bool below: false
    property real aside: 0
    property real way: 0

    anchors.horizontalCenter: parent.horizontalCenter
    anchors.horizontalCenterOffset: aside
    y: below ? parent.height + 24 + 22 * way : -height - 22 * way
    width: 84
    height: width
    rotation: below ? 180 : 0
    name: "signs/down.png"

    SequentialAnimation on way {
        running: arrow.visible
        loops: Animation.Infinite
        NumberAnimation { to: 1; duration: 350; easing.type: Easing.OutQuad }
        NumberAnimation { to: 0; duration: 350; easing.type: Easing.InQuad }
    }
}
