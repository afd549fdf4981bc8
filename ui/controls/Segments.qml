import QtQuick

// A hollow with equal choices side by side: children are Segments.
//   count: of those that are there
Item {
    id: bar

    default property alias segments: row.data
    property int count: 2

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
