import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Lies on the portrait of a player who has gone or is out, and puts it in the dark.
//   reason: a Text's state
Rectangle {
    property var reason

    anchors.centerIn: parent
    width: parent.width * 0.68
    height: width
    radius: width / 2
    color: "#c0060b1a"
    visible: reason.shown

    UiText {
        anchors.fill: parent
        anchors.margins: -Math.max(parent.width * 0.08, (164 - parent.width) / 2) // a word has to fit on a small one
        horizontalAlignment: Text.AlignHCenter
        text: parent.reason.text
        strong: true
    }
}
