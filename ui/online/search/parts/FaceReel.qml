import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Faces that roll by in a round window during the search for another player. They stop at the face of the
// player who was found.
//   `foundPortrait`: the portrait of the player who was found.
//   `isRolling`: true while the faces roll at full speed.
//   `isStopping`: true while the faces slow down and stop. This takes `seconds`.
Item {
    id: reel

    property string foundPortrait: ""
    property bool isRolling: false
    property bool isStopping: false
    property real seconds: 1

    // `rolledFaces` is the number of faces that have rolled by at full speed. While the reel slows down,
    // `stopProgress` goes from 0 to 1, and the reel moves from `stopStart` to the face with the number
    // `lastFace`.
    property real rolledFaces: 0
    property real stopProgress: 0
    property real stopStart: 0
    property int lastFace: 0
    readonly property real easedProgress: 1 - Math.pow(1 - stopProgress, 3)
    readonly property real position: isStopping ? stopStart + (lastFace - stopStart) * easedProgress : rolledFaces
    readonly property real pitch: height * 1.125
    readonly property var names: ["tiger", "aisha", "fox", "leo", "panda", "mei", "lion", "omar", "cat", "zuri"]

    visible: isRolling || isStopping

    onIsStoppingChanged: {
        if (!isStopping) return
        stopStart = rolledFaces
        // The last face is so far ahead that the reel slows down smoothly from its full speed.
        lastFace = Math.ceil(stopStart + 10 * seconds / 3 - 0.5)
        stopping.restart()
    }
    NumberAnimation { id: stopping; target: reel; property: "stopProgress"; from: 0; to: 1; duration: reel.seconds * 1000 }
    NumberAnimation on rolledFaces { // ten faces per second, one for each beat of the sound
        running: reel.isRolling
        from: 0
        to: 10
        duration: 1000
        loops: Animation.Infinite
    }

    component RollingFaces: Item {
        width: reel.width
        height: reel.height

        Repeater { // two copies of an image with all ten faces, which roll too fast to be recognised
            model: reel.visible ? 2 : 0
            Image {
                required property int index
                y: (reel.position % 10 - 10 * index) * reel.pitch
                width: reel.width
                height: 10 * reel.pitch
                source: Theme.imageUrl("versus/faces.jpg")
                visible: reel.stopProgress < 0.4
            }
        }
        Rectangle {
            anchors.fill: parent
            visible: opacity > 0
            opacity: reel.isStopping ? Math.min(1, reel.stopProgress * 4) : 0
            color: "#0b1430"

            Repeater {
                model: reel.isStopping ? 5 : 0
                Picture {
                    required property int index
                    readonly property int number: reel.lastFace - index + 1

                    y: (reel.position - number) * reel.pitch
                    width: reel.width
                    height: width
                    // The reel stops at the second face, which is that of the found player.
                    readonly property string portrait: index === 1 ? reel.foundPortrait : "avatars/" + reel.names[(number + 100) % 10] + ".png"
                    source: reel.foundPortrait === "" ? "" : Theme.imageUrl(portrait)
                }
            }
        }
    }
    Repeater {
        // Three rectangles approximate the round window, and a frame hides their corners. Each array has the
        // left margin, the top and the bottom, as fractions of the window's size.
        model: [[0.15, 0, 0.14], [0, 0.14, 0.86], [0.15, 0.86, 1]]
        Item {
            id: strip
            required property var modelData
            x: Math.round(reel.width * modelData[0])
            y: Math.round(reel.height * modelData[1])
            width: reel.width - 2 * x
            height: Math.round(reel.height * modelData[2]) - y
            clip: true

            RollingFaces {
                x: -strip.x
                y: -strip.y
            }
        }
    }
}
