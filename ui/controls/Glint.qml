import QtQuick

// A light that moves across its parent, such as a button. It leaves out round corners, where it would stick
// out.
//   `delay`, `duration`, `pause`: times in milliseconds. If `pause` is 0, the light appears only once.
//   `inset`: the distance from the parent's edges.
//   `corner`: the width that the light leaves out at the left and at the right, in addition to `inset`.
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
        property real progress: 0
        // The x coordinate where the light starts. The slanted light must not touch the round corner.
        readonly property real start: glint.corner + glint.height * 0.19
        x: start + progress * (glint.width - 2 * start - width)
        y: -glint.height * 0.6
        width: Math.min(glint.height * 0.7, glint.width * 0.25)
        height: glint.height * 2.2
        rotation: 18
        opacity: Math.min(1, 6 * progress, 6 * (1 - progress))
        gradient: Gradient {
            orientation: Gradient.Horizontal
            GradientStop { position: 0; color: "#00fff4d0" }
            GradientStop { position: 0.5; color: "#58fff4d0" }
            GradientStop { position: 1; color: "#00fff4d0" }
        }
        SequentialAnimation on progress {
            running: glint.visible
            loops: glint.pause > 0 ? Animation.Infinite : 1
            // Resets the light, because the item might have been hidden in the middle of the last animation.
            PropertyAction { value: 0 }
            PauseAnimation { duration: glint.delay }
            NumberAnimation { from: 0; to: 1; duration: glint.duration }
            PauseAnimation { duration: glint.pause }
        }
    }
}
