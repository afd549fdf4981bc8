import QtQuick

// A turning wheel that is shown while the game waits.
Picture {
    id: spinner

    property bool running: visible

    width: 120
    height: width
    name: "ui/spinner.png"

    RotationAnimation on rotation {
        from: 0
        to: 360
        duration: 1100
        loops: Animation.Infinite
        running: spinner.running
    }
}
