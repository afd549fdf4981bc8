import QtQuick

// All messages of the talk that a press sends.
//   node: a QuickMessages' state
Grid {
    id: sheet

    property var node

    columns: 3

    Repeater {
        model: sheet.node.rows

        QuickMessage { width: sheet.width / sheet.columns }
    }
}
