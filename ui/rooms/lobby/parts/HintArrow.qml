import QtQuick
import "qrc:/ui/controls"

// A moving arrow that points at its parent, a button that the player should press.
//   `below`: true if the arrow is below the button, not above it.
//   `aside`: the horizontal distance from the middle of the button.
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
