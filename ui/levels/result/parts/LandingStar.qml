import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A grey star, and the golden star that falls onto it.
//   `earned`: starts the fall.
//   `twinkle`: delay of the sparkle in milliseconds, so that the stars don't sparkle together.
//   `landed()`: this signal reports that the golden star has landed.
Item {
    id: place

    property bool earned: false
    property int twinkle: 0
    readonly property bool falling: fall.running
    signal landed()

    height: width

    Picture {
        anchors.fill: parent
        name: "result/star-grey.png"
    }
    Picture {
        id: star
        anchors.fill: parent
        visible: place.earned
        name: "result/star-gold.png"

        Picture {
            x: parent.width * 0.4 - width / 2
            y: parent.height * 0.33 - height / 2
            width: parent.width * 0.55
            height: width
            name: "ui/twinkle.png"
            rotation: scale * 45
            SequentialAnimation on scale {
                running: place.earned
                loops: Animation.Infinite
                PropertyAction { value: 0 }
                PauseAnimation { duration: 1200 + place.twinkle }
                NumberAnimation { to: 1; duration: 260; easing.type: Easing.OutQuad }
                NumberAnimation { to: 0; duration: 420; easing.type: Easing.InQuad }
                PauseAnimation { duration: 1400 - place.twinkle }
            }
        }
    }
    Sparks {
        id: sparks
        anchors.centerIn: parent
        radius: place.width * 0.95
    }
    SequentialAnimation {
        id: fall
        running: place.earned
        ParallelAnimation {
            NumberAnimation { target: star; property: "scale"; from: 3; to: 0.86; duration: 150; easing.type: Easing.InQuad }
            NumberAnimation { target: star; property: "rotation"; from: -40; to: 0; duration: 150 }
            NumberAnimation { target: star; property: "opacity"; from: 0; to: 1; duration: 80 }
        }
        ScriptAction { script: { sparks.start(); place.landed() } }
        NumberAnimation { target: star; property: "scale"; to: 1; duration: 260; easing.type: Theme.spring; easing.overshoot: 5 }
    }
}
