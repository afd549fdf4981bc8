import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// What somebody has won: a number with its icon, at the end of its line.
//   control: a Text's state    icon    color    strong
Item {
    id: amount

    property var control
    property alias icon: mark.name
    property alias color: number.color
    property alias strong: number.strong

    visible: control.shown
    width: parent.width
    height: 50

    Picture {
        id: mark
        anchors.right: parent.right
        anchors.verticalCenter: parent.verticalCenter
        width: 44
        height: width
    }
    UiText {
        id: number
        anchors.left: parent.left
        anchors.right: mark.left
        anchors.rightMargin: 10
        height: parent.height
        horizontalAlignment: Text.AlignRight
        control: amount.control
        size: Theme.body
    }
}
