import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A picture of a carrom board before the first shot, with floating dust and sparkles. Only small items move,
// so that little has to be redrawn in each frame.
Picture {
    id: board

    height: width * 4 / 3
    name: "login/break.jpg"

    Repeater { // fades out the left and the right edge, if the page is wider than the picture
        model: board.width < board.parent.width - 1 ? 2 : 0
        Rectangle {
            required property int index
            x: index * (board.width - width)
            width: board.width / 4
            height: board.height
            gradient: Gradient {
                orientation: Gradient.Horizontal
                GradientStop { position: index; color: Theme.night }
                GradientStop { position: 1 - index; color: "#000a1226" }
            }
        }
    }
    // Dust particles. Each has x and y as fractions of the picture, a size, and a duration in milliseconds.
    Repeater {
        model: [[0.27, 0.36, 30, 7000], [0.36, 0.30, 18, 9000], [0.47, 0.33, 24, 8200], [0.58, 0.29, 16, 6400],
                [0.68, 0.35, 34, 9800], [0.75, 0.28, 20, 7600], [0.22, 0.27, 16, 10400]]
        Picture {
            id: dust
            required property var modelData
            property real driftProgress: 0
            x: board.width * modelData[0] + 26 * Math.sin(driftProgress * 5 + modelData[2])
            y: board.height * modelData[1] - driftProgress * 240
            width: modelData[2]
            height: width
            name: "ui/glow-gold.png"
            opacity: Math.sin(driftProgress * Math.PI)
            NumberAnimation on driftProgress { from: 0; to: 1; duration: dust.modelData[3]; loops: Animation.Infinite }
        }
    }
    Repeater { // sparkles on the striker's rim, the queen and a white token
        model: [[0.428, 0.622, 1500], [0.468, 0.438, 3100], [0.655, 0.448, 4700]]
        Sparkle {
            id: sparkle
            required property var modelData
            property real progress: 0
            x: board.width * modelData[0] - width / 2
            y: board.height * modelData[1] - height / 2
            visible: progress > 0 && progress < 1
            scale: Math.sin(progress * Math.PI)
            rotation: progress * 70

            SequentialAnimation on progress {
                loops: Animation.Infinite
                PauseAnimation { duration: sparkle.modelData[2] }
                NumberAnimation { from: 0; to: 1; duration: 800 }
                PauseAnimation { duration: 5200 - sparkle.modelData[2] }
            }
        }
    }
}
