import QtQuick

// Buttons for all ready-made chat messages.
//   `node`: a C++ `QuickMessages`.
Grid {
    id: sheet

    property var node

    columns: 3

    Repeater {
        model: sheet.node.rows

        QuickMessage { width: sheet.width / sheet.columns }
    }
}
