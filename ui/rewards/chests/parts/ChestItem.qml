import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/store/page/parts"

// An item, such as a striker, of which a chest can contain pieces. A tap shows the item in a large view.
//   `item`: a C++ `ChestFind`.
Item {
    id: face

    property var item

    height: width + 48

    Rectangle {
        anchors.fill: parent
        radius: 22
        color: "#c00a1226"
        border { color: face.item.category === "EPIC" ? Theme.gold : Theme.border; width: 3 }
    }
    AssetLook {
        id: look
        anchors.horizontalCenter: parent.horizontalCenter
        y: 20
        width: parent.width - 44
        offer: face.item
    }
    PieceBar {
        x: 14
        y: parent.height - 46
        width: parent.width - 28
        offer: face.item
    }
    Badge { // the number of pieces that the chest may contain
        readonly property var control: face.item.control("range")
        anchors.horizontalCenter: parent.horizontalCenter
        y: -height / 2
        count: control.shown ? 1 : 0
        text: control.text
        color: Theme.blue
    }
    Touch { control: face.item.control("card"); shrinks: look }
}
