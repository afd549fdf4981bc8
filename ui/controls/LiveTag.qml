import QtQuick
import "qrc:/ui"

// A blinking red tag for an event that is open now.
//   `control`: a C++ `Text`.
//   `blinksDark`: if true, the tag blinks between red and dark red, not between red and white.
Rectangle {
    id: tag

    property var control: null
    property bool blinksDark: false
    // Progress of the blinking colour: 0 is red, 1 is white or dark red.
    property real blinkProgress: 0

    visible: control ? control.shown : false
    width: word.implicitWidth + 28
    height: 40
    radius: height / 2
    color: blinksDark ? Qt.rgba(0.93 - 0.44 * blinkProgress, 0.01 + 0.14 * blinkProgress, 0.15 * blinkProgress, 1) : Qt.rgba(1, blinkProgress, blinkProgress, 1)

    UiText {
        id: word
        anchors.centerIn: parent
        text: tag.control ? tag.control.text : ""
        size: Theme.small - 2
        bold: true
        // Changes between white and black, so that the text is readable on each colour of the blinking tag.
        color: tag.blinksDark || tag.blinkProgress < 0.35 ? "white" : "black"
    }
    SequentialAnimation on blinkProgress {
        running: tag.visible
        loops: Animation.Infinite
        NumberAnimation { to: 1; duration: tag.blinksDark ? 500 : 550; easing.type: Easing.InOutSine }
        NumberAnimation { to: 0; duration: tag.blinksDark ? 500 : 550; easing.type: Easing.InOutSine }
    }
}
