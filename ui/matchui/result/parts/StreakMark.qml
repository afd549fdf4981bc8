import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// How many matches in a row a side has won. When that has ended, it is stamped on once more, and struck through.
//   node: the side's state
UiText {
    id: streak

    property var node

    control: node.control("streak")
    horizontalAlignment: Text.AlignHCenter
    size: Theme.small + 2
    color: node.isStreakBroken ? "#ff9a8c" : Theme.text

    Rectangle {
        id: stroke
        property real drawn: 0
        anchors.verticalCenter: parent.verticalCenter
        x: (parent.width - streak.contentWidth) / 2 - 12
        width: (streak.contentWidth + 24) * drawn
        height: 6
        radius: 3
        color: Theme.red
    }
    SequentialAnimation {
        running: streak.node.isStreakBroken
        ParallelAnimation {
            NumberAnimation { target: streak; property: "scale"; from: 5; to: 0.9; duration: 300; easing.type: Easing.InQuad }
            NumberAnimation { target: streak; property: "opacity"; from: 0; to: 1; duration: 300 }
        }
        NumberAnimation { target: streak; property: "scale"; to: 1; duration: 100 }
        NumberAnimation { target: stroke; property: "drawn"; to: 1; duration: 400; easing.type: Easing.OutCubic }
    }
}
