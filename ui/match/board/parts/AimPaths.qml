import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Draws the paths that a power aim shows while a finger aims: those of the striker and of the first token
// that it will hit. An outline shows the striker at the moment of the hit.
//   `node`: a C++ `AimPaths`.
//   `unit`: the size of a board unit in pixels.
//   `place(x, z)`: converts a position in board units to pixels of this item.
Item {
    id: paths

    property var node
    property real unit
    property var place

    readonly property bool hits: node.token.length > 1
    readonly property var touch: node.striker.length > 1 ? node.striker[node.striker.length - 1] : [0, 0]

    // Returns points along the path `way`, one every `apart` board units. `first` and `last` are the gaps at
    // the start and at the end of the path.
    function along(way, first, apart, last) {
        const found = []
        let length = -last
        for (let i = 1; i < way.length; ++i)
            length += Math.hypot(way[i][0] - way[i - 1][0], way[i][1] - way[i - 1][1])
        let next = first, gone = 0
        for (let i = 1; i < way.length; ++i) {
            const [x, z] = way[i - 1], dx = way[i][0] - x, dz = way[i][1] - z, line = Math.hypot(dx, dz)
            for (; next <= Math.min(gone + line, length); next += apart) {
                const part = (next - gone) / line
                found.push(paths.place(x + dx * part, z + dz * part))
            }
            gone += line
        }
        return found
    }

    component Dots: Item {
        id: dots

        property var spots: []
        property string look

        Repeater {
            model: 64
            Picture {
                required property int index
                readonly property var spot: dots.spots[index] || null

                visible: spot !== null
                x: spot ? spot.x - width / 2 : 0
                y: spot ? spot.y - height / 2 : 0
                width: paths.unit * 0.105
                height: width
                name: dots.look
            }
        }
    }

    visible: node.shown
    opacity: node.loaded ? 1 : 0.4
    Behavior on opacity { NumberAnimation { duration: Theme.shortDuration } }

    Dots { // from the striker's rim to its outline at the token
        spots: paths.along(paths.node.striker, 0.3, 0.13, paths.hits ? 0.25 : 0)
        look: "aim/dot-power.png"
    }
    Dots { // path of the token, from its rim
        spots: paths.along(paths.node.token, 0.23, 0.12, 0)
        look: "aim/dot.png"
    }
    Item { // outline of the striker where it touches the token
        readonly property var at: paths.place(paths.touch[0], paths.touch[1])

        visible: paths.hits
        x: at.x
        y: at.y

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
