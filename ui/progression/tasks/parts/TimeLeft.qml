import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A clock icon with the time that is left.
//   `control`: the C++ `Text` of the time.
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
        color: Theme.secondaryText
    }
}
