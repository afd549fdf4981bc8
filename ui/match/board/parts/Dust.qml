import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Clouds of dust that come out from under the edges of the board when it lands on the table. `start` plays
// the animation once.
Item {
    id: dust

    property real progress: 0

    function start() { drift.restart() }

    visible: drift.running

    NumberAnimation { id: drift; target: dust; property: "progress"; from: 0; to: 1; duration: 600; easing.type: Easing.OutCubic }
    Repeater {
        model: 24
        Picture {
            required property int index
            // Each side of the board has six dust clouds, at irregular distances.
            readonly property int side: index % 4 // 0 left, 1 right, 2 top, 3 bottom
            readonly property real along: (Math.floor(index / 4) + 0.2 + index * 7 % 10 * 0.07) / 6
            readonly property real distance: dust.progress * (60 + index * 37 % 90)

            x: (side === 0 ? -distance : side === 1 ? dust.width + distance : along * dust.width) - width / 2
            y: (side === 2 ? -distance : side === 3 ? dust.height + distance : along * dust.height) - height / 2
            width: [180, 240, 300][index % 3]
            height: width
            opacity: 0.7 * (1 - dust.progress)
            name: "versus/dust.png"
        }
    }
}
