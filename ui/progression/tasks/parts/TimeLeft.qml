import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// How long something lasts, behind a clock.
//   control: a Text's state
Row {
    property var control

    spacing: 12

    Picture {
        anchors.verticalCenter: parent.verticalCenter
        width: 40
        height: width
        name: "signs/clock.png"
        opacity: 0.8
    }
    UiText {
        anchors.verticalCenter: parent.verticalCenter
        control: parent.control
        size: Theme.body
        color: Theme.quiet
    }
}
