import QtQuick
import "qrc:/ui/controls"

// A light that moves across the game's name again and again. A star flashes where the light starts. The
// parent must be the picture of the name.
Item {
    id: glint

    property real offset: -550 // position of the light, measured from the middle

    anchors.fill: parent

    // The light consists of strips of a brighter image of the name. The strips overlap, so the light is
    // brightest in the middle.
    Repeater {
        model: 7
        Item {
            id: strip
            required property int index
            x: Math.round(glint.width / 2 + glint.offset - width / 2)
            width: 20 + index * 20
            height: glint.height
            visible: Math.abs(glint.offset) < 550
            clip: true

            Picture {
                x: -strip.x
                width: glint.width
                height: glint.height
                name: "login/name-shine.png"
                opacity: 0.17
            }
        }
    }
    Sparkle {
        id: star
        x: glint.width * 0.148 - width / 2
        y: glint.height * 0.2 - height / 2
        opacity: 0
    }
    SequentialAnimation {
        running: glint.visible
        loops: Animation.Infinite

        PauseAnimation { duration: 500 }
        ParallelAnimation {
            NumberAnimation { target: glint; property: "offset"; from: -550; to: 550; duration: 1400 }
            NumberAnimation { target: star; property: "rotation"; from: 0; to: 120; duration: 2000 }
            SequentialAnimation {
                NumberAnimation { target: star; property: "opacity"; to: 1; duration: 400 }
                NumberAnimation { target: star; property: "opacity"; to: 0; duration: 600 }
            }
        }
        PauseAnimation { duration: 3000 }
    }
}
