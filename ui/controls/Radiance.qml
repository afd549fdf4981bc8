import QtQuick
import "qrc:/ui"

// Light behind a prize or a winner: a pulsing glow and turning rays.
//   `beaming`: shows the rays.
//   `swell`: the largest scale of the glow.
//   `breath`: the duration of a pulse, in milliseconds.
Item {
    id: light

    property bool beaming: true
    property real swell: 1.1
    property int breath: 1500

    width: 960
    height: width

    Image {
        anchors.fill: parent
        source: Theme.art("ui/rays.png")
        opacity: light.beaming ? 0.75 : 0
        Behavior on opacity { NumberAnimation { duration: Theme.calm } }
        RotationAnimation on rotation { from: 0; to: 360; duration: 40000; loops: Animation.Infinite; running: light.visible }
    }
    Image {
        anchors.centerIn: parent
        width: light.width * 0.646
        height: width
        source: Theme.art("ui/glow-gold.png")
        SequentialAnimation on scale {
            running: light.visible
            loops: Animation.Infinite
            NumberAnimation { from: 1; to: light.swell; duration: light.breath; easing.type: Easing.InOutSine }
            NumberAnimation { from: light.swell; to: 1; duration: light.breath; easing.type: Easing.InOutSine }
        }
    }
}
