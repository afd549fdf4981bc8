import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The letters "VS" on the versus screen. They fly in from both sides, clash in the middle and stay there. At
// the end, they fly apart.
//   `there`: true to let the letters fly in.
//   `parted`: true to let the letters fly apart.
//   `far`: the distance from which the letters come.
//   `clashed()`: this signal is emitted when the letters clash.
Item {
    id: sign

    property bool there: false
    property bool parted: false
    property real far: 1000
    // Seconds since the letters appeared. They clash after 0.4 seconds.
    property real t: 0
    property real out: 0
    readonly property real coming: Math.max(0, 1 - t / 0.4)
    // Strength with which the letters shake after the clash. It swings like a spring and fades out.
    readonly property real blow: t < 0.4 || t === 1 ? 0 : Math.exp(-(t - 0.4) * 8) * Math.cos((t - 0.4) * 26)
    signal clashed()

    width: 760
    height: 420
    visible: there && out < 1

    onThereChanged: if (there) rush.restart()
    SequentialAnimation {
        id: rush
        NumberAnimation { target: sign; property: "t"; from: 0; to: 0.4; duration: 400 }
        ScriptAction { script: { sparks.start(); sign.clashed() } }
        NumberAnimation { target: sign; property: "t"; to: 1; duration: 600 }
    }
    NumberAnimation {
        running: sign.parted
        target: sign
        property: "out"
        to: 1
        duration: 350
        easing.type: Easing.InQuad
    }
    Picture {
        anchors.centerIn: parent
        width: 900
        height: width
        name: "ui/glow-gold.png"
        visible: sign.coming === 0
        opacity: (0.6 + 0.4 * Math.max(0, sign.blow)) * (1 - sign.out)
    }
    Picture { // flash of light when the letters clash
        anchors.centerIn: parent
        width: 1060
        height: width
        name: "ui/rays.png"
        visible: sign.t > 0.4 && sign.t < 1
        opacity: (1 - sign.t) / 0.6
    }
    Repeater {
        model: ["versus/v.png", "versus/s.png"]
        Picture {
            required property string modelData
            required property int index
            readonly property int side: index ? 1 : -1

            x: (sign.width - width) / 2
               + side * (170 + 26 * sign.blow + sign.far * (Math.pow(sign.coming, 0.7) + sign.out))
            y: (sign.height - height) / 2 + side * 24
            width: 450
            height: width * 52 / 56
            rotation: side * (8 * sign.blow - 20 * sign.coming)
            scale: 1 + 0.12 * sign.blow
            name: modelData
        }
    }
    Burst {
        id: sparks
        anchors.centerIn: parent
    }
}
