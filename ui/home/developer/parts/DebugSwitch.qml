import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A switch with a label.
//   `node`: a C++ `Toggle`.
//   `text`: the label.
//   `note`: a second line below the label.
Item {
    id: row

    property var node
    property string text
    property string note

    visible: node.shown
    height: 108

    UiToggle {
        id: toggle
        anchors.verticalCenter: parent.verticalCenter
        control: row.node
    }
    Column {
        anchors.verticalCenter: parent.verticalCenter
        x: toggle.width + 20
        width: parent.width - x

        UiText {
            width: parent.width
            text: row.text
            size: Theme.body - 4
        }
        UiText {
            width: parent.width
            text: row.note
            size: Theme.small - 2
            color: Theme.secondaryText
        }
    }
}
