import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Faces that roll by in a round window, and come to rest at one. Three strips of them fill that window; the frame around
// it hides their corners.
//   found: the picture that it comes to rest at    rolling    landing: it does so, within `seconds`
Item {
    id: reel

    property string found: ""
    property bool rolling: false
    property bool landing: false
    property real seconds: 1

    // Faces that have gone by. While it lands, `way` goes from 0 to 1 and the last face is number `last`.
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
        // As fast as it rolls, at first.
        last = Math.ceil(from + 10 * seconds / 3 - 0.5)
        stop.restart()
    }
    NumberAnimation { id: stop; target: reel; property: "way"; from: 0; to: 1; duration: reel.seconds * 1000 }
    NumberAnimation on turn { // ten faces a second: each is a beat of its sound
        running: reel.rolling
        from: 0
        to: 10
        duration: 1000
        loops: Animation.Infinite
    }

    component Faces: Item {
        width: reel.width
        height: reel.height

        Repeater { // too fast to be told apart
            model: reel.visible ? 2 : 0
            Image {
                required property int index
                y: (reel.at % 10 - 10 * index) * reel.pitch
                width: reel.width
                height: 10 * reel.pitch
                source: Theme.art("versus/faces.jpg")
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
                    source: reel.found === "" ? "" : index !== 1 ? Theme.art("avatars/" + reel.faces[(number + 100) % 10] + ".png")
                          : reel.found.includes(":") ? reel.found : Theme.art(reel.found)
                }
            }
        }
    }
    Repeater {
        model: [[0.15, 0, 0.14], [0, 0.14, 0.86], [0.15, 0.86, 1]] // where it begins at the side, above, and where it ends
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
