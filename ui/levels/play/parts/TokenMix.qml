import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The tokens of a level: each kind that is there, with its number beside it, or below it where that has more room.
//   node: a TokenCounts' state    token: how wide one is    upright    size: the numbers'    ink
Row {
    id: mix

    property var node
    property real token: 84
    property bool upright: false
    property int size: Theme.title
    property color ink: Theme.text

    LayoutMirroring.enabled: false
    LayoutMirroring.childrenInherit: true

    Repeater {
        model: mix.node.control("kinds").rows

        Grid {
            id: kind
            required property var node
            visible: node.count > 0
            columns: mix.upright ? 1 : 2
            columnSpacing: mix.token * 0.16
            rowSpacing: mix.token * 0.1
            horizontalItemAlignment: Grid.AlignHCenter
            verticalItemAlignment: Grid.AlignVCenter

            Item {
                width: mix.token
                height: width
                TokenFace {
                    x: mix.token / 2
                    y: x
                    diameter: mix.token
                    kind: kind.node.look
                }
            }
            Item { // as high as the digits, not as their line
                width: number.implicitWidth
                height: mix.size * 0.8

                UiText {
                    id: number
                    anchors.centerIn: parent
                    text: kind.node.count
                    size: mix.size
                    strong: true
                    color: mix.ink
                    onTextChanged: bump.restart()
                }
                SequentialAnimation {
                    id: bump
                    NumberAnimation { target: number; property: "scale"; to: 1.3; duration: 110; easing.type: Easing.OutCubic }
                    NumberAnimation { target: number; property: "scale"; to: 1; duration: 300; easing.type: Theme.spring }
                }
            }
        }
    }
}
