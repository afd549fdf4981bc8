import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Darkens the portrait of a player who has left the match or is out, and shows the reason.
//   `reason`: a C++ `Text`.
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
        // On a small portrait, the text is wider than the portrait, so that a word fits.
        anchors.margins: -Math.max(parent.width * 0.08, (164 - parent.width) / 2)
        horizontalAlignment: Text.AlignHCenter
        text: parent.reason.text
        bold: true
    }
}
