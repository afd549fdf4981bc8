import QtQuick
import "qrc:/ui/controls"

// A hand that demonstrates a gesture. The position of the item is that of the fingertip.
//   `pressed`: true while the finger touches the screen.
Item {
    id: hand

    property bool pressed: false

    Rectangle { // ring where the finger touches the screen
        anchors.centerIn: parent
        width: 120
        height: width
        radius: width / 2
        color: "#30ffffff"
        border.width: 5
        border.color: "#c0ffffff"
        scale: hand.pressed ? 1 : 0.3
        opacity: hand.pressed ? 1 : 0
        Behavior on scale { NumberAnimation { duration: 180 } }
        Behavior on opacity { NumberAnimation { duration: 120 } }
    }
    Picture {
        id: picture
        width: 230
        height: width
        x: -width * 0.46
        y: -height * 0.1
        transformOrigin: Item.Top
        scale: hand.pressed ? 0.92 : 1.06
        name: "icons/hand.png"
        Behavior on scale { NumberAnimation { duration: 150 } }
    }
}
