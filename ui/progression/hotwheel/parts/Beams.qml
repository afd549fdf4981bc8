import QtQuick
import "qrc:/ui/controls"

// Light round a wheel that always turns a little, and with the wheel: some as it does, some against it.
//   wheel: its item    angle: the wheel's    bright: it is fast
Item {
    id: beams

    property Item wheel
    property real angle: 0
    property bool bright: false
    property real drift: 0

    x: wheel.x + wheel.width / 2
    y: wheel.y + wheel.height / 2
    opacity: bright ? 1 : 0.5
    Behavior on opacity { NumberAnimation { duration: 600 } }
    NumberAnimation on drift { from: 0; to: 360; duration: 36000; loops: Animation.Infinite; running: beams.visible }

    Repeater {
        model: 8
        Item {
            required property int index
            // They look the same when the wheel begins a new turn.
            rotation: 90 * index + 22 + (index < 4 ? 1 : -1) * (beams.drift + beams.angle)

            Picture {
                x: -width / 2
                y: -beams.wheel.width * 0.475 - height
                width: 150
                height: 195
                name: "wheel/beam.png"
                smooth: false // it is soft anyway
            }
        }
    }
}
