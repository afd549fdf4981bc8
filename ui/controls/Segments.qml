import QtQuick

// A hollow with equal choices side by side: children are Segments.
//   count: of those that are there
//   choices: a Repeater of them, some of which may be hidden; the others are `share` wide
Item {
    id: bar

    default property alias segments: row.data
    property int count: 2
    property var choices: null
    readonly property real share: {
        let there = 0
        for (let i = 0; choices && made >= 0 && i < choices.count; ++i)
            if (choices.itemAt(i)?.node.shown) ++there
        return (width - 8) / Math.max(1, there)
    }
    property int made: 0 // on a page that is made beside the frames they come one by one

    implicitHeight: 128

    Connections {
        target: bar.choices
        function onItemAdded() { ++bar.made }
    }
    NinePatch {
        anchors.fill: parent
        name: "well"
        slice: 58
    }
    Row {
        id: row
        anchors.fill: parent
        anchors.leftMargin: 4
        anchors.rightMargin: 4
    }
}
