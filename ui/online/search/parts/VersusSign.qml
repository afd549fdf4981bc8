import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The letters "VS" on the versus screen. They fly in from both sides, clash in the middle and stay there. At
// the end, they fly apart.
//   `isShown`: true to let the letters fly in.
//   `isLeaving`: true to let the letters fly apart.
//   `startDistance`: the distance from which the letters come.
//   `clashed()`: this signal is emitted when the letters clash.
Item {
    id: sign

    property bool isShown: false
    property bool isLeaving: false
    property real startDistance: 1000
    // Seconds since the letters appeared. They clash after 0.4 seconds.
    property real elapsed: 0
    property real exitProgress: 0
    readonly property real entryDistance: Math.max(0, 1 - elapsed / 0.4)
    // How far the letters swing after the clash. They swing like a spring, less and less.
    readonly property real swing: elapsed < 0.4 || elapsed === 1 ? 0 : Math.exp(-(elapsed - 0.4) * 8) * Math.cos((elapsed - 0.4) * 26)
    signal clashed()

    width: 760
    height: 420
    visible: isShown && exitProgress < 1

    onIsShownChanged: if (isShown) entrance.restart()
    SequentialAnimation {
        id: entrance
        NumberAnimation { target: sign; property: "elapsed"; from: 0; to: 0.4; duration: 400 }
        ScriptAction { script: { sparks.start(); sign.clashed() } }
        NumberAnimation { target: sign; property: "elapsed"; to: 1; duration: 600 }
    }
    NumberAnimation {
        running: sign.isLeaving
        target: sign
        property: "exitProgress"
        to: 1
        duration: 350
        easing.type: Easing.InQuad
    }
    Picture {
        anchors.centerIn: parent
        width: 900
        height: width
        name: "ui/glow-gold.png"
        visible: sign.entryDistance === 0
        opacity: (0.6 + 0.4 * Math.max(0, sign.swing)) * (1 - sign.exitProgress)
    }
    Picture { // flash of light when the letters clash
        anchors.centerIn: parent
        width: 1060
        height: width
        name: "ui/rays.png"
        visible: sign.elapsed > 0.4 && sign.elapsed < 1
        opacity: (1 - sign.elapsed) / 0.6
    }
    Repeater {
        model: ["versus/v.png", "versus/s.png"]
        Picture {
            required property string modelData
            required property int index
            readonly property int side: index ? 1 : -1

            x: (sign.width - width) / 2
               + side * (170 + 26 * sign.swing + sign.startDistance * (Math.pow(sign.entryDistance, 0.7) + sign.exitProgress))
            y: (sign.height - height) / 2 + side * 24
            width: 450
            height: width * 52 / 56
            rotation: side * (8 * sign.swing - 20 * sign.entryDistance)
            scale: 1 + 0.12 * sign.swing
            name: modelData
        }
    }
    Burst {
        id: sparks
        anchors.centerIn: parent
    }
}
