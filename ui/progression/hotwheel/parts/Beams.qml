import QtQuick
import "qrc:/ui/controls"

// Light round a wheel while it turns: some goes with it, some against it.
//   wheel: its item    angle: the wheel's    on
Item {
    id: beams

    property Item wheel
    property real angle: 0
    property bool on: false

    x: wheel.x + wheel.width / 2
    y: wheel.y + wheel.height / 2
    visible: opacity > 0
    opacity: on ? 1 : 0
    Behavior on opacity { NumberAnimation { duration: 600 } }

    Repeater {
        model: 8
        Item {
            required property int index
            // Half as fast as the wheel: they look the same when that begins a new turn.
            rotation: 90 * index + 22 + (index < 4 ? 1 : -1) * beams.angle / 2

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
