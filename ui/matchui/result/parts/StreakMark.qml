import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Shows how many matches in a row a side has won. If this match has ended the series, the text is stamped
// onto the card and crossed out.
//   `node`: a C++ `ResultScreen::Side`.
UiText {
    id: streak

    property var node
    // Progress of the line that crosses out the text, from 0 to 1.
    property real lineProgress: 0

    control: node.control("streak")
    horizontalAlignment: Text.AlignHCenter
    size: Theme.small + 2
    color: node.isStreakBroken ? "#ffb3a8" : Theme.text

    Rectangle { // border that makes the text look like a stamp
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
        width: (streak.contentWidth + 20) * streak.lineProgress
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
        NumberAnimation { target: streak; property: "lineProgress"; to: 1; duration: 400; easing.type: Easing.OutCubic }
    }
}
