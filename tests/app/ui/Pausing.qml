import QtQuick

// An item that rests for a minute, and then moves for a second.
Item {
    Item {
        objectName: "sleeper"
        SequentialAnimation on x {
            PauseAnimation { duration: 60000 }
            NumberAnimation { from: 0; to: 100; duration: 1000 }
        }
    }
}
