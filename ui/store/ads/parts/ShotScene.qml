import QtQuick
import "qrc:/ui/controls"

// Animation of a shot that repeats: the striker hits a token, which falls into the far corner pocket.
BoardFace {
    id: board

    // Time of the animation in seconds. The striker is aimed until 1 s and hits the token at 1.5 s. The token
    // falls into the pocket at 2.1 s.
    property real elapsed: 0
    readonly property real middle: width / 2
    // Positions in board units: the striker's start, the striker when it hits the token, the token, and the
    // pocket.
    readonly property point from: Qt.point(-0.7, 1.78)
    readonly property point hit: Qt.point(0.74, -0.53)
    readonly property point token: Qt.point(1, -0.82)
    readonly property point pocket: Qt.point(2.5, -2.5)

    function progressBetween(begin, end) { return Math.max(0, Math.min(1, (elapsed - begin) / (end - begin))) }
    function between(a, b, fraction) { return middle + (a + (b - a) * fraction) * unit }

    NumberAnimation on elapsed {
        from: 0
        to: 3.4
        duration: 3400
        loops: Animation.Infinite
    }
    Repeater { // other tokens on the board
        model: [["black", -1.3, -0.6], ["white", -0.4, -1.5], ["black", -1.5, 1], ["white", 1.7, 0.7], ["queen", -0.3, -0.4]]
        TokenFace {
            required property var modelData
            x: board.middle + modelData[1] * board.unit
            y: board.middle + modelData[2] * board.unit
            kind: modelData[0]
            diameter: board.unit * 0.38
        }
    }
    Repeater { // the dotted line of the aim
        model: 7
        Rectangle {
            required property int index
            readonly property real fraction: (index + 1) / 8
            x: board.between(board.from.x, board.hit.x, fraction) - width / 2
            y: board.between(board.from.y, board.hit.y, fraction) - height / 2
            width: board.unit * 0.09
            height: width
            radius: width / 2
            color: "#fff6e4"
            opacity: board.elapsed < 1 ? 0.85 * board.progressBetween(0.08 * index, 0.08 * index + 0.2) : 0
        }
    }
    TokenFace {
        readonly property real moveProgress: board.progressBetween(1.5, 2.1)
        x: board.between(board.token.x, board.pocket.x, moveProgress)
        y: board.between(board.token.y, board.pocket.y, moveProgress)
        kind: "white"
        diameter: board.unit * 0.38
        opacity: 1 - board.progressBetween(2.05, 2.2)
    }
    StrikerFace {
        readonly property real moveProgress: board.progressBetween(1, 1.5)
        readonly property real rollProgress: board.progressBetween(1.5, 2.6)
        x: board.between(board.from.x, board.hit.x, moveProgress) + 0.5 * rollProgress * (2 - rollProgress) * board.unit * 0.6
        y: board.between(board.from.y, board.hit.y, moveProgress) - 0.9 * rollProgress * (2 - rollProgress) * board.unit * 0.6
        diameter: board.unit * 0.5
        yaw: 300 * moveProgress
    }
}
