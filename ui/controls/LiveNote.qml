import QtQuick
import "qrc:/ui"

// How long something is open, or closed, on a small plate; while it is open, behind a red sign that blinks.
//   control: a Text's state    live: the sign's    sign: one of assets/art/signs for while it is closed
Rectangle {
    id: note

    property var control: null
    property var live: null
    property string sign: ""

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

        Rectangle {
            id: tag
            // From red to pale and back.
            property real pale: 0

            anchors.verticalCenter: parent.verticalCenter
            visible: note.live ? note.live.shown : false
            width: word.implicitWidth + 28
            height: 40
            radius: height / 2
            color: Qt.rgba(0.90 + 0.10 * pale, 0.16 + 0.80 * pale, 0.14 + 0.76 * pale, 1)

            UiText {
                id: word
                anchors.centerIn: parent
                text: note.live ? note.live.text : ""
                size: Theme.small - 2
                strong: true
                color: Qt.rgba(1 - 0.28 * tag.pale, 0.96 * (1 - tag.pale), 0.92 * (1 - tag.pale), 1)
            }
            SequentialAnimation on pale {
                running: tag.visible
                loops: Animation.Infinite
                PauseAnimation { duration: 550 }
                NumberAnimation { to: 1; duration: 550; easing.type: Easing.InOutSine }
                NumberAnimation { to: 0; duration: 550; easing.type: Easing.InOutSine }
            }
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
