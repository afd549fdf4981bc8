import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The player's portrait and name, and the account that is signed in.
//   `node`: the C++ object with the player's data.
Item {
    id: plate

    property var node

    height: 176

    Avatar {
        id: avatar
        anchors.left: parent.left
        width: plate.height
        portrait: plate.node.control("portrait").source
        frame: plate.node.control("frameImg").source || "brass"
    }
    Column {
        anchors.left: avatar.right
        anchors.leftMargin: Theme.gap + 4
        anchors.right: parent.right
        anchors.verticalCenter: parent.verticalCenter

        UiText {
            width: parent.width
            height: 76
            horizontalAlignment: Text.AlignLeft
            control: plate.node.control("userName")
            size: Theme.heading + 6
            bold: true
        }
        UiText {
            width: parent.width
            height: 56
            horizontalAlignment: Text.AlignLeft
            control: plate.node.control("AccountText")
            size: Theme.body - 2
            color: Theme.secondaryText
        }
    }
}
