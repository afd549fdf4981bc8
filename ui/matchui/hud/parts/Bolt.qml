import QtQuick
import "qrc:/ui/controls"

// The turn indicator between the players' panels, a lightning bolt.
//   `tint`: "blue" while the time of the turn runs, "red" and blinking in the last seconds, "gray" when the
//     time is up.
Item {
    id: bolt

    property string tint: "blue"

    width: 96
    height: width

    Picture {
        id: face
        anchors.fill: parent
        name: "icons/bolt-" + bolt.tint + ".png"
        SequentialAnimation on opacity {
            id: blink
            running: bolt.tint === "red"
            loops: Animation.Infinite
            onStopped: face.opacity = 1
            NumberAnimation { from: 0.3; to: 1; duration: 500 }
            NumberAnimation { from: 1; to: 0.3; duration: 500 }
        }
        SequentialAnimation on scale {
            running: bolt.tint === "red"
            loops: Animation.Infinite
            onStopped: face.scale = 1
            NumberAnimation { from: 1; to: 1.14; duration: 500; easing.type: Easing.OutCubic }
            NumberAnimation { from: 1.14; to: 1; duration: 500; easing.type: Easing.InCubic }
        }
    }
}
