import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Faces that roll by in a round window during the search for another player. They stop at the face of the
// player who was found.
//   `found`: the portrait of the player who was found.
//   `rolling`: true while the faces roll at full speed.
//   `landing`: true while the faces slow down and stop. This takes `seconds`.
Item {
    id: reel

    property string found: ""
    property bool rolling: false
    property bool landing: false
    property real seconds: 1

    // `turn` is the number of faces that have rolled by. While the reel slows down, `way` goes from 0 to 1,
    // and the reel stops at the face with the number `last`.
    property real turn: 0
    property real way: 0
    property real from: 0
    property int last: 0
    readonly property real at: landing ? from + (last - from) * (1 - Math.pow(1 - way, 3)) : turn
    readonly property real pitch: height * 1.125
    readonly property var faces: ["tiger", "aisha", "fox", "leo", "panda", "mei", "lion", "omar", "cat", "zuri"]

    visible: rolling || landing

    onLandingChanged: {
        if (!landing) return
        from = turn
        // The last face is so far ahead that the reel slows down smoothly from its full speed.
        last = Math.ceil(from + 10 * seconds / 3 - 0.5)
        stop.restart()
    }
    NumberAnimation { id: stop; target: reel; property: "way"; from: 0; to: 1; duration: reel.seconds * 1000 }
    NumberAnimation on turn { // ten faces per second, one for each beat of the sound
        running: reel.rolling
        from: 0
        to: 10
        duration: 1000
        loops: Animation.Infinite
    }

    component Faces: Item {
        width: reel.width
        height: reel.height

        Repeater { // two copies of an image with all ten faces, which roll too fast to be recognised
            model: reel.visible ? 2 : 0
            Image {
                required property int index
                y: (reel.at % 10 - 10 * index) * reel.pitch
                width: reel.width
                height: 10 * reel.pitch
                source: Theme.imageUrl("versus/faces.jpg")
                visible: reel.way < 0.4
            }
        }
        Rectangle {
            anchors.fill: parent
            visible: opacity > 0
            opacity: reel.landing ? Math.min(1, reel.way * 4) : 0
            color: "#0b1430"

            Repeater {
                model: reel.landing ? 5 : 0
                Picture {
                    required property int index
                    readonly property int number: reel.last - index + 1

                    y: (reel.at - number) * reel.pitch
                    width: reel.width
                    height: width
                    source: reel.found === "" ? "" : index !== 1 ? Theme.imageUrl("avatars/" + reel.faces[(number + 100) % 10] + ".png")
                          : reel.found.includes(":") ? reel.found : Theme.imageUrl(reel.found)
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

            Faces {
                x: -strip.x
                y: -strip.y
            }
        }
    }
}
