import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Draws the paths that a power aim shows while a finger aims: those of the striker and of the first token
// that it will hit. An outline shows the striker at the moment of the hit.
//   `node`: a C++ `AimPaths`.
//   `unit`: the size of a board unit in pixels.
//   `toPixels(x, z)`: converts a position in board units to pixels of this item.
Item {
    id: paths

    property var node
    property real unit
    property var toPixels

    readonly property bool hitsToken: node.token.length > 1
    readonly property var hitPosition: node.striker.length > 1 ? node.striker[node.striker.length - 1] : [0, 0]

    // Returns points along `path`, one every `spacing` board units. `startGap` and `endGap` are the gaps at
    // the start and at the end of the path.
    function pointsAlong(path, startGap, spacing, endGap) {
        const points = []
        let lastDistance = -endGap
        for (let i = 1; i < path.length; ++i)
            lastDistance += Math.hypot(path[i][0] - path[i - 1][0], path[i][1] - path[i - 1][1])
        // Distances from the start of the path: of the next point, and of the current line's start.
        let distance = startGap, lineStart = 0
        for (let i = 1; i < path.length; ++i) {
            const [x, z] = path[i - 1], dx = path[i][0] - x, dz = path[i][1] - z, length = Math.hypot(dx, dz)
            for (; distance <= Math.min(lineStart + length, lastDistance); distance += spacing) {
                const fraction = (distance - lineStart) / length
                points.push(paths.toPixels(x + dx * fraction, z + dz * fraction))
            }
            lineStart += length
        }
        return points
    }

    component Dots: Item {
        id: dots

        property var points: []
        property string picture

        Repeater {
            model: 64
            Picture {
                required property int index
                readonly property var point: dots.points[index] || null

                visible: point !== null
                x: point ? point.x - width / 2 : 0
                y: point ? point.y - height / 2 : 0
                width: paths.unit * 0.105
                height: width
                name: dots.picture
            }
        }
    }

    visible: node.shown
    opacity: node.loaded ? 1 : 0.4
    Behavior on opacity { NumberAnimation { duration: Theme.shortDuration } }

    Dots { // from the striker's rim to its outline at the token
        points: paths.pointsAlong(paths.node.striker, 0.3, 0.13, paths.hitsToken ? 0.25 : 0)
        picture: "aim/dot-power.png"
    }
    Dots { // path of the token, from its rim
        points: paths.pointsAlong(paths.node.token, 0.23, 0.12, 0)
        picture: "aim/dot.png"
    }
    Item { // outline of the striker where it touches the token
        readonly property var position: paths.toPixels(paths.hitPosition[0], paths.hitPosition[1])

        visible: paths.hitsToken
        x: position.x
        y: position.y

        StrikerFace {
            diameter: paths.unit * 0.42
            look: paths.node.look
            opacity: 0.5
            shadow: false
        }
        Picture {
            anchors.centerIn: parent
            width: paths.unit * 0.42
            height: width
            name: "aim/ghost.png"
        }
    }
}
