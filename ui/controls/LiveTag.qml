import QtQuick
import "qrc:/ui"

// The red sign of what is open now. It blinks.
//   control: a Text's state
Rectangle {
    id: tag

    property var control: null
    // From red to pale and back.
    property real pale: 0

    visible: control ? control.shown : false
    width: word.implicitWidth + 28
    height: 40
    radius: height / 2
    color: Qt.rgba(0.90 + 0.10 * pale, 0.16 + 0.80 * pale, 0.14 + 0.76 * pale, 1)

    UiText {
        id: word
        anchors.centerIn: parent
        text: tag.control ? tag.control.text : ""
        size: Theme.small - 2
        strong: true
        color: tag.pale < 0.35 ? Theme.text : "#5c0716" // it can be read at any moment
    }
    SequentialAnimation on pale {
        running: tag.visible
        loops: Animation.Infinite
        PauseAnimation { duration: 550 }
        NumberAnimation { to: 1; duration: 550; easing.type: Easing.InOutSine }
        NumberAnimation { to: 0; duration: 550; easing.type: Easing.InOutSine }
    }
}
