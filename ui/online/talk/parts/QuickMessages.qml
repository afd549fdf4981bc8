import QtQuick

// Buttons for all ready-made chat messages.
//   `node`: a C++ `QuickMessages`.
Grid {
    id: grid

    property var node

    columns: 3

    Repeater {
        model: grid.node.rows

        QuickMessage { width: grid.width / grid.columns }
    }
}
