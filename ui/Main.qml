import QtQuick

// Everything that is open, lowest first. Each screen is the QML file of its name and finds its state as `screen`.
Item {
    id: window

    // Known before any screen is made, so that each of its pictures is decoded once.
    Binding {
        target: Theme
        property: "scale"
        value: Theme.fit(window.width, window.height) * Screen.devicePixelRatio
        when: window.width > 0 && window.height > 0
        restoreMode: Binding.RestoreNone
    }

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
