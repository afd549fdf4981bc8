import QtQuick

// The root of the window, which shows all open screens. LevelUI.qml, for example, draws the C++ object
// `LevelUI`, and refers to it as `screen`.
Item {
    id: window

    // Sets the scale before any screen is created. Otherwise images would be decoded twice, the first time at
    // the wrong size.
    Binding {
        target: Theme
        property: "scale"
        value: Theme.scaleToFit(window.width, window.height) * window.Screen.devicePixelRatio
        when: window.width > 0 && window.height > 0
        restoreMode: Binding.RestoreNone
    }

    // This animation always runs, but changes nothing. If only `PauseAnimation`s were running, Qt would use
    // the system's clock instead of `AnimationClock`.
    NumberAnimation { running: true; loops: Animation.Infinite }

    LayoutMirroring.enabled: game.rightToLeft
    LayoutMirroring.childrenInherit: true

    // The advert at the lower edge never covers a screen: all screens end above it.
    property Item banner: null
    readonly property real strip: banner && banner.visible ? Math.round(150 * Theme.scaleToFit(width, height)) : 0

    Repeater {
        model: game.screens
        onItemRemoved: (index, item) => { if (item === window.banner) window.banner = null }

        Loader {
            id: place
            required property var node
            readonly property var screen: node
            readonly property bool isBanner: node.name() === "AdBanner"
            // True for a visible modal screen. Screens below it get no keyboard input and don't scroll.
            readonly property bool covers: node.shown && node.modal
            onCoversChanged: if (covers) forceActiveFocus()

            y: isBanner ? window.height - height : 0
            width: window.width
            height: isBanner ? window.strip : window.height - window.strip
            visible: node.shown
            // Loads the screen once its size is known. Otherwise its images would first be decoded at a wrong
            // size.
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
    Rectangle { // fades in a new scene
        anchors.fill: parent
        color: Theme.night
        opacity: 0
        visible: opacity > 0
        NumberAnimation on opacity {
            id: curtain
            running: false
            from: 1
            to: 0
            duration: Theme.longDuration
            easing.type: Easing.OutQuad
        }
    }
}
