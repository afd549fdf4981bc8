import QtQuick

// A shine that runs over its parent. It lights up and dies away between the corners, since only a rectangle can cut it.
//   delay, duration, pause until it comes again: milliseconds; without a pause it comes once
//   inset: from the edges    corner: how far the round corners reach in from there
Item {
    id: glint

    property int delay: 0
    property int duration: 700
    property int pause: 0
    property real inset: 12
    property real corner: 24

    anchors.fill: parent
    anchors.margins: inset
    clip: true

    Rectangle {
        id: shine
        property real way: 0
        // Slanted, it reaches so far beyond its own sides.
        readonly property real start: glint.corner + glint.height * 0.19
        x: start + way * (glint.width - 2 * start - width)
        y: -glint.height * 0.6
        width: Math.min(glint.height * 0.7, glint.width * 0.25)
        height: glint.height * 2.2
        rotation: 18
        opacity: Math.min(1, 6 * way, 6 * (1 - way))
        gradient: Gradient {
            orientation: Gradient.Horizontal
            GradientStop { position: 0; color: "#00fff4d0" }
            GradientStop { position: 0.5; color: "#58fff4d0" }
            GradientStop { position: 1; color: "#00fff4d0" }
        }
        SequentialAnimation on way {
            running: glint.visible
            loops: glint.pause > 0 ? Animation.Infinite : 1
            PropertyAction { value: 0 } // it may have been hidden on its way
            PauseAnimation { duration: glint.delay }
            NumberAnimation { from: 0; to: 1; duration: glint.duration }
            PauseAnimation { duration: glint.pause }
        }
    }
}
