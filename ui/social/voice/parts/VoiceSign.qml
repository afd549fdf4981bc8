import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A button on the panel for voice calls.
//   `control`: a C++ `Button`.
//   `sign`: the name of a file in assets/art/signs.
//   `face`: the colour, "blue", "green" or "red".
//   `iconRotation`: the rotation of the icon, in degrees.
Item {
    id: button

    property var control
    property string sign
    property string face: "blue"
    property real iconRotation: 0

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
        rotation: button.iconRotation
        name: "signs/" + button.sign + ".png"
    }
    Touch { // narrower than other touch areas, because the next button is close
        control: button.control
        width: parent.width + 24
    }
}
