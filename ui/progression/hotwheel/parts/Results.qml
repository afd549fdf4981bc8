import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The latest results as coloured tokens, the newest last. If there are fewer results than tokens, the row
// begins with empty circles.
//   `records`: the results as numbers: 1 is purple, 2 is golden, 3 is pink.
//   `count`: the number of tokens.
//   `columns`: the number of columns.
//   `size`: the width of a token.
Grid {
    id: results

    property var records
    property int count: 20
    property real size: 42
    readonly property var colorNames: ["", "purple", "golden", "pink"]

    spacing: size * 0.17

    Repeater {
        model: results.count
        Item {
            id: circle
            required property int index
            readonly property int code: results.records[results.records.length - results.count + index] ?? 0
            readonly property bool isNewest: code > 0 && index === results.count - 1

            width: results.size
            height: width

            Rectangle {
                anchors.fill: parent
                anchors.margins: circle.isNewest ? -5 : 5
                radius: width / 2
                color: circle.isNewest ? Theme.gold : "#40ffffff"
                visible: circle.isNewest || circle.code === 0
            }
            Picture {
                anchors.fill: parent
                name: circle.code > 0 ? "wheel/token-" + results.colorNames[circle.code] + ".png" : ""
            }
        }
    }
}
