import QtQuick
import ".."
import "../controls"

// How a match should look: a still with every piece in its place.
DesignSpace {
    Rectangle {
        anchors.fill: parent
        color: Theme.night
    }
    BoardFace {
        id: board
        anchors.centerIn: parent
        width: Math.min(parent.width - 24, parent.height - 760)

        Repeater {
            model: 19
            TokenFace {
                readonly property real ring: index === 0 ? 0 : index < 7 ? 0.35 : index % 2 ? 0.606 : 0.70
                readonly property real turn: (index < 7 ? index * 60 : index * 30) * Math.PI / 180
                x: board.width / 2 + board.unit * ring * Math.sin(turn)
                y: board.width / 2 - board.unit * ring * Math.cos(turn)
                diameter: board.unit * 0.34
                kind: index === 0 ? "queen" : index % 2 ? "white" : "black"
            }
        }
        StrikerFace {
            x: board.width / 2
            y: board.width / 2 + board.unit * 1.75
            diameter: board.unit * 0.42
            look: "sapphire"
        }
    }
}
