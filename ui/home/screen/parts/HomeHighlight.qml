import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Highlights the button that a new player should tap: light around the button, and a moving hand above it.
Item {
    id: highlight

    property real pulseProgress: 0

    SequentialAnimation on pulseProgress {
        loops: Animation.Infinite
        NumberAnimation { to: 1; duration: 520; easing.type: Easing.InOutSine }
        NumberAnimation { to: 0; duration: 520; easing.type: Easing.InOutSine }
    }
    Repeater { // the soft edge of the light, drawn as plates of increasing size
        model: 10
        Rectangle {
            required property int index
            anchors.fill: parent
            anchors.margins: -2.5 * (index + 1)
            radius: 34 - anchors.margins
            color: "#ffb84d"
            opacity: 0.9 * Math.pow(0.64, index) * (0.5 + 0.5 * highlight.pulseProgress)
        }
    }
    Picture {
        anchors.horizontalCenter: parent.horizontalCenter
        y: -height - 50 + 66 * highlight.pulseProgress
        width: 230
        height: width
        rotation: 190 // at this angle, the finger points straight down
        name: "icons/hand.png"
    }
}
