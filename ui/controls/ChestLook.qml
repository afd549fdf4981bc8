import QtQuick
import "qrc:/ui"

// A chest, as large as its box.
//   kind: "p", "e", "m" or "gm"    isOpen: its lid goes up    restless: it rattles now and then
Item {
    id: chest

    property string kind
    property bool isOpen: false
    property bool restless: false

    Picture {
        anchors.fill: parent
        name: "icons/chest.png"
    }
}
