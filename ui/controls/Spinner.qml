import QtQuick

// A turning wheel that shows that something is being loaded.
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
