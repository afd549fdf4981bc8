import QtQuick

// A bar of equally wide choices. Its children are `Segment` items.
//   `count`: the number of segments.
//   `share`: the width of a segment if all visible segments are equally wide. Bars with a `Repeater` set the
//     `width` of their segments to this value, because some segments can be hidden.
Item {
    id: bar

    default property alias segments: row.data
    property int count: 2
    // Counts the segments that exist already, because a page that is loaded in the background creates them
    // one by one.
    readonly property real share: (width - 8) / Math.max(1, Array.from(row.visibleChildren).filter(one => one.node).length)

    // Updates the layout, because a row on a hidden page doesn't update by itself.
    onShareChanged: Qt.callLater(row.forceLayout)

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
