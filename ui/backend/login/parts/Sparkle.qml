import QtQuick
import "qrc:/ui/controls"

// A small, shining star.
Item {
    id: star

    width: 130
    height: width

    Picture { anchors.fill: parent; name: "ui/glow-gold.png"; opacity: 0.7 }
    Repeater { // rays of the star
        model: [[0, 1], [90, 1], [45, 0.4], [135, 0.4]]
        Rectangle {
            required property var modelData
            anchors.centerIn: parent
            width: star.width * modelData[1]
            height: 4
            rotation: modelData[0]
            antialiasing: true
            gradient: Gradient {
                orientation: Gradient.Horizontal
                GradientStop { position: 0; color: "#00fff4d0" }
                GradientStop { position: 0.5; color: "white" }
                GradientStop { position: 1; color: "#00fff4d0" }
            }
        }
    }
}
