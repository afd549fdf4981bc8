import QtQuick

// A bar of equally wide choices. Its children are `Segment` items.
//   `count`: the number of segments.
//   `segmentWidth`: the width for a segment. It depends on the number of visible segments.
Item {
    id: bar

    default property alias segments: row.data
    property int count: 2
    // A `Repeater` is also a child, but only segments have a `node`.
    readonly property int visibleSegments: Array.from(row.visibleChildren).filter(item => item.node).length
    readonly property real segmentWidth: (width - 8) / Math.max(1, visibleSegments)

    // Positions the segments again, because a `Row` on a hidden page doesn't do this by itself.
    onSegmentWidthChanged: Qt.callLater(row.forceLayout)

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
