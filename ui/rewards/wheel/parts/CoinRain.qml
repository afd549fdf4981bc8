import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Animation of falling coins. Near coins are larger and faster.
Item {
    id: rain

    property bool running: false
    property real t: 0

    function random(index, salt) {
        const x = Math.sin(index * 12.9898 + salt * 78.233) * 43758.5453
        return x - Math.floor(x)
    }

    visible: running

    NumberAnimation on t {
        running: rain.running
        from: 0
        to: 4
        duration: 4000
    }
    Repeater {
        model: rain.running ? 26 : 0
        Picture {
            required property int index
            readonly property real near: rain.random(index, 1)
            readonly property real fallen: rain.t - rain.random(index, 2) * 2.4

            x: rain.random(index, 3) * (rain.width + 60) - 60
            y: -140 + Math.max(0, fallen) * (900 + 700 * near) + Math.max(0, fallen) * fallen * 300
            width: 60 + Math.round(near * 3) * 24
            height: width
            visible: fallen > 0 && y < rain.height
            name: "icons/coin.png"
            rotation: index * 50 + rain.t * (120 + 160 * near)
            transform: Scale { origin.x: 50; xScale: Math.cos(rain.t * (4 + 4 * near) + index) }
        }
    }
}
