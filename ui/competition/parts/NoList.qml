import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A message in place of a list that can't be shown, with a button such as "Retry". Children are placed below
// the button.
//   `message`, `caption`: C++ `Text` objects.
//   `action`: a C++ `Button`.
Panel {
    id: note

    property var message
    property var caption
    property var action
    default property alias more: content.data

    visible: message.shown
    width: Math.min(parent.width - 2 * Theme.margin, 900)
    height: content.height + 120

    Column {
        id: content
        anchors.centerIn: parent
        width: parent.width - 120
        spacing: 36

        Picture {
            anchors.horizontalCenter: parent.horizontalCenter
            width: 190
            height: width
            name: "icons/cup.png"
        }
        UiText {
            width: parent.width
            height: 130
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.WordWrap
            control: note.message
            size: Theme.body + 4
        }
        UiButton {
            anchors.horizontalCenter: parent.horizontalCenter
            width: 440
            control: note.action
            caption: note.caption
        }
    }
}
