import QtQuick

// Something is being waited for.
//   running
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
