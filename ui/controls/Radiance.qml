import QtQuick
import "qrc:/ui"

// Light behind a prize or a winner: a pulsing glow and turning rays.
//   `hasRays`: shows the rays.
//   `largestScale`: the largest scale of the glow.
//   `pulseDuration`: the duration of a pulse, in milliseconds.
Item {
    id: light

    property bool hasRays: true
    property real largestScale: 1.1
    property int pulseDuration: 1500

    width: 960
    height: width

    Image {
        anchors.fill: parent
        source: Theme.imageUrl("ui/rays.png")
        opacity: light.hasRays ? 0.75 : 0
        Behavior on opacity { NumberAnimation { duration: Theme.longDuration } }
        RotationAnimation on rotation { from: 0; to: 360; duration: 40000; loops: Animation.Infinite; running: light.visible }
    }
    Image {
        anchors.centerIn: parent
        width: light.width * 0.646
        height: width
        source: Theme.imageUrl("ui/glow-gold.png")
        SequentialAnimation on scale {
            running: light.visible
            loops: Animation.Infinite
            NumberAnimation { from: 1; to: light.largestScale; duration: light.pulseDuration; easing.type: Easing.InOutSine }
            NumberAnimation { from: light.largestScale; to: 1; duration: light.pulseDuration; easing.type: Easing.InOutSine }
        }
    }
}
