import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Shows how many tokens of each colour a match is played with.
//   `control`: a C++ `Text`.
Rectangle {
    property var control

    width: 164
    height: 80
    radius: 40
    color: "#d80a1226"
    border { color: Theme.border; width: 2 }

    TokenFace { x: 40; y: 40; diameter: 56; kind: "white" }
    TokenFace { x: 70; y: 40; diameter: 56; kind: "black" }
    UiText {
        x: 104
        width: 52
        height: parent.height
        control: parent.control
        size: Theme.heading
        bold: true
    }
}
