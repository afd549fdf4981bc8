import QtQuick
import "qrc:/ui"

// Words that stand on a picture without a plate: raised letters with a dark edge, which read on any ground.
//   text    size    widest: a longer text shrinks to this    tone: colour of their face    edge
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
    Repeater { // the edge: copies round the face above, and round the foot below
        model: lettering.visible ? 10 : 0
        Letters {
            required property int index
            readonly property real angle: (index < 5 ? index : index - 1) * Math.PI / 4
            shift: Qt.point(Math.cos(angle) * lettering.rim,
                            Math.sin(angle) * lettering.rim + (index < 5 ? lettering.depth : 0))
            color: lettering.edge
        }
    }
    Letters { // their side
        shift.y: lettering.depth
        color: Qt.tint(Qt.darker(lettering.tone, 1.7), "#70801400")
    }
    Letters { // the light on their upper edge
        shift.y: -lettering.fitted * 0.022
        color: Qt.tint(lettering.tone, "#c0ffffff")
    }
    Letters {
        id: face
        color: lettering.tone
    }
}
