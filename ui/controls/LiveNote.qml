import QtQuick
import "qrc:/ui"

// A small plate that shows how long an event is still open, or when it opens. While the event is open, a red
// tag blinks in front of the text.
//   `control`: a C++ `Text`.
//   `live`: the C++ `Text` of the red tag.
//   `sign`: the name of an icon in assets/art/signs, shown while the event is closed.
//   `blinksDark`: see `LiveTag`.
Rectangle {
    id: note

    property var control: null
    property var live: null
    property string sign: ""
    property alias blinksDark: tag.blinksDark

    visible: control ? control.shown : false
    width: content.width + (tag.visible ? 36 : 44)
    height: 56
    radius: height / 2
    color: "#e80a1226"
    border.color: tag.visible ? "#ff8a6a" : Theme.border
    border.width: 2

    Row {
        id: content
        x: tag.visible ? 10 : 22
        height: parent.height
        spacing: 12

        LiveTag {
            id: tag
            anchors.verticalCenter: parent.verticalCenter
            control: note.live
        }
        Picture {
            anchors.verticalCenter: parent.verticalCenter
            visible: note.sign !== "" && !tag.visible
            width: 32
            height: width
            name: note.sign === "" ? "" : "signs/" + note.sign + ".png"
        }
        UiText {
            height: parent.height
            text: note.control ? note.control.text : ""
            size: Theme.small
        }
    }
}
