import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A card with a title and a group of controls. The controls are arranged in rows, and hidden controls leave
// no gap.
//   `whole`, `half`, `third`: widths for the controls.
Item {
    id: section

    default property alias content: flow.data
    property string title
    readonly property real whole: flow.width
    readonly property real half: Math.floor((whole - flow.spacing) / 2)
    readonly property real third: Math.floor((whole - 2 * flow.spacing) / 3)

    width: parent.width
    height: flow.y + flow.height + 26
    // The card, the title and `flow` are set as `children`. Otherwise the default property would add them to
    // `flow`.
    children: [
        Card { anchors.fill: parent },
        UiText {
            x: flow.x
            y: 18
            width: flow.width
            height: 44
            text: section.title
            size: Theme.small + 2
            bold: true
            color: Theme.gold
        },
        Flow {
            id: flow
            x: 36
            y: 68
            width: section.width - 2 * x
            spacing: 20
        }
    ]
}
