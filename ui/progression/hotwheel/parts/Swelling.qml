import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Words that swell when they come, and shrink when they go.
//   control: a Text's state
Lettering {
    id: words

    property var control

    text: control.text
    scale: control.shown ? 1 : 0
    visible: scale > 0
    Behavior on scale { NumberAnimation { duration: 200; easing.type: words.control.shown ? Theme.spring : Easing.InQuad } }
}
