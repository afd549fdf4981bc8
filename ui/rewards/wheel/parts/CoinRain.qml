import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Animation of falling coins. Near coins are larger and faster.
Item {
    id: rain

    property bool running: false
    property real elapsed: 0

    function random(index, salt) {
        const x = Math.sin(index * 12.9898 + salt * 78.233) * 43758.5453
        return x - Math.floor(x)
    }

    visible: running

    NumberAnimation on elapsed {
        running: rain.running
        from: 0
        to: 4
        duration: 4000
    }
    Repeater {
        model: rain.running ? 26 : 0
        Picture {
            required property int index
            readonly property real nearness: rain.random(index, 1)
            readonly property real fallTime: rain.elapsed - rain.random(index, 2) * 2.4

            x: rain.random(index, 3) * (rain.width + 60) - 60
            y: -140 + Math.max(0, fallTime) * (900 + 700 * nearness) + Math.max(0, fallTime) * fallTime * 300
            width: 60 + Math.round(nearness * 3) * 24
            height: width
            visible: fallTime > 0 && y < rain.height
            name: "icons/coin.png"
            rotation: index * 50 + rain.elapsed * (120 + 160 * nearness)
            transform: Scale { origin.x: 50; xScale: Math.cos(rain.elapsed * (4 + 4 * nearness) + index) }
        }
    }
}
