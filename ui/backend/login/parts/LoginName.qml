import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The game's name at the top of the page, in front of a night sky. The login scene and the start-up scene use
// it.
//   `bottomEdge`: the y coordinate of the name's lower edge.
Item {
    readonly property real bottomEdge: name.y + name.height

    anchors.fill: parent

    Rectangle {
        width: parent.width
        height: parent.height * 0.25
        gradient: Gradient {
            GradientStop { position: 0; color: "#16285a" }
            GradientStop { position: 0.55; color: "#d0101c44" }
            GradientStop { position: 1; color: "#00101c44" }
        }
    }
    Picture {
        anchors.centerIn: name
        width: 600
        height: width
        name: "ui/glow-gold.png"
        opacity: 0.3
        transform: Scale { origin.x: 300; origin.y: 300; xScale: 2.2; yScale: 0.75 }
    }
    Picture {
        id: name
        anchors.horizontalCenter: parent.horizontalCenter
        y: parent.height * 0.125 - height / 2 - 20
        width: 960
        height: width * 330 / 1400
        name: "chooser/name.png"

        LogoGlint {}
    }
}
