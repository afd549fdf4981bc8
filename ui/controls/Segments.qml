import QtQuick

// A hollow with equal choices side by side: children are Segments.
//   count: of those that are there
//   share: how wide each is where a Repeater makes them, some of which may be hidden
Item {
    id: bar

    default property alias segments: row.data
    property int count: 2
    // Counted by what lies there: on a page that is made beside the frames they come one by one.
    readonly property real share: (width - 8) / Math.max(1, Array.from(row.visibleChildren).filter(one => one.node).length)

    onShareChanged: Qt.callLater(row.forceLayout) // a row on a hidden page doesn't notice by itself

    implicitHeight: 128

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
