import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// How many matches in a row a side has won. When that has ended, it is stamped on once more, and struck through.
//   node: the side's state
UiText {
    id: streak

    property var node
    // Of the stroke.
    property real drawn: 0

    control: node.control("streak")
    horizontalAlignment: Text.AlignHCenter
    size: Theme.small + 2
    color: node.isStreakBroken ? "#ffb3a8" : Theme.text

    Rectangle { // the stamp's edge
        anchors.centerIn: parent
        visible: streak.node.isStreakBroken
        width: streak.contentWidth + 44
        height: 50
        radius: 12
        color: "transparent"
        border.color: Theme.red
        border.width: 4
    }
    Rectangle {
        anchors.verticalCenter: parent.verticalCenter
        x: (parent.width - streak.contentWidth) / 2 - 10
        width: (streak.contentWidth + 20) * streak.drawn
        height: 3
        color: Theme.red
    }
    SequentialAnimation {
        running: streak.node.isStreakBroken
        ParallelAnimation {
            NumberAnimation { target: streak; property: "scale"; from: 5; to: 0.9; duration: 300; easing.type: Easing.InQuad }
            NumberAnimation { target: streak; property: "opacity"; from: 0; to: 1; duration: 300 }
            NumberAnimation { target: streak; property: "rotation"; to: -3; duration: 300 }
        }
        NumberAnimation { target: streak; property: "scale"; to: 1; duration: 100 }
        NumberAnimation { target: streak; property: "drawn"; to: 1; duration: 400; easing.type: Easing.OutCubic }
    }
}
