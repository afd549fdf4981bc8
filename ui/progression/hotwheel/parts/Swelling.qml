import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A text that grows when it appears, and shrinks when it disappears.
//   `control`: a C++ `Text`.
Lettering {
    id: words

    property var control

    text: control.text
    scale: control.shown ? 1 : 0
    visible: scale > 0
    Behavior on scale { NumberAnimation { duration: 200; easing.type: words.control.shown ? Theme.spring : Easing.InQuad } }
}
