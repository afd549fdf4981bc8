import QtQuick
import "qrc:/ui"

// A blinking red tag for an event that is open now.
//   `control`: a C++ `Text`.
//   `dims`: if true, the tag blinks between red and dark red, not between red and white.
Rectangle {
    id: tag

    property var control: null
    property bool dims: false
    // Progress of the blinking colour: 0 is red, 1 is white or dark red.
    property real way: 0

    visible: control ? control.shown : false
    width: word.implicitWidth + 28
    height: 40
    radius: height / 2
    color: dims ? Qt.rgba(0.93 - 0.44 * way, 0.01 + 0.14 * way, 0.15 * way, 1) : Qt.rgba(1, way, way, 1)

    UiText {
        id: word
        anchors.centerIn: parent
        text: tag.control ? tag.control.text : ""
        size: Theme.small - 2
        strong: true
        // Changes between white and black, so that the text is readable on each colour of the blinking tag.
        color: tag.dims || tag.way < 0.35 ? "white" : "black"
    }
    SequentialAnimation on way {
        running: tag.visible
        loops: Animation.Infinite
        NumberAnimation { to: 1; duration: tag.dims ? 500 : 550; easing.type: Easing.InOutSine }
        NumberAnimation { to: 0; duration: tag.dims ? 500 : 550; easing.type: Easing.InOutSine }
    }
}
