import QtQuick
import "qrc:/ui"

// How long something is open, or closed, on a small plate; while it is open, behind a red sign that blinks.
//   control: a Text's state    live: the sign's    sign: one of assets/art/signs for while it is closed
//   dims: the red sign's
Rectangle {
    id: note

    property var control: null
    property var live: null
    property string sign: ""
    property alias dims: tag.dims

    visible: control ? control.shown : false
    width: content.width + (tag.visible ? 36 : 44)
    height: 56
    radius: height / 2
    color: "#e80a1226"
    border.color: tag.visible ? "#ff8a6a" : Theme.edge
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
