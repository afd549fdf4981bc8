import QtQuick
import "qrc:/ui"

// Confetti that falls once each time `start` is called. Afterwards, nothing is drawn.
//   `style`: rain from above, two cannons from below, a burst in the middle, or a fountain.
//   `seconds`: the time until the last piece has fallen.
Item {
    id: confetti

    enum Style { Rain, Cannons, Burst, Fountain }

    property int style: Confetti.Rain
    property real seconds: 4
    property real elapsed: 0
    readonly property var colors: [Theme.gold, Theme.red, Theme.green, Theme.blue, Theme.text, "#b56cf0"]

    // Returns a pseudo-random number from 0 to 1 for a piece of confetti. The same `index` and `salt` always
    // give the same number.
    function random(index, salt) {
        const x = Math.sin(index * 12.9898 + salt * 78.233) * 43758.5453
        return x - Math.floor(x)
    }
    // Returns the start position and velocity of a piece: [x, y, vx, vy], in widths of this item and widths
    // per second.
    function origin(index) {
        const a = random(index, 1), b = random(index, 2), c = random(index, 3)
        switch (style) {
        case Confetti.Cannons: return index % 2 ? [0, 1.55, 0.35 + a * 0.75, -1.6 - b * 1.1] : [1, 1.55, -0.35 - a * 0.75, -1.6 - b * 1.1]
        case Confetti.Burst: return [0.5, 0.75, Math.cos(a * 6.283) * (0.3 + b * 0.7), Math.sin(a * 6.283) * (0.3 + b * 0.7) - 0.55]
        case Confetti.Fountain: return [0.47 + a * 0.06, 1.6, (b - 0.5) * 0.9, -1.9 - c * 0.9]
        default: return [a, -0.05 - b * 1.1, (c - 0.5) * 0.16, 0.42 + b * 0.22]
        }
    }
    function start() { flight.restart() }

    visible: flight.running

    NumberAnimation {
        id: flight
        target: confetti
        property: "elapsed"
        from: 0
        to: confetti.seconds
        duration: confetti.seconds * 1000
    }
    Repeater {
        model: confetti.visible ? 90 : 0

        Rectangle {
            required property int index
            readonly property var launch: confetti.origin(index)
            readonly property real spinSpeed: 2 + confetti.random(index, 4) * 5
            // Gravity. It is 0 for the style `Rain`, whose pieces fall at constant speed.
            readonly property real gravity: confetti.style === Confetti.Rain ? 0 : 1.25
            // Air resistance slows a piece down. After `elapsed` seconds, it has moved as far as it would in
            // `slowedTime` seconds without air.
            readonly property real slowedTime: confetti.style === Confetti.Rain ? confetti.elapsed : (1 - Math.exp(-confetti.elapsed * 1.1)) / 1.1

            x: (launch[0] + launch[2] * slowedTime + 0.02 * Math.sin(confetti.elapsed * spinSpeed + index)) * confetti.width
            y: (launch[1] + launch[3] * slowedTime + gravity * (confetti.elapsed - slowedTime) * 0.55) * confetti.width
            width: 15 + index % 3 * 5
            height: 26
            radius: index % 4 === 0 ? width / 2 : 3
            color: confetti.colors[index % confetti.colors.length]
            rotation: index * 47 + confetti.elapsed * spinSpeed * 60
            // Changes the height of the piece, so that it seems to turn over in the air.
            transform: Scale { origin.y: 13; yScale: Math.cos(confetti.elapsed * spinSpeed * 1.7 + index) }
            opacity: Math.min(1, (confetti.seconds - confetti.elapsed) * 1.5)
        }
    }
}
