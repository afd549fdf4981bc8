import QtQuick
import "qrc:/ui"

// Raised letters with a dark outline, for text directly on an image. The outline keeps the text readable on
// any background.
//   `maximumWidth`: the maximum width. Longer texts shrink to fit.
//   `textColor`: the colour of the letters.
//   `outlineColor`: the colour of the outline.
Item {
    id: lettering

    property string text
    property int size: Theme.title
    property real maximumWidth: 1000
    property color textColor: Theme.gold
    property color outlineColor: "#2a1206"

    readonly property int fittedSize: Math.min(size, size * (maximumWidth - size * 0.2) / Math.max(1, measure.advanceWidth))
    readonly property real outlineWidth: 2.5 + fittedSize * 0.04
    readonly property real depth: fittedSize * 0.075

    implicitWidth: front.width + 2 * outlineWidth
    implicitHeight: front.height

    component Letters: UiText {
        property point shift
        x: (lettering.width - width) / 2 + shift.x
        y: (lettering.height - height) / 2 + shift.y
        text: lettering.text
        size: lettering.fittedSize
        bold: true
        fontSizeMode: Text.FixedSize
        elide: Text.ElideNone
    }

    TextMetrics {
        id: measure
        text: lettering.text
        font { family: Theme.font; pixelSize: lettering.size; weight: Font.Bold }
    }
    // The outline: copies of the text, shifted in all directions. The first five copies are the lower half of
    // the outline. They are also moved down by `depth`, below the darker side of the letters.
    Repeater {
        model: lettering.visible ? 10 : 0
        Letters {
            required property int index
            readonly property real angle: (index < 5 ? index : index - 1) * Math.PI / 4
            shift: Qt.point(Math.cos(angle) * lettering.outlineWidth,
                            Math.sin(angle) * lettering.outlineWidth + (index < 5 ? lettering.depth : 0))
            color: lettering.outlineColor
        }
    }
    Letters { // the darker lower side of the letters, which makes them look thick
        shift.y: lettering.depth
        color: Qt.tint(Qt.darker(lettering.textColor, 1.7), "#70801400")
    }
    Letters { // highlight on the upper edge of the letters
        shift.y: -lettering.fittedSize * 0.022
        color: Qt.tint(lettering.textColor, "#c0ffffff")
    }
    Letters {
        id: front
        color: lettering.textColor
    }
}
