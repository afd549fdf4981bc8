import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A labelled input field with a button that applies the text.
//   `node`: a C++ `Entry`.
//   `text`: the label.
Item {
    id: entry

    property var node
    property string text

    visible: node.shown
    height: 132

    UiText {
        x: 8
        width: parent.width - x
        height: 38
        text: entry.text
        size: Theme.small - 2
        color: Theme.secondaryText
    }
    UiInput {
        anchors.bottom: parent.bottom
        width: parent.width - apply.width - 12
        height: 92
        control: entry.node
        input.inputMethodHints: Qt.ImhPreferNumbers
        onAccepted: apply.control.press()
    }
    IconButton {
        id: apply
        anchors.right: parent.right
        anchors.bottom: parent.bottom
        anchors.bottomMargin: -6
        width: 102
        sign: "check"
        control: entry.node.control("applyBtn")
    }
}
