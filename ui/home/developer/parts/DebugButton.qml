import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A button for the developer's scene. It is smaller than the game's other buttons, because the scene has
// many.
UiButton {
    height: 116
    size: Theme.small + 2
    style: Theme.secondary
}
