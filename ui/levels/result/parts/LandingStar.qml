import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A grey star, and the golden star that falls onto it.
//   `isEarned`: starts the fall.
//   `sparkleDelay`: delay of the sparkle in milliseconds, so that the stars don't sparkle together.
//   `landed()`: this signal reports that the golden star has landed.
Item {
    id: landing

    property bool isEarned: false
    property int sparkleDelay: 0
    readonly property bool isFalling: fall.running
    signal landed()

    height: width

    Picture {
        anchors.fill: parent
        name: "result/star-grey.png"
    }
    Picture {
        id: star
        anchors.fill: parent
        visible: landing.isEarned
        name: "result/star-gold.png"

        Picture {
            x: parent.width * 0.4 - width / 2
            y: parent.height * 0.33 - height / 2
            width: parent.width * 0.55
            height: width
            name: "ui/twinkle.png"
            rotation: scale * 45
            SequentialAnimation on scale {
                running: landing.isEarned
                loops: Animation.Infinite
                PropertyAction { value: 0 }
                PauseAnimation { duration: 1200 + landing.sparkleDelay }
                NumberAnimation { to: 1; duration: 260; easing.type: Easing.OutQuad }
                NumberAnimation { to: 0; duration: 420; easing.type: Easing.InQuad }
                PauseAnimation { duration: 1400 - landing.sparkleDelay }
            }
        }
    }
    Sparks {
        id: sparks
        anchors.centerIn: parent
        radius: landing.width * 0.95
    }
    SequentialAnimation {
        id: fall
        running: landing.isEarned
        ParallelAnimation {
            NumberAnimation { target: star; property: "scale"; from: 3; to: 0.86; duration: 150; easing.type: Easing.InQuad }
            NumberAnimation { target: star; property: "rotation"; from: -40; to: 0; duration: 150 }
            NumberAnimation { target: star; property: "opacity"; from: 0; to: 1; duration: 80 }
        }
        ScriptAction { script: { sparks.start(); landing.landed() } }
        NumberAnimation { target: star; property: "scale"; to: 1; duration: 260; easing.type: Theme.spring; easing.overshoot: 5 }
    }
}
