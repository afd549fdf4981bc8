import QtQuick
import "qrc:/ui/controls"

// A small board that makes a quarter turn each second. The board looks the same after a quarter turn, so the
// animation repeats without a jump.
Item {
    id: canvas

    property real progress: 0

    width: 420
    height: width

    Picture {
        anchors.centerIn: parent
        width: 1000
        height: width
        name: "ui/glow-gold.png"
        opacity: 0.22
    }
    Item {
        anchors.fill: parent
        rotation: 90 * canvas.progress
        scale: 1 - 0.14 * Math.sin(canvas.progress * Math.PI)

        BoardFace { width: parent.width }
    }
    TokenFace {
        anchors.centerIn: parent
        diameter: 76
        kind: "queen"
    }
    NumberAnimation on progress {
        running: canvas.visible
        from: 0
        to: 1
        duration: 1000
        easing.type: Easing.OutCubic
        loops: Animation.Infinite
    }
}
