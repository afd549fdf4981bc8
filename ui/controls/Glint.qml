import QtQuick

// A shine that runs over its parent.
//   delay, duration, pause until it comes again: milliseconds; without a pause it comes once    inset: from the edges
Item {
    id: glint

    property int delay: 0
    property int duration: 700
    property int pause: 0
    property real inset: 12

    anchors.fill: parent
    anchors.margins: inset
    clip: true

    Rectangle {
        id: shine
        property real way: 0
        x: -2 * width + way * (glint.width + 3 * width)
        y: -glint.height * 0.6
        width: glint.height * 0.7
        height: glint.height * 2.2
        rotation: 18
        gradient: Gradient {
            orientation: Gradient.Horizontal
            GradientStop { position: 0; color: "#00fff4d0" }
            GradientStop { position: 0.5; color: "#58fff4d0" }
            GradientStop { position: 1; color: "#00fff4d0" }
        }
        SequentialAnimation on way {
            running: glint.visible
            loops: glint.pause > 0 ? Animation.Infinite : 1
            PauseAnimation { duration: glint.delay }
            NumberAnimation { from: 0; to: 1; duration: glint.duration; easing.type: Easing.InOutSine }
            PauseAnimation { duration: glint.pause }
        }
    }
}
