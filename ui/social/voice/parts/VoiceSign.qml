import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// One thing that can be pressed on the voice panel.
//   control: a Button's state    sign: a picture of assets/art/signs    face: "blue", "green", "red"    turned: degrees
Item {
    id: button

    property var control
    property string sign
    property string face: "blue"
    property real turned: 0

    anchors.verticalCenter: parent.verticalCenter
    visible: control.shown
    width: 72
    height: width

    Picture {
        anchors.fill: parent
        name: "ui/round-" + button.face + ".png"
    }
    Picture {
        anchors.centerIn: parent
        width: 38
        height: width
        rotation: button.turned
        name: "signs/" + button.sign + ".png"
    }
    Touch { // others lie beside it
        control: button.control
        width: parent.width + 24
    }
}
