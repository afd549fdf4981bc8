import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A number with an icon, right-aligned in a row of a ranking. It shows the coins or gems that a player has
// won.
//   `control`: a C++ `Text`.
Item {
    id: amount

    property var control
    property alias icon: mark.name
    property alias color: number.color
    property alias strong: number.bold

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
