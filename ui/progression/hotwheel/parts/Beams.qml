import QtQuick
import "qrc:/ui/controls"

// Rays of light around a wheel. Half of the rays turn clockwise, the other half counterclockwise. They turn
// faster while the wheel turns.
//   `wheel`: the wheel's item.
//   `angle`: the wheel's angle.
//   `isBright`: true if the wheel is fast.
Item {
    id: beams

    property Item wheel
    property real angle: 0
    property bool isBright: false
    property real slowRotation: 0

    x: wheel.x + wheel.width / 2
    y: wheel.y + wheel.height / 2
    opacity: isBright ? 1 : 0.5
    Behavior on opacity { NumberAnimation { duration: 600 } }
    NumberAnimation on slowRotation { from: 0; to: 360; duration: 36000; loops: Animation.Infinite; running: beams.visible }

    Repeater {
        model: 8
        Item {
            required property int index
            rotation: 90 * index + 22 + (index < 4 ? 1 : -1) * (beams.slowRotation + beams.angle)

            Picture {
                x: -width / 2
                y: -beams.wheel.width * 0.475 - height
                width: 150
                height: 195
                name: "wheel/beam.png"
                smooth: false // the image is blurred, so smoothing isn't visible
            }
        }
    }
}
