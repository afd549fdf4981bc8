import QtQuick
import "qrc:/ui"

// Shows the attributes of a striker, such as its speed, as a bar for each.
//   `node`: a C++ `StrikerQualities`, or null.
//   `compact`: uses narrow bars with icons and no text.
Grid {
    id: qualities

    property var node: null
    property bool compact: false
    readonly property real barWidth: (width - (columns - 1) * columnSpacing) / columns

    visible: node !== null && node.shown
    columns: 1
    columnSpacing: 36

    Repeater {
        model: qualities.node ? qualities.node.rows : null

        Item {
            id: quality
            required property var node
            width: qualities.barWidth
            height: qualities.compact ? 26 : 76

            Picture {
                id: sign
                anchors.left: parent.left
                anchors.verticalCenter: parent.verticalCenter
                width: qualities.compact ? 24 : 52
                height: width
                name: "signs/" + quality.node.sign + ".png"
            }
            UiText {
                anchors { left: bar.left; right: bar.right }
                visible: !qualities.compact
                height: 48
                horizontalAlignment: Text.AlignLeft
                control: quality.node.control("what")
                size: Theme.small
            }
            FillBar {
                id: bar
                anchors { left: sign.right; leftMargin: qualities.compact ? 8 : 18; right: parent.right }
                y: qualities.compact ? (parent.height - height) / 2 : 46
                height: qualities.compact ? 14 : 20
                fillColor: Theme.gold
                value: 0.14 + 0.86 * quality.node.amount // the lowest value has a visible bar, too
                Behavior on value { NumberAnimation { duration: Theme.longDuration; easing.type: Theme.easeIn } }
            }
        }
    }
}
