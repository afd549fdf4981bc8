import QtQuick

// Everything that is open, lowest first. Each screen is the QML file of its name and finds its state as `screen`.
Item {
    LayoutMirroring.enabled: game.rightToLeft
    LayoutMirroring.childrenInherit: true

    Repeater {
        model: game.screens

        Loader {
            required property var node
            readonly property var screen: node

            anchors.fill: parent
            visible: node.shown
            source: node.name() + ".qml"
        }
    }
}
