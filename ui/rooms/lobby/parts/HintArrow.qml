import QtQuick
import "qrc:/ui/controls"

// A moving arrow that points at its parent, a button that the player should press.
//   `isBelow`: true if the arrow is below the button, not above it.
//   `offset`: the horizontal distance from the middle of the button.
Picture {
    id: arrow

    property bool isBelow: false
    property real offset: 0
    property real bounceProgress: 0

    anchors.horizontalCenter: parent.horizontalCenter
    anchors.horizontalCenterOffset: offset
    y: isBelow ? parent.height + 24 + 22 * bounceProgress : -height - 22 * bounceProgress
    width: 84
    height: width
    rotation: isBelow ? 180 : 0
    name: "signs/down.png"

    SequentialAnimation on bounceProgress {
        running: arrow.visible
        loops: Animation.Infinite
        NumberAnimation { to: 1; duration: 350; easing.type: Easing.OutQuad }
        NumberAnimation { to: 0; duration: 350; easing.type: Easing.InQuad }
    }
}
