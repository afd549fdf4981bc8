import QtQuick
import "qrc:/ui"

// The pages side by side, and the finger that moves them. Those beside the first are made between the frames, once home
// has come to rest, or when they come into sight before.
//   node: the pager's state
Item {
    id: pages

    property var node
    readonly property real way: LayoutMirroring.enabled ? -1 : 1
    readonly property var swipe: node.control("swipe")

    Repeater {
        model: pages.node.control("contentHolder").rows

        Loader {
            required property var node
            readonly property var screen: node

            function load() {
                if (!visible) return
                asynchronous = false // ends what has been begun
                source = game.fileOf(node.name())
            }

            // By whole pixels of the device: its pictures are then copied instead of computed anew.
            x: Math.round(pages.way * (node.slot - pages.node.position) * width * Theme.scale) / Theme.scale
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
    DragHandler { // takes a finger that goes sideways away from the button under it
        function tell(phase, place) {
            const x = place.x * pages.Screen.devicePixelRatio / Theme.scale // in design pixels
            pages.swipe.touch(phase, pages.way * x / pages.width * 1080, 0)
        }
        property point last

        enabled: pages.node.takesSwipes // or it would take it from a popup too
        target: null
        yAxis.enabled: false
        onCentroidChanged: if (active) tell("move", last = centroid.scenePosition)
        onCanceled: tell("cancel", last)
        onActiveChanged: {
            if (active) tell("press", centroid.scenePressPosition)
            tell(active ? "move" : "release", active ? last = centroid.scenePosition : last)
        }
    }
}
