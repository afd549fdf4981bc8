import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A button for the scene with developer tools. It is smaller than other buttons, because that scene has many
// buttons.
UiButton {
    height: 116
    size: Theme.small + 2
    style: Theme.secondary
}
