import QtQuick
import "qrc:/ui"

// The pages of the home screen, side by side. The player swipes to change the page. Hidden pages are loaded
// in the background.
//   `node`: the C++ object of the pager.
Item {
    id: pages

    property var node
    readonly property real direction: LayoutMirroring.enabled ? -1 : 1
    readonly property var swipe: node.control("swipe")

    Repeater {
        model: pages.node.control("contentHolder").rows

        Loader {
            required property var node
            readonly property var screen: node

            function load() {
                if (!visible) return
                asynchronous = false // completes a load that has begun in the background
                source = game.fileOf(node.name())
            }

            // Rounds the position to whole device pixels. The page's images can then be copied instead of
            // being interpolated.
            x: Math.round(pages.direction * (node.slot - pages.node.position) * width * Theme.scale) / Theme.scale
            width: pages.width
            height: pages.height
            visible: node.shown
            onVisibleChanged: load()
            Component.onCompleted: load()

            Timer {
                running: node.open && parent.source == ""
                interval: 300 * (1 + node.slot)
                onTriggered: {
                    parent.asynchronous = true
                    parent.source = game.fileOf(node.name())
                }
            }
        }
    }
    DragHandler { // takes over horizontal drags that start on a button
        // Reports a swipe to C++. `position` is the finger's position in the window.
        function reportSwipe(phase, position) {
            // Converts window coordinates to design pixels.
            const x = position.x * pages.Screen.devicePixelRatio / Theme.scale
            // C++ expects a page that is 1080 pixels wide.
            pages.swipe.touch(phase, pages.direction * x / pages.width * 1080, 0)
        }
        property point lastPosition

        // Disabled while a popup is open, because the swipe belongs to the popup then.
        enabled: pages.node.takesSwipes
        target: null
        yAxis.enabled: false
        onCentroidChanged: if (active) reportSwipe("move", lastPosition = centroid.scenePosition)
        onCanceled: reportSwipe("cancel", lastPosition)
        onActiveChanged: {
            if (!active) return
            reportSwipe("press", centroid.scenePressPosition)
            reportSwipe("move", lastPosition = centroid.scenePosition)
        }
        // `active` also becomes false when the system cancels the touch, and before `onCanceled` is called.
        onGrabChanged: transition => {
            if (transition === PointerDevice.UngrabExclusive) reportSwipe("release", lastPosition)
        }
    }
}
