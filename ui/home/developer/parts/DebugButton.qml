import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// One of many, so smaller and quieter than the game's others.
UiButton {
    height: 116
    size: Theme.small + 2
    style: Theme.secondary
}
