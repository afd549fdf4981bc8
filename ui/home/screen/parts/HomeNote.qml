import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A small plate that is as wide as its text.
//   `control`: a C++ `Text`.
//   `showsDot`: shows a green dot before the text.
Rectangle {
    id: note

    property var control
    property bool showsDot: false

    visible: control.shown
    width: words.implicitWidth + (showsDot ? 66 : 40)
    height: Math.max(52, words.implicitHeight)
    radius: height / 2
    color: "#d80a1226"
    border.color: Theme.border
    border.width: 2

    Rectangle {
        anchors.left: parent.left
        anchors.leftMargin: 18
        anchors.verticalCenter: parent.verticalCenter
        visible: note.showsDot
        width: 18
        height: width
        radius: width / 2
        color: Theme.green
    }
    UiText {
        id: words
        anchors.right: parent.right
        anchors.rightMargin: 20
        anchors.verticalCenter: parent.verticalCenter
        text: note.control.text
        size: Theme.small
    }
}
