import QtQuick

// Everything that is open, lowest first. Each screen is the QML file of its name, in its feature's folder, and
// finds its state as `screen`.
Item {
    id: window

    // Known before any screen is made, so that each of its pictures is decoded once.
    Binding {
        target: Theme
        property: "scale"
        value: Theme.fit(window.width, window.height) * window.Screen.devicePixelRatio
        when: window.width > 0 && window.height > 0
        restoreMode: Binding.RestoreNone
    }

    // Never ends. With nothing but pauses running, Qt would leave the game's clock and wait by the machine's.
    NumberAnimation { running: true; loops: Animation.Infinite }

    LayoutMirroring.enabled: game.rightToLeft
    LayoutMirroring.childrenInherit: true

    // An advert along the lower edge covers no screen: they all end above it.
    property Item banner: null
    readonly property real strip: banner && banner.visible ? Math.round(150 * Theme.fit(width, height)) : 0

    Repeater {
        model: game.screens
        onItemRemoved: (index, item) => { if (item === window.banner) window.banner = null }

        Loader {
            id: place
            required property var node
            readonly property var screen: node
            readonly property bool isBanner: node.name() === "AdBanner"
            // What lies under it is neither typed in nor scrolled.
            readonly property bool covers: node.shown && node.modal
            onCoversChanged: if (covers) forceActiveFocus()

            y: isBanner ? window.height - height : 0
            width: window.width
            height: isBanner ? window.strip : window.height - window.strip
            visible: node.shown
            // Only once its size is known, or each of its pictures would be decoded for a wrong one first.
            Component.onCompleted: {
                if (isBanner) window.banner = place
                source = game.fileOf(node.name())
            }

            MouseArea {
                anchors.fill: parent
                enabled: place.covers
                acceptedButtons: Qt.NoButton
                onWheel: wheel => {}
            }
        }
    }
    Connections {
        target: game
        function onSceneChanged() { curtain.restart() }
    }
    Rectangle { // a new scene comes out of the dark
        anchors.fill: parent
        color: Theme.night
        opacity: 0
        visible: opacity > 0
        NumberAnimation on opacity {
            id: curtain
            running: false
            from: 1
            to: 0
            duration: Theme.calm
            easing.type: Easing.OutQuad
        }
    }
}
