import QtQuick
import "qrc:/ui"

// Raised letters with a dark outline, for text directly on an image. The outline keeps the text readable on
// any background.
//   `widest`: the maximum width. Longer texts shrink to fit.
//   `tone`: the colour of the letters.
//   `edge`: the colour of the outline.
Item {
    id: lettering

    property string text
    property int size: Theme.title
    property real widest: 1000
    property color tone: Theme.gold
    property color edge: "#2a1206"

    readonly property int fitted: Math.min(size, size * (widest - size * 0.2) / Math.max(1, measure.advanceWidth))
    readonly property real rim: 2.5 + fitted * 0.04
    readonly property real depth: fitted * 0.075

    implicitWidth: face.width + 2 * rim
    implicitHeight: face.height

    component Letters: UiText {
        property point shift
        x: (lettering.width - width) / 2 + shift.x
        y: (lettering.height - height) / 2 + shift.y
        text: lettering.text
        size: lettering.fitted
        strong: true
        fontSizeMode: Text.FixedSize
        elide: Text.ElideNone
    }

    TextMetrics {
        id: measure
        text: lettering.text
        font { family: Theme.font; pixelSize: lettering.size; weight: Font.Bold }
    }
    // The outline: copies of the text, shifted in all directions.
    Repeater {
        model: lettering.visible ? 10 : 0
        Letters {
            required property int index
            readonly property real angle: (index < 5 ? index : index - 1) * Math.PI / 4
            shift: Qt.point(Math.cos(angle) * lettering.rim,
                            Math.sin(angle) * lettering.rim + (index < 5 ? lettering.depth : 0))
            color: lettering.edge
        }
    }
    Letters { // the darker lower side of the letters, which makes them look thick
        shift.y: lettering.depth
        color: Qt.tint(Qt.darker(lettering.tone, 1.7), "#70801400")
    }
    Letters { // highlight on the upper edge of the letters
        shift.y: -lettering.fitted * 0.022
        color: Qt.tint(lettering.tone, "#c0ffffff")
    }
    Letters {
        id: face
        color: lettering.tone
    }
}
